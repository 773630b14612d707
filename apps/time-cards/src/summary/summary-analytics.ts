import { analytics, outcome } from '@vandrel/framework/analytics';
import type { PeriodSelection } from '@vandrel/time/period-navigator';

/** The list as somebody sees it. */
export interface Seen {
  selection?: PeriodSelection;
  /** Of all pages, and of this one. */
  total: number;
  rows: number;
  isAscending: boolean;
  isNarrowed: boolean;
  /** Counted from 0. */
  pagination?: { currentPage?: number; pageSize?: number; total?: number };
}
export type DrawerTab = 'SUMMARY' | 'APPROVALS';
export type Step = 'Next' | 'Previous';

const area = 'Time & Attendance';
const cards = `${area}: Time Cards`;
const options = `${area}: Options`;
const overview = 'Overview';
const unknown = 'Unknown';

/** The page size, the page, and how many there are. */
export function pageTexts({
  currentPage,
  pageSize,
  total,
}: NonNullable<Seen['pagination']> = {}): [size: string, page: string, pages: string] {
  const pages = pageSize === undefined || total === undefined ? unknown : `${Math.max(1, Math.ceil(total / pageSize))}`;
  return [`${pageSize ?? unknown}`, currentPage === undefined ? unknown : `${currentPage + 1}`, pages];
}

/** What was searched for may be somebody's name: only its kind is told. */
export function kindOf(search: string): string {
  if (/^[0-9]+$/.test(search)) return 'Numeric Only';
  if (/^[a-z]+$/i.test(search)) return 'Alpha Only';
  return /^[!-/:-@[-`{-~]+$/.test(search) ? 'Special Characters Only' : 'Alphanumeric';
}

const order = (isAscending: boolean) => `Name: ${isAscending ? 'Ascending' : 'Descending'}`;
/** What the list shows, as most reports have it. */
const shown = ({ total: _, rows, isAscending, isNarrowed, pagination }: Seen) => {
  const [size, page, pages] = pageTexts(pagination);
  return {
    93: `${rows} Employees`,
    107: overview,
    108: order(isAscending),
    122: `Search / Filter Present: ${isNarrowed ? 'Yes' : 'No'}`,
    180: `${size} Items Per Page`,
    192: `Page ${page} of ${pages}`,
  };
};
const withView = (seen: Seen) => ({ ...shown(seen), 168: `${seen.selection ?? 'PayPeriod'} View` });

const drawers = {
  SUMMARY: { action: 'View Time Card Summary', tag: 'TAA:0310:20211007', place: 'Employee Time Card Drawer: Summary' },
  APPROVALS: { action: 'View Time Card Approvals', tag: 'TAA:0311:20211007', place: 'Employee Time Card Drawer: Approvals' },
};
const managerStatuses = {
  missingPunches: 'Missing Punches',
  pending: 'Pending Review',
  adjustments: 'Pending Review',
  approved: 'Approved',
};
/** Of one's own filters: the dialog lists so many before somebody looks for another one. */
const listedAtOnce = 8;
/** As many as there were when the dialog was last opened. */
let ownFilters = 0;
const listed = () => ({
  32: cards,
  93: `${Math.min(ownFilters, listedAtOnce)} Filters`,
  99: `${ownFilters} Filters`,
  107: 'Time Cards Overview: Filter Options',
});
const dateTags = { selection: 'TAA:0293:20211007', current: 'TAA:0294:20211007', step: 'TAA:0292:20211007' };

/** What administrators do with the time cards of everybody. Tags and dimensions are those that the firm's statistics read. */
export const summaryAnalytics = analytics(
  { category: area, 31: 'Time Card' },
  {
    open: { action: 'Sub Navigation', label: 'Time Cards', 5: 'TAA:0277:20211007', 32: cards, 92: cards },
    showNotice: (isError: boolean, label: string, message: string) => ({
      action: isError ? 'Error Displayed' : 'Warning Displayed',
      label,
      5: 'TAA:0288:20211007',
      32: cards,
      70: message,
      107: overview,
    }),
    search: (search: string, seen: Seen) => ({
      action: 'Search Employee List',
      label: kindOf(search),
      5: 'TAA:0290:20211007',
      32: cards,
      65: `${seen.total} Employees`,
      ...shown(seen),
    }),
    clearSearch: (seen: Seen) => ({
      action: 'Clear Employee List Search',
      label: '',
      5: 'TAA:0291:20211007',
      32: cards,
      65: `${seen.total} Employees`,
      ...shown(seen),
    }),
    changeDates: (way: keyof typeof dateTags | undefined, seen: Seen) => ({
      action: 'Date Range Navigation',
      label: '',
      ...(way && { 5: dateTags[way] }),
      32: cards,
      ...withView(seen),
    }),
    tick: (count: number, isTicked: boolean, isWholePage: boolean, seen: Seen) => ({
      action: `${isTicked ? 'Select' : 'Deselect'} ${isWholePage ? 'All Employees' : 'Employee'}`,
      5: 'TAA:0295:20211007',
      32: cards,
      34: 'Checkbox',
      35: count,
      98: `${count} Employees`,
      ...withView(seen),
    }),
    sort: (seen: Seen) => ({
      action: 'Sort Employee List',
      label: order(seen.isAscending),
      5: 'TAA:0298:20211007',
      32: cards,
      ...withView(seen),
    }),
    resize: (seen: Seen) => ({
      action: 'Change Pagination Limit',
      label: `Display ${pageTexts(seen.pagination)[0]} Employees Per Page`,
      5: 'TAA:0299:20211007',
      32: cards,
      ...withView(seen),
    }),
    turn: (step: Step | undefined, seen: Seen) => ({
      action: `${step ?? 'Jump to'} Page`,
      label: withView(seen)[192],
      5: step ? 'TAA:0300:20211007' : 'TAA:0301:20211007',
      32: cards,
      ...withView(seen),
    }),
    refresh: (isDone: boolean, seen: Seen) => ({
      action: 'Refresh Time Cards',
      label: '',
      5: 'TAA:0305:20211007',
      32: options,
      33: outcome(isDone),
      34: 'Sub-menu Item',
      92: cards,
      170: 'Refresh',
      ...withView(seen),
    }),
    changeRole: (seen: Seen) => ({
      action: 'Change Approval Role: Initiate',
      label: '',
      5: 'TAA:0306:20211007',
      32: options,
      34: 'Sub-menu Item',
      92: `${area}: Change Approval Role`,
      170: 'Change Approval Role',
      ...withView(seen),
    }),
    openMenu: (seen: Seen) => ({
      action: 'Open Time Card Options Menu',
      label: '',
      5: 'TAA:0304:20211007',
      32: cards,
      34: 'Three-dot Menu',
      92: options,
      ...shown(seen),
    }),
    openRowMenu: (seen: Seen) => ({
      action: 'Open Employee Time Card Options Menu',
      label: '',
      5: 'TAA:0309:20211007',
      32: cards,
      34: 'Three-dot Menu',
      92: 'Employee Time Card Options',
      ...shown(seen),
    }),
    openCard: (tab: DrawerTab, status: keyof typeof managerStatuses | undefined, seen: Seen) => ({
      action: drawers[tab].action,
      label: 'Open Employee Time Card Drawer',
      5: drawers[tab].tag,
      32: 'Employee Time Card Options',
      34: 'Sub-menu Item',
      92: drawers[tab].place,
      147: status ? managerStatuses[status] : '',
      ...withView(seen),
    }),
    openFilters: (seen: Seen) => ({
      action: 'Filter Employee List: Initiate',
      label: '',
      5: 'TAA:0316:20211007',
      32: cards,
      ...shown(seen),
    }),
    showCustomFilters: (available: number) => {
      ownFilters = available;
      return {
        action: 'View Custom Filters',
        label: 'Filter Employee List: Selections',
        5: 'TAA:0317:20211007',
        ...listed(),
      };
    },
    cancelFilters: () => ({ action: 'Filter Employee List: Cancel', label: '', 5: 'TAA:0319:20211007', ...listed() }),
    applyFilters: (names: readonly string[]) => ({
      action: 'Filter Employee List: Apply',
      label: 'Filter Employee List: Apply',
      5: 'TAA:0320:20211007',
      ...listed(),
      75: names.join(', '),
    }),
  },
);
