import { analytics, outcome } from '@vandrel/framework/analytics';

const area = 'Time & Attendance';
const board = `${area}: Status Board`;
const lists = {
  people: { name: 'Employee Status', unit: 'Employees' },
  punches: { name: 'Punch Log', unit: 'Punches' },
};
export type BoardListName = keyof typeof lists;

export interface BoardListFacts {
  listName: BoardListName;
  onPage: number;
  total: number;
  size: number;
  page: number;
  pages: number;
  /** True if a search or a filter is set. */
  isFiltered: boolean;
  /** The chosen filters as text. */
  filters: string;
}

const placeOf = ({ listName }: BoardListFacts) => `${board}: ${lists[listName].name}`;
const pageOf = ({ page, pages }: BoardListFacts) => `Page ${page} of ${pages}`;
const counts = ({ listName, onPage, total }: BoardListFacts) => ({
  shown: `${onPage} ${lists[listName].unit}`,
  total: `${total} ${lists[listName].unit}`,
});
const narrowed = ({ isFiltered, filters }: BoardListFacts) => ({
  searchPresence: `Search / Filter Present: ${isFiltered ? 'Yes' : 'No'}`,
  previousFilters: filters,
});
const paged = (shown: BoardListFacts) => ({ 180: shown.size, 192: pageOf(shown) });
const options = (shown: BoardListFacts, count: number, available: number) => ({
  where: placeOf(shown),
  shown: `${count} Filters`,
  total: `${available} Filters`,
  inside: `${lists[shown.listName].name} Filter Options`,
  ...narrowed(shown),
});

/**
 * Analytics must not get names. So it only gets whether the user searched for a name or a number.
 */
const kindOf = (search: string) => (/\d/.test(search) ? 'Employee ID' : 'Employee Name');

function stepTo(page: number, from: number) {
  if (page === from + 1) return { action: 'Next Page', control: 'Arrow', controlText: 'Next' };
  if (page === from - 1)
    return { action: 'Previous Page', control: 'Arrow', controlText: 'Previous' };
  return { action: 'Go To Page', control: 'Link', controlText: `${page}` };
}

/**
 * Analytics events for what administrators do on the status board. The firm's reports expect
 * exactly these tags and dimensions.
 */
export const boardAnalytics = analytics(
  { category: area, area },
  {
    refresh: (shown: BoardListFacts, isDone: boolean, sorting: string) => ({
      action: 'Refresh Status Board',
      label: lists[shown.listName].name,
      eventId: 'TAA:145:20220728',
      where: placeOf(shown),
      outcome: outcome(isDone),
      control: 'Link',
      ...counts(isDone ? shown : { ...shown, onPage: 0, total: 0 }),
      inside: lists[shown.listName].name,
      108: sorting,
      controlText: 'Refresh',
    }),
    openFilters: (shown: BoardListFacts) => ({
      action: 'Filter Employee List: Initiate',
      label: 'Invoke Filter Flyout',
      eventId: 'TAA:0470:20220223',
      where: placeOf(shown),
      control: 'Link',
      ...counts(shown),
      inside: lists[shown.listName].name,
      ...narrowed(shown),
      controlText: 'Filters',
      ...paged(shown),
    }),
    cancelFilters: (shown: BoardListFacts, count: number, available: number) => ({
      action: 'Filter Employee List: Cancel',
      label: '',
      eventId: 'TAA:0471:20220223',
      ...options(shown, count, available),
    }),
    applyFilters: (shown: BoardListFacts, count: number, available: number) => ({
      action: 'Filter Employee List: Apply',
      label: shown.filters,
      eventId: 'TAA:0472:20220223',
      ...options(shown, count, available),
    }),
    turn: (shown: BoardListFacts, from: number) => ({
      ...stepTo(shown.page, from),
      label: pageOf(shown),
      eventId: 'TAA:0474:20220223',
      where: board,
      ...counts(shown),
      inside: lists[shown.listName].name,
      ...narrowed(shown),
      ...paged(shown),
    }),
    resize: (shown: BoardListFacts) => ({
      action: 'Change Pagination Limit',
      label: `Display ${shown.size} Employees Per Page`,
      eventId: 'TAA:0475:20220223',
      where: board,
      ...counts(shown),
      ...paged(shown),
    }),
    search: (shown: BoardListFacts, search: string) => ({
      action: 'Search Employee List',
      label: kindOf(search),
      eventId: 'TAA:0476:20220223',
      where: placeOf(shown),
      control: 'Search Box',
      ...counts(shown),
      inside: lists[shown.listName].name,
      ...narrowed({ ...shown, isFiltered: true }),
      ...paged(shown),
    }),
    turnTo: (listed: BoardListName) => ({
      action: `View ${lists[listed].name}`,
      label: 'Sub Navigation',
      eventId: 'TAA:0479:20220223',
      where: `${board}: ${lists[listed].name}`,
      leadsTo: 'Dashboard: Status Board: Punch Log',
      inside: lists[listed].name,
    }),
    showPercentages: (areShown: boolean, statuses: readonly string[]) => ({
      action: 'Edit Preferences',
      label: areShown ? 'On' : 'Off',
      eventId: 'TAA:0467:20220223',
      area: undefined,
      where: `${area}: Options: Display Preferences`,
      control: 'Toggle',
      inside: 'Employee Status Board Preferences',
      198: statuses.join(', '),
    }),
  },
);
