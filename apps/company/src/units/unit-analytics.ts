import { analytics } from '@vandrel/framework/analytics';

const add = 'ADD_ORGANIZATION_DRAWER';
const overview = 'ORGANIZATIONS_DRAWER_OVERVIEW';
const editing = 'ORGANIZATIONS_DRAWER_OVERVIEW_EDIT';

const exits = {
  ADD_DRAWER: { '05': 'CMP(D): E: 83', 32: add },
  VIEW_DRAWER: { '05': 'CMP(D): E: 87.6', 32: overview },
  EDIT_DRAWER: { '05': 'CMP(D): E: 92', 32: editing },
} as const;
const cancels = {
  ADD_DRAWER: { action: 'ADD_ORGANIZATION_CANCEL', '05': 'CMP(D): E: 84', 32: add, 92: 'ORGANIZATIONS_TAB' },
  EDIT_DRAWER: { action: 'EDIT_ORGANIZATION_CANCEL', '05': 'CMP(D): E: 90', 32: editing },
} as const;
/** Each view of the drawer, and how others name it as the one that was left. */
const views = {
  overview: { label: 'OVERVIEW_TAB', '05': 'CMP(D): E: 88.1', 92: overview },
  people: { label: 'EMPLOYEES_TAB', '05': 'CMP(D): E: 88.2', 92: 'ORGANIZATIONS_DRAWER_EMPLOYEES' },
  places: { label: 'LOCATIONS_TAB', '05': 'CMP(D): E: 88.3', 92: 'ORGANIZATIONS_DRAWER_LOCATIONS' },
} as const;
export type UnitView = keyof typeof views;
const choices = {
  ADD_ORGANIZATION_INITIATE: {
    action: 'ADD_PARENT_ORGANIZATION_INITIATE',
    labels: ['NO_PARENT_ORGANIZATION_ASSIGNED', 'PARENT_ORGANIZATION_ASSIGNED'],
    tags: ['CMP(D): E: 85.1', 'CMP(D): E: 93'],
  },
  ADD_LOCATION_INITIATE: {
    action: 'ADD_LOCATION_TO_ORGANIZATION_INITIATE',
    labels: ['NO_LOCATION_ASSIGNED', 'LOCATION_ASSIGNED'],
    tags: ['CMP(D): E: 85.2', 'CMP(D): E: 94'],
  },
} as const;

export const unitReports = analytics(
  { category: 'Company', 31: 'Company Details' },
  {
    load: { start: 'Load Organizations' },
    loaded: { stop: 'Load Organizations' },
    loadPeople: { start: 'Load Organization Employees' },
    peopleLoaded: { stop: 'Load Organization Employees' },
    search: { action: 'Search Organizations' },
    filter: { action: 'Filter Organizations: Apply' },
    open: (employeeCount: number, status: string, isNew: boolean) => ({
      action: 'Open Organization',
      employeeCount,
      status,
      newOrExistingOrg: isNew ? 'Newly Added Organization' : 'Existing Organization',
    }),
    exit: (drawer: keyof typeof exits, view: UnitView = 'overview') => ({
      action: 'Sub-Navigation',
      label: 'Exit',
      92: 'ORGANIZATIONS_TAB',
      170: 'Unknown',
      ...exits[drawer],
      ...(view !== 'overview' && { 32: views.people[92] }),
    }),
    cancel: (drawer: keyof typeof cancels) => ({ 170: 'Unknown', ...cancels[drawer] }),
    turnTo: (view: UnitView, former: UnitView) => ({ action: 'Sub-Navigation', 32: views[former][92], ...views[view] }),
    edit: { action: 'EDIT_ORGANIZATION_INITIATE', '05': 'CMP(D): E: 88.4', 32: overview, 34: 'Button', 92: editing },
    end: { action: 'END_DATE_ORGANIZATION_INITIATE', label: 'End Date', '05': 'CMP(D): E: 89', 32: overview, 34: 'Sub-Menu Item' },
    answerEnd: (answer: 'ERROR_DISPLAY' | 'CANCEL_OK') => ({ action: answer }),
    openChoice(choice: keyof typeof choices, isEdit: boolean, isChosen: boolean) {
      const { action, labels, tags } = choices[choice];
      return { action, label: labels[Number(isChosen)], '05': tags[Number(isEdit)], 32: isEdit ? editing : add };
    },
    searchPeople: { action: 'EMPLOYEE_LIST_SEARCH' },
    filterPeople: { action: 'EMPLOYEE_LIST_FILTER' },
    turnPeople: { action: 'EMPLOYEE_LIST_VIEW' },
    assign: (selectionCount: number, totalCount: number, success: boolean, messages?: unknown, correlationId?: string) => ({
      action: 'EMPLOYEE_EDIT_SAVE',
      selectionCount,
      totalCount,
      success,
      messages,
      correlationId,
    }),
  },
);
