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
const rowCounts = ({ listName, onPage, total }: BoardListFacts) => ({
  shown: `${onPage} ${lists[listName].unit}`,
  total: `${total} ${lists[listName].unit}`,
});
const filterDimensions = ({ isFiltered, filters }: BoardListFacts) => ({
  searchPresence: `Search / Filter Present: ${isFiltered ? 'Yes' : 'No'}`,
  previousFilters: filters,
});
const pageDimensions = (shown: BoardListFacts) => ({ 180: shown.size, 192: pageOf(shown) });
const filterDialog = (shown: BoardListFacts, chosen: number, available: number) => ({
  where: placeOf(shown),
  shown: `${chosen} Filters`,
  total: `${available} Filters`,
  inside: `${lists[shown.listName].name} Filter Options`,
  ...filterDimensions(shown),
});

/**
 * Analytics must not get names. So it only gets whether the user searched for a name or a number.
 */
const searchKindOf = (search: string) => (/\d/.test(search) ? 'Employee ID' : 'Employee Name');

function pageChange(page: number, from: number) {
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
      ...rowCounts(isDone ? shown : { ...shown, onPage: 0, total: 0 }),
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
      ...rowCounts(shown),
      inside: lists[shown.listName].name,
      ...filterDimensions(shown),
      controlText: 'Filters',
      ...pageDimensions(shown),
    }),
    cancelFilters: (shown: BoardListFacts, chosen: number, available: number) => ({
      action: 'Filter Employee List: Cancel',
      label: '',
      eventId: 'TAA:0471:20220223',
      ...filterDialog(shown, chosen, available),
    }),
    applyFilters: (shown: BoardListFacts, chosen: number, available: number) => ({
      action: 'Filter Employee List: Apply',
      label: shown.filters,
      eventId: 'TAA:0472:20220223',
      ...filterDialog(shown, chosen, available),
    }),
    changePage: (shown: BoardListFacts, from: number) => ({
      ...pageChange(shown.page, from),
      label: pageOf(shown),
      eventId: 'TAA:0474:20220223',
      where: board,
      ...rowCounts(shown),
      inside: lists[shown.listName].name,
      ...filterDimensions(shown),
      ...pageDimensions(shown),
    }),
    changePageSize: (shown: BoardListFacts) => ({
      action: 'Change Pagination Limit',
      label: `Display ${shown.size} Employees Per Page`,
      eventId: 'TAA:0475:20220223',
      where: board,
      ...rowCounts(shown),
      ...pageDimensions(shown),
    }),
    search: (shown: BoardListFacts, search: string) => ({
      action: 'Search Employee List',
      label: searchKindOf(search),
      eventId: 'TAA:0476:20220223',
      where: placeOf(shown),
      control: 'Search Box',
      ...rowCounts(shown),
      inside: lists[shown.listName].name,
      ...filterDimensions({ ...shown, isFiltered: true }),
      ...pageDimensions(shown),
    }),
    switchList: (listName: BoardListName) => ({
      action: `View ${lists[listName].name}`,
      label: 'Sub Navigation',
      eventId: 'TAA:0479:20220223',
      where: `${board}: ${lists[listName].name}`,
      leadsTo: 'Dashboard: Status Board: Punch Log',
      inside: lists[listName].name,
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
