import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import { inPayroll } from '../../services/payroll-analytics';

const filterEvent = (action: string) => (filter: Dimensions) => ({ action, ...filter });

/** What is reported of the layout in pages. `list` is the record that `ListReports` makes of it. */
export const listReports = analytics(inPayroll, {
  setEplvActionStart: (action: string) => ({ mark: `List: ${action}` }),
  setEplvActionComplete: (action: string, list: Dimensions) => ({
    measure: `List shown: ${action}`,
    since: `List: ${action}`,
    mark: `List usable: ${action}`,
    ...list,
  }),
  paginatePayrollList: (direction: 'NEXT' | 'PREVIOUS', page: number, pages: number, list: Dimensions) => ({
    action: 'Turn the page of payees',
    label: direction,
    page,
    pages,
    ...list,
  }),
  /** Without what was searched for: that is mostly a name. */
  searchPayrollList: (list: Dimensions) => ({ action: 'Search payees', ...list }),
  changePageSizeOverride: (pageSize: number, list: Dimensions) => ({ action: 'Change the page size', label: pageSize, ...list }),
  changeLayoutApply: (name: string | undefined, hasSearch: boolean) => ({
    action: 'CHANGE_LAYOUT_APPLY',
    label: `LAYOUT: ${name}`,
    5: 'PYQ:4144:20200824',
    122: hasSearch ? 'SEARCH_FILTER_YES' : 'SEARCH_FILTER_NO',
    127: name,
  }),

  trackGridFilterFlyoutInvoke: filterEvent('Open payee filters'),
  trackGridFilterFlyoutReset: filterEvent('Reset payee filter'),
  trackThirdLevelFilterSelections: filterEvent('Select payee criteria'),
  trackCreateNewFilter: filterEvent('Create payee filter'),
  trackGridFilterFlyoutCancel: filterEvent('Cancel payee filters'),
  trackApplyFilter: filterEvent('Apply payee filter'),
});

/** By the names of `ADVANCED_FILTERS_EVENTS`. */
export const filterReports = {
  OPENED: 'trackGridFilterFlyoutInvoke',
  RESET: 'trackGridFilterFlyoutReset',
  SELECT: 'trackThirdLevelFilterSelections',
  CREATE: 'trackCreateNewFilter',
  CANCELED: 'trackGridFilterFlyoutCancel',
  APPLY: 'trackApplyFilter',
} as const;
