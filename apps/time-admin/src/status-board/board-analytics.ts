import { analytics, outcome } from '@vandrel/framework/analytics';

const area = 'Time & Attendance';
const board = `${area}: Status Board`;
const lists = {
  people: { name: 'Employee Status', unit: 'Employees' },
  punches: { name: 'Punch Log', unit: 'Punches' },
};
export type Listed = keyof typeof lists;

/** What a list of the board shows, and of how much. */
export interface Shown {
  listed: Listed;
  onPage: number;
  total: number;
  size: number;
  page: number;
  pages: number;
  /** By search or filters. */
  isNarrowed: boolean;
  /** In words. */
  filters: string;
}

const placeOf = ({ listed }: Shown) => `${board}: ${lists[listed].name}`;
const pageOf = ({ page, pages }: Shown) => `Page ${page} of ${pages}`;
const counts = ({ listed, onPage, total }: Shown) => ({ 93: `${onPage} ${lists[listed].unit}`, 99: `${total} ${lists[listed].unit}` });
const narrowed = ({ isNarrowed, filters }: Shown) => ({ 122: `Search / Filter Present: ${isNarrowed ? 'Yes' : 'No'}`, 136: filters });
const paged = (shown: Shown) => ({ 180: shown.size, 192: pageOf(shown) });
const options = (shown: Shown, count: number, available: number) => ({
  32: placeOf(shown),
  93: `${count} Filters`,
  99: `${available} Filters`,
  107: `${lists[shown.listed].name} Filter Options`,
  ...narrowed(shown),
});

/** A name is nobody else's business: only what kind of thing somebody has looked for. */
const kindOf = (search: string) => (/\d/.test(search) ? 'Employee ID' : 'Employee Name');

function stepTo(page: number, from: number) {
  if (page === from + 1) return { action: 'Next Page', 34: 'Arrow', 170: 'Next' };
  if (page === from - 1) return { action: 'Previous Page', 34: 'Arrow', 170: 'Previous' };
  return { action: 'Go To Page', 34: 'Link', 170: `${page}` };
}

/** What administrators do on the status board. Tags and dimensions are those that the firm's statistics read. */
export const boardAnalytics = analytics(
  { category: area, 31: area },
  {
    refresh: (shown: Shown, isDone: boolean, sorting: string) => ({
      action: 'Refresh Status Board',
      label: lists[shown.listed].name,
      5: 'TAA:145:20220728',
      32: placeOf(shown),
      33: outcome(isDone),
      34: 'Link',
      ...counts(isDone ? shown : { ...shown, onPage: 0, total: 0 }),
      107: lists[shown.listed].name,
      108: sorting,
      170: 'Refresh',
    }),
    openFilters: (shown: Shown) => ({
      action: 'Filter Employee List: Initiate',
      label: 'Invoke Filter Flyout',
      5: 'TAA:0470:20220223',
      32: placeOf(shown),
      34: 'Link',
      ...counts(shown),
      107: lists[shown.listed].name,
      ...narrowed(shown),
      170: 'Filters',
      ...paged(shown),
    }),
    cancelFilters: (shown: Shown, count: number, available: number) => ({
      action: 'Filter Employee List: Cancel',
      label: '',
      5: 'TAA:0471:20220223',
      ...options(shown, count, available),
    }),
    applyFilters: (shown: Shown, count: number, available: number) => ({
      action: 'Filter Employee List: Apply',
      label: shown.filters,
      5: 'TAA:0472:20220223',
      ...options(shown, count, available),
    }),
    turn: (shown: Shown, from: number) => ({
      ...stepTo(shown.page, from),
      label: pageOf(shown),
      5: 'TAA:0474:20220223',
      32: board,
      ...counts(shown),
      107: lists[shown.listed].name,
      ...narrowed(shown),
      ...paged(shown),
    }),
    resize: (shown: Shown) => ({
      action: 'Change Pagination Limit',
      label: `Display ${shown.size} Employees Per Page`,
      5: 'TAA:0475:20220223',
      32: board,
      ...counts(shown),
      ...paged(shown),
    }),
    search: (shown: Shown, search: string) => ({
      action: 'Search Employee List',
      label: kindOf(search),
      5: 'TAA:0476:20220223',
      32: placeOf(shown),
      34: 'Search Box',
      ...counts(shown),
      107: lists[shown.listed].name,
      ...narrowed({ ...shown, isNarrowed: true }),
      ...paged(shown),
    }),
    turnTo: (listed: Listed) => ({
      action: `View ${lists[listed].name}`,
      label: 'Sub Navigation',
      5: 'TAA:0479:20220223',
      32: `${board}: ${lists[listed].name}`,
      92: 'Dashboard: Status Board: Punch Log',
      107: lists[listed].name,
    }),
    showPercentages: (areShown: boolean, statuses: readonly string[]) => ({
      action: 'Edit Preferences',
      label: areShown ? 'On' : 'Off',
      5: 'TAA:0467:20220223',
      31: undefined,
      32: `${area}: Options: Display Preferences`,
      34: 'Toggle',
      107: 'Employee Status Board Preferences',
      198: statuses.join(', '),
    }),
  },
);
