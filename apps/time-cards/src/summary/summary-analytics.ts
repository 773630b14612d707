import { analytics, outcome } from '@vandrel/framework/analytics';
import type { PeriodSelection } from '@vandrel/time/period-navigator';

export interface ShownSummary {
  selection?: PeriodSelection;
  /** The number of employees on all pages. `rows` is the number on this page. */
  total: number;
  rows: number;
  isAscending: boolean;
  isFiltered: boolean;
  /** Counted from 0. */
  pagination?: { currentPage?: number; pageSize?: number; total?: number };
}
export interface TickedRows {
  /** The number of employees that are selected now. */
  count: number;
  isTicked: boolean;
  isWholePage: boolean;
}
export type DrawerTab = 'SUMMARY' | 'APPROVALS';
export type StepDirection = 'Next' | 'Previous';

const area = 'Time & Attendance';
const cards = `${area}: Time Cards`;
const options = `${area}: Options`;
const overview = 'Overview';
const unknown = 'Unknown';

export function pageTexts({
  currentPage,
  pageSize,
  total,
}: NonNullable<ShownSummary['pagination']> = {}) {
  const pages =
    pageSize === undefined || total === undefined
      ? unknown
      : `${Math.max(1, Math.ceil(total / pageSize))}`;
  return {
    size: `${pageSize ?? unknown}`,
    page: currentPage === undefined ? unknown : `${currentPage + 1}`,
    pages,
  };
}

/** The search text can be a person's name, so analytics only gets its kind. */
export function kindOfSearch(search: string): string {
  if (/^[0-9]+$/.test(search)) return 'Numeric Only';
  if (/^[a-z]+$/i.test(search)) return 'Alpha Only';
  return /^[!-/:-@[-`{-~]+$/.test(search) ? 'Special Characters Only' : 'Alphanumeric';
}

const order = (isAscending: boolean) => `Name: ${isAscending ? 'Ascending' : 'Descending'}`;
/** Returns the dimensions that most events share. */
const sharedDimensions = ({
  total: _,
  rows,
  isAscending,
  isFiltered,
  pagination,
}: ShownSummary) => {
  const { size, page, pages } = pageTexts(pagination);
  return {
    shown: `${rows} Employees`,
    inside: overview,
    108: order(isAscending),
    searchPresence: `Search / Filter Present: ${isFiltered ? 'Yes' : 'No'}`,
    180: `${size} Items Per Page`,
    192: `Page ${page} of ${pages}`,
  };
};
const dimensionsWithView = (summary: ShownSummary) => ({
  ...sharedDimensions(summary),
  view: `${summary.selection ?? 'PayPeriod'} View`,
});

const drawers = {
  SUMMARY: {
    action: 'View Time Card Summary',
    tag: 'TAA:0310:20211007',
    place: 'Employee Time Card Drawer: Summary',
  },
  APPROVALS: {
    action: 'View Time Card Approvals',
    tag: 'TAA:0311:20211007',
    place: 'Employee Time Card Drawer: Approvals',
  },
};
const managerStatuses = {
  missingPunches: 'Missing Punches',
  pending: 'Pending Review',
  adjustments: 'Pending Review',
  approved: 'Approved',
};
/** The number of custom filters that the dialog lists before the user searches. */
const shownFilterCount = 8;
/** The number of custom filters when the dialog was last opened. */
let customFilterCount = 0;
const filterDialogDimensions = () => ({
  where: cards,
  shown: `${Math.min(customFilterCount, shownFilterCount)} Filters`,
  total: `${customFilterCount} Filters`,
  inside: 'Time Cards Overview: Filter Options',
});
const dateTags = {
  selection: 'TAA:0293:20211007',
  current: 'TAA:0294:20211007',
  step: 'TAA:0292:20211007',
};

/**
 * Analytics events for the time card list. The firm's statistics depend on these exact tags and
 * dimensions.
 */
export const summaryAnalytics = analytics(
  { category: area, area: 'Time Card' },
  {
    open: {
      action: 'Sub Navigation',
      label: 'Time Cards',
      eventId: 'TAA:0277:20211007',
      where: cards,
      leadsTo: cards,
    },
    showNotice: (isError: boolean, label: string, message: string) => ({
      action: isError ? 'Error Displayed' : 'Warning Displayed',
      label,
      eventId: 'TAA:0288:20211007',
      where: cards,
      message,
      inside: overview,
    }),
    search: (search: string, summary: ShownSummary) => ({
      action: 'Search Employee List',
      label: kindOfSearch(search),
      eventId: 'TAA:0290:20211007',
      where: cards,
      65: `${summary.total} Employees`,
      ...sharedDimensions(summary),
    }),
    clearSearch: (summary: ShownSummary) => ({
      action: 'Clear Employee List Search',
      label: '',
      eventId: 'TAA:0291:20211007',
      where: cards,
      65: `${summary.total} Employees`,
      ...sharedDimensions(summary),
    }),
    changeDates: (kind: keyof typeof dateTags | undefined, summary: ShownSummary) => ({
      action: 'Date Range Navigation',
      label: '',
      ...(kind && { eventId: dateTags[kind] }),
      where: cards,
      ...dimensionsWithView(summary),
    }),
    tick: ({ count, isTicked, isWholePage }: TickedRows, summary: ShownSummary) => ({
      action: `${isTicked ? 'Select' : 'Deselect'} ${isWholePage ? 'All Employees' : 'Employee'}`,
      eventId: 'TAA:0295:20211007',
      where: cards,
      control: 'Checkbox',
      chosen: count,
      98: `${count} Employees`,
      ...dimensionsWithView(summary),
    }),
    sort: (summary: ShownSummary) => ({
      action: 'Sort Employee List',
      label: order(summary.isAscending),
      eventId: 'TAA:0298:20211007',
      where: cards,
      ...dimensionsWithView(summary),
    }),
    resize: (summary: ShownSummary) => ({
      action: 'Change Pagination Limit',
      label: `Display ${pageTexts(summary.pagination).size} Employees Per Page`,
      eventId: 'TAA:0299:20211007',
      where: cards,
      ...dimensionsWithView(summary),
    }),
    turn: (step: StepDirection | undefined, summary: ShownSummary) => ({
      action: `${step ?? 'Jump to'} Page`,
      label: dimensionsWithView(summary)[192],
      eventId: step ? 'TAA:0300:20211007' : 'TAA:0301:20211007',
      where: cards,
      ...dimensionsWithView(summary),
    }),
    refresh: (isDone: boolean, summary: ShownSummary) => ({
      action: 'Refresh Time Cards',
      label: '',
      eventId: 'TAA:0305:20211007',
      where: options,
      outcome: outcome(isDone),
      control: 'Sub-menu Item',
      leadsTo: cards,
      controlText: 'Refresh',
      ...dimensionsWithView(summary),
    }),
    changeRole: (summary: ShownSummary) => ({
      action: 'Change Approval Role: Initiate',
      label: '',
      eventId: 'TAA:0306:20211007',
      where: options,
      control: 'Sub-menu Item',
      leadsTo: `${area}: Change Approval Role`,
      controlText: 'Change Approval Role',
      ...dimensionsWithView(summary),
    }),
    openMenu: (summary: ShownSummary) => ({
      action: 'Open Time Card Options Menu',
      label: '',
      eventId: 'TAA:0304:20211007',
      where: cards,
      control: 'Three-dot Menu',
      leadsTo: options,
      ...sharedDimensions(summary),
    }),
    openRowMenu: (summary: ShownSummary) => ({
      action: 'Open Employee Time Card Options Menu',
      label: '',
      eventId: 'TAA:0309:20211007',
      where: cards,
      control: 'Three-dot Menu',
      leadsTo: 'Employee Time Card Options',
      ...sharedDimensions(summary),
    }),
    openCard: (
      tab: DrawerTab,
      status: keyof typeof managerStatuses | undefined,
      summary: ShownSummary,
    ) => ({
      action: drawers[tab].action,
      label: 'Open Employee Time Card Drawer',
      eventId: drawers[tab].tag,
      where: 'Employee Time Card Options',
      control: 'Sub-menu Item',
      leadsTo: drawers[tab].place,
      status: status ? managerStatuses[status] : '',
      ...dimensionsWithView(summary),
    }),
    openFilters: (summary: ShownSummary) => ({
      action: 'Filter Employee List: Initiate',
      label: '',
      eventId: 'TAA:0316:20211007',
      where: cards,
      ...sharedDimensions(summary),
    }),
    showCustomFilters: (available: number) => {
      customFilterCount = available;
      return {
        action: 'View Custom Filters',
        label: 'Filter Employee List: Selections',
        eventId: 'TAA:0317:20211007',
        ...filterDialogDimensions(),
      };
    },
    cancelFilters: () => ({
      action: 'Filter Employee List: Cancel',
      label: '',
      eventId: 'TAA:0319:20211007',
      ...filterDialogDimensions(),
    }),
    applyFilters: (names: readonly string[]) => ({
      action: 'Filter Employee List: Apply',
      label: 'Filter Employee List: Apply',
      eventId: 'TAA:0320:20211007',
      ...filterDialogDimensions(),
      subject: names.join(', '),
    }),
  },
);
