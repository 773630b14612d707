import { analytics } from '@vandrel/framework/analytics';
import type { ListUse } from '../charges/list-use';
import type { Outcome } from '../charges/outcome';
import type { SelectorUse, TrackedSelectorEvent } from '../charges/selector-use';

const adding = 'ADD_ORGANIZATION_DRAWER';
const overview = 'ORGANIZATIONS_DRAWER_OVERVIEW';
const editing = 'ORGANIZATIONS_DRAWER_OVERVIEW_EDIT';

const exits = {
  ADD_DRAWER: { '05': 'CMP(D): E: 83', where: adding },
  VIEW_DRAWER: { '05': 'CMP(D): E: 87.6', where: overview },
  EDIT_DRAWER: { '05': 'CMP(D): E: 92', where: editing },
} as const;
const cancels = {
  ADD_DRAWER: {
    action: 'ADD_ORGANIZATION_CANCEL',
    '05': 'CMP(D): E: 84',
    where: adding,
    leadsTo: 'ORGANIZATIONS_TAB',
  },
  EDIT_DRAWER: { action: 'EDIT_ORGANIZATION_CANCEL', '05': 'CMP(D): E: 90', where: editing },
} as const;
/**
 * The views of the drawer. `leadsTo` is also the name under which analytics knows the view that the
 * user has left.
 */
const views = {
  overview: { label: 'OVERVIEW_TAB', '05': 'CMP(D): E: 88.1', leadsTo: overview },
  people: {
    label: 'EMPLOYEES_TAB',
    '05': 'CMP(D): E: 88.2',
    leadsTo: 'ORGANIZATIONS_DRAWER_EMPLOYEES',
  },
  places: {
    label: 'LOCATIONS_TAB',
    '05': 'CMP(D): E: 88.3',
    leadsTo: 'ORGANIZATIONS_DRAWER_LOCATIONS',
  },
} as const;
export type UnitDrawerView = keyof typeof views;
/**
 * The selectors of the form. Their events depend on whether something was already chosen, and on
 * whether the unit is new.
 */
const choices = {
  ADD_ORGANIZATION_INITIATE: {
    action: 'ADD_PARENT_ORGANIZATION_INITIATE',
    labels: {
      none: 'NO_PARENT_ORGANIZATION_ASSIGNED',
      chosen: 'PARENT_ORGANIZATION_ASSIGNED',
    },
    tags: { add: 'CMP(D): E: 85.1', edit: 'CMP(D): E: 93' },
    use: 'PARENT_ORGANIZATION',
  },
  ADD_LOCATION_INITIATE: {
    action: 'ADD_LOCATION_TO_ORGANIZATION_INITIATE',
    labels: { none: 'NO_LOCATION_ASSIGNED', chosen: 'LOCATION_ASSIGNED' },
    tags: { add: 'CMP(D): E: 85.2', edit: 'CMP(D): E: 94' },
    use: 'LOCATION',
  },
} as const;

export const unitAnalytics = analytics(
  { category: 'Company', area: 'Company Details' },
  {
    load: { start: 'Load Organizations' },
    loaded: { stop: 'Load Organizations' },
    loadPlaces: { start: 'Load Organization Locations' },
    placesLoaded: { stop: 'Load Organization Locations' },
    loadPeople: { start: 'Load Organization Employees' },
    peopleLoaded: { stop: 'Load Organization Employees' },
    search: { action: 'Search Organizations' },
    /** The chosen statuses, and the number of results. */
    filter: (statuses: readonly string[], newFilterSelectionCount: number) => ({
      action: 'Filter Organizations: Apply',
      newSearchFilterCriteria: statuses.join(', '),
      newFiltersCriteriaCount: statuses.length,
      newFilterSelectionCount,
    }),
    open: (employeeCount: number, status: string, isNew: boolean) => ({
      action: 'Open Organization',
      employeeCount,
      unnumbered: { status },
      newOrExistingOrg: isNew ? 'Newly Added Organization' : 'Existing Organization',
    }),
    exit: (drawer: keyof typeof exits, view: UnitDrawerView = 'overview') => ({
      action: 'Sub-Navigation',
      label: 'Exit',
      leadsTo: 'ORGANIZATIONS_TAB',
      controlText: 'Unknown',
      ...exits[drawer],
      ...(view !== 'overview' && { where: views.people.leadsTo }),
    }),
    cancel: (drawer: keyof typeof cancels) => ({ controlText: 'Unknown', ...cancels[drawer] }),
    turnTo: (view: UnitDrawerView, former: UnitDrawerView) => ({
      action: 'Sub-Navigation',
      where: views[former].leadsTo,
      ...views[view],
    }),
    edit: {
      action: 'EDIT_ORGANIZATION_INITIATE',
      '05': 'CMP(D): E: 88.4',
      where: overview,
      control: 'Button',
      leadsTo: editing,
    },
    end: {
      action: 'END_DATE_ORGANIZATION_INITIATE',
      label: 'End Date',
      '05': 'CMP(D): E: 89',
      where: overview,
      control: 'Sub-Menu Item',
    },
    /** Reports the question or the message that is shown before a unit ends. */
    answerEnd: (answer: 'ERROR_DISPLAY' | 'CANCEL_OK', title: string, message: string) => ({
      action: answer,
      title,
      unnumbered: { message },
    }),
    openChoice(
      choice: keyof typeof choices,
      { isEdit, isChosen }: { isEdit: boolean; isChosen: boolean },
    ) {
      const { action, labels, tags } = choices[choice];
      return {
        action,
        label: isChosen ? labels.chosen : labels.none,
        '05': isEdit ? tags.edit : tags.add,
        where: isEdit ? editing : adding,
      };
    },
    choose: (choice: keyof typeof choices, event: TrackedSelectorEvent, use: SelectorUse) => ({
      action: `${choices[choice].use}_${event}`,
      ...use,
    }),
  },
);

const listEventsOf = (list: string) =>
  ({
    search: (use: ListUse) => ({ action: `${list}_SEARCH`, ...use }),
    clear: (use: ListUse) => ({ action: `${list}_SEARCH_CLEAR`, ...use }),
    filter: (use: ListUse) => ({ action: `${list}_FILTER`, ...use }),
    sort: (use: ListUse, sortColumnNew: string | undefined, isSortingReversedNew: boolean) => ({
      action: `${list}_SORT`,
      ...use,
      sortColumnNew,
      isSortingReversedNew,
    }),
    turn: (use: ListUse, pages: object) => ({ action: `${list}_VIEW`, ...use, ...pages }),
  }) as const;
const common = { category: 'Company', area: 'Company Details' };

/** The events of the list of people in a unit. */
export const memberAnalytics = analytics(common, listEventsOf('EMPLOYEE_LIST'));
/** The events of the list of people who can be assigned to a unit. */
export const candidateAnalytics = analytics(common, {
  ...listEventsOf('EMPLOYEE_EDIT'),
  save: (use: ListUse, selectionCount: number, outcome: Outcome) => ({
    action: 'EMPLOYEE_EDIT_SAVE',
    ...use,
    selectionCount,
    ...outcome,
  }),
});
