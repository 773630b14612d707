import { analytics } from '@vandrel/framework/analytics';

const area = 'Time & Attendance';
const board = `${area}: Status Board`;
const people = { place: `${board}: Employee Status`, name: 'Employee Status', options: 'Employee Status Filter Options' };
const punches = { place: `${board}: Punch Log`, name: 'Punch Log', options: 'Punch Log Filter Options' };

/** What a page of the list shows, and of how much. */
interface ShownPage {
  itemsPerPage: number;
  currentPage: number;
  totalPages: number;
}
interface Narrowed {
  searchFilterPresent: boolean;
  listFiltersApplied: string;
}
interface People {
  totalEmployeesOnPage: number;
  totalCountEmployees: number;
}
interface Punches {
  countDisplayed: number;
  totalCount: number;
}

const pageOf = ({ currentPage, totalPages }: ShownPage) => `Page ${currentPage} of ${totalPages}`;
const isPresent = (isNarrowed: boolean) => `Search / Filter Present: ${isNarrowed ? 'Yes' : 'No'}`;
const peopleCounts = (shown: People) => ({
  93: `${shown.totalEmployeesOnPage} Employees`,
  99: `${shown.totalCountEmployees} Employees`,
});
const punchCounts = (shown: Punches) => ({ 93: `${shown.countDisplayed} Punches`, 99: `${shown.totalCount} Punches` });
const filterCounts = (shown: number, available: number) => ({ 93: `${shown} Filters`, 99: `${available} Filters` });

/** What administrators do on the status board. Tags and dimensions are those that the firm's statistics read. */
export const boardAnalytics = analytics(
  { category: area, 31: area },
  {
    refresh: (refresh: {
      source?: 'punchLog';
      loadStatus: 'Success' | 'Fail';
      countDisplayed: string;
      totalCount: string;
      columnSortDirection: string;
      linkText: string;
    }) => {
      const { name } = refresh.source === 'punchLog' ? punches : people;
      return {
        action: 'Refresh Status Board',
        label: name,
        5: 'TAA:145:20220728',
        32: `${board}: ${name}`,
        33: refresh.loadStatus,
        34: 'Link',
        93: refresh.countDisplayed,
        99: refresh.totalCount,
        107: name,
        108: refresh.columnSortDirection,
        170: refresh.linkText,
      };
    },
    openFilters: (list: People & ShownPage & Narrowed & { linkText: string }) => ({
      action: 'Filter Employee List: Initiate',
      label: 'Invoke Filter Flyout',
      5: 'TAA:0470:20220223',
      32: people.place,
      34: 'Link',
      ...peopleCounts(list),
      107: people.name,
      122: isPresent(list.searchFilterPresent),
      136: list.listFiltersApplied,
      170: list.linkText,
      180: list.itemsPerPage,
      192: pageOf(list),
    }),
    openPunchFilters: (list: Punches & ShownPage & Narrowed & { linkText: string }) => ({
      action: 'Filter Employee List: Initiate',
      label: 'Invoke Filter Flyout',
      5: 'TAA:0470:20220223',
      32: punches.place,
      34: 'Link',
      ...punchCounts(list),
      107: punches.name,
      122: isPresent(list.searchFilterPresent),
      136: list.listFiltersApplied,
      170: list.linkText,
      180: list.itemsPerPage,
      192: pageOf(list),
    }),
    cancelFilters: (list: Narrowed & { numberFiltersDisplayed: number; numberFiltersAvailable: number }) => ({
      action: 'Filter Employee List: Cancel',
      label: '',
      5: 'TAA:0471:20220223',
      32: people.place,
      ...filterCounts(list.numberFiltersDisplayed, list.numberFiltersAvailable),
      107: people.options,
      122: isPresent(list.searchFilterPresent),
      136: list.listFiltersApplied,
    }),
    cancelPunchFilters: (list: {
      numberFiltersSelected: number;
      numberFiltersAvailable: number;
      searchFilterPresent: boolean;
      listFiltersSelected: string;
    }) => ({
      action: 'Filter Employee List: Cancel',
      label: '',
      5: 'TAA:0471:20220223',
      32: punches.place,
      ...filterCounts(list.numberFiltersSelected, list.numberFiltersAvailable),
      107: punches.options,
      122: isPresent(list.searchFilterPresent),
      136: list.listFiltersSelected,
    }),
    applyFilters: (list: Narrowed & { numberFiltersDisplayed: number; numberFiltersAvailable: number }) => ({
      action: 'Filter Employee List: Apply',
      label: list.listFiltersApplied,
      5: 'TAA:0472:20220223',
      32: people.place,
      ...filterCounts(list.numberFiltersDisplayed, list.numberFiltersAvailable),
      107: people.options,
      122: isPresent(list.searchFilterPresent),
      136: list.listFiltersApplied,
    }),
    applyPunchFilters: (list: Narrowed & { numberFiltersApplied: number; numberFiltersAvailable: number }) => ({
      action: 'Filter Employee List: Apply',
      label: list.listFiltersApplied,
      5: 'TAA:0472:20220223',
      32: punches.place,
      ...filterCounts(list.numberFiltersApplied, list.numberFiltersAvailable),
      107: punches.options,
      122: isPresent(list.searchFilterPresent),
      136: list.listFiltersApplied,
    }),
    turn: (turn: People & ShownPage & Narrowed & { action: string; linkOrArrow: 'Link' | 'Arrow'; itemClicked: string }) => ({
      action: turn.action,
      label: pageOf(turn),
      5: 'TAA:0474:20220223',
      32: board,
      34: turn.linkOrArrow,
      ...peopleCounts(turn),
      107: people.name,
      122: isPresent(turn.searchFilterPresent),
      136: turn.listFiltersApplied,
      170: turn.itemClicked,
      180: turn.itemsPerPage,
      192: pageOf(turn),
    }),
    resize: (list: People & ShownPage) => ({
      action: 'Change Pagination Limit',
      label: `Display ${list.itemsPerPage} Employees Per Page`,
      5: 'TAA:0475:20220223',
      32: board,
      ...peopleCounts(list),
      180: list.itemsPerPage,
      192: pageOf(list),
    }),
    search: (list: People & ShownPage & { label: string; listFiltersApplied: string }) => ({
      action: 'Search Employee List',
      label: list.label,
      5: 'TAA:0476:20220223',
      32: people.place,
      34: 'Search Box',
      ...peopleCounts(list),
      107: people.name,
      122: isPresent(true),
      136: list.listFiltersApplied,
      180: list.itemsPerPage,
      192: pageOf(list),
    }),
    searchPunches: (list: Punches & ShownPage & { label: string; listFiltersApplied: string }) => ({
      action: 'Search Employee List',
      label: list.label,
      5: 'TAA:0476:20220223',
      32: punches.place,
      34: 'Search Box',
      ...punchCounts(list),
      107: punches.name,
      122: isPresent(true),
      136: list.listFiltersApplied,
      180: list.itemsPerPage,
      192: pageOf(list),
    }),
    explainStatus: ({ tooltipText, itemsPerPage }: { tooltipText: string; itemsPerPage: number }) => ({
      action: 'Open Tooltip',
      label: 'Exception Info',
      5: 'TAA:0478:20220223',
      32: board,
      34: 'Info Icon',
      107: people.name,
      127: tooltipText,
      170: 'Warning Icon',
      180: itemsPerPage,
    }),
    turnTo: ({ buttonSelected }: { buttonSelected: 'employeeStatus' | 'punchLog' }) => {
      const { name, place } = buttonSelected === 'employeeStatus' ? people : punches;
      return {
        action: `View ${name}`,
        label: 'Sub Navigation',
        5: 'TAA:0479:20220223',
        32: place,
        92: 'Dashboard: Status Board: Punch Log',
        107: name,
      };
    },
    showPercentages: ({ label, statusStateList }: { label: string; statusStateList: string }) => ({
      action: 'Edit Preferences',
      label,
      5: 'TAA:0467:20220223',
      31: undefined,
      32: `${area}: Options: Display Preferences`,
      34: 'Toggle',
      107: 'Employee Status Board Preferences',
      198: statusStateList,
    }),
  },
);
