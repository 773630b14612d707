import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import { payrollDimensions } from '../../services/payroll-analytics';

const filterEvent = (action: string) => (filter: Dimensions) => ({ action, ...filter });

/**
 * Analytics events for the list with pages. `list` is the record that `ListUsageTracker` creates.
 */
export const listAnalytics = analytics(payrollDimensions, {
  beginChange: (action: string) => ({ mark: `List: ${action}` }),
  endChange: (action: string, list: Dimensions) => ({
    measure: `List shown: ${action}`,
    since: `List: ${action}`,
    mark: `List usable: ${action}`,
    ...list,
  }),
  turnPage: (direction: 'NEXT' | 'PREVIOUS', page: number, pages: number, list: Dimensions) => ({
    action: 'Turn the page of payees',
    label: direction,
    page,
    pages,
    ...list,
  }),
  /** The search text is not sent, because it is mostly a name. */
  search: (list: Dimensions) => ({ action: 'Search payees', ...list }),
  choosePageSize: (pageSize: number, list: Dimensions) => ({
    action: 'Change the page size',
    label: pageSize,
    ...list,
  }),
  chooseLayout: (name: string | undefined, hasSearch: boolean) => ({
    action: 'CHANGE_LAYOUT_APPLY',
    label: `LAYOUT: ${name}`,
    eventId: 'PYQ:4144:20200824',
    searchPresence: hasSearch ? 'SEARCH_FILTER_YES' : 'SEARCH_FILTER_NO',
    detail: name,
  }),

  openFilters: filterEvent('Open payee filters'),
  resetFilter: filterEvent('Reset payee filter'),
  chooseCriteria: filterEvent('Select payee criteria'),
  createFilter: filterEvent('Create payee filter'),
  cancelFilters: filterEvent('Cancel payee filters'),
  applyFilter: filterEvent('Apply payee filter'),
});

/** The analytics event for each name in `ADVANCED_FILTERS_EVENTS`. */
export const analyticsNameByFilterEvent = {
  OPENED: 'openFilters',
  RESET: 'resetFilter',
  SELECT: 'chooseCriteria',
  CREATE: 'createFilter',
  CANCELED: 'cancelFilters',
  APPLY: 'applyFilter',
} as const;
