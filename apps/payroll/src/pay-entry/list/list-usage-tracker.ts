import type { Dimensions } from '@vandrel/framework/analytics';
import { when } from 'mobx';
import { type AdvancedFilterEvent, getFilterCriteriaString } from '../../model/payee-filter';
import { analyticsNameByFilterEvent, listAnalytics } from './list-analytics';
import type { PayrollListViewComponent } from './payroll-list-view-component';

/** The actions that display other payees. */
export type ListAction = 'PAGINATE' | 'FILTER' | 'SEARCH' | 'PAGE_SIZE_CHANGE';

/** Reports how users move through the pages, and how long a page takes to load. */
export class ListUsageTracker {
  private stop?: () => void;

  constructor(private readonly layout: PayrollListViewComponent) {}

  start(action: ListAction): void {
    this.end();
    listAnalytics.beginChange(action);
  }
  /** Measures the time until all checks of the page are loaded. */
  trackUntilShown(action: ListAction): void {
    const isShown = () => this.layout.shownPayees.every((payee) => payee.checks);
    this.stop = when(isShown, () => listAnalytics.endChange(action, this.record));
  }
  readonly end = (): void => this.stop?.();

  trackPageTurn(direction: 'NEXT' | 'PREVIOUS'): void {
    const { page, pages } = this.layout.pages.paging;
    listAnalytics.turnPage(direction, page, pages, this.record);
  }
  trackSearch(): void {
    listAnalytics.search(this.record);
  }
  trackPageSize(): void {
    listAnalytics.choosePageSize(this.layout.pages.paging.pageSize, this.record);
  }
  trackLayoutChoice(name: string | undefined): void {
    listAnalytics.chooseLayout(name, this.layout.pages.searchValue !== '');
  }
  readonly trackFilterEvent = ({ name, data }: AdvancedFilterEvent): void => {
    const { record } = this;
    const { activeFilter } = this.layout.pages;

    const newCriteria = data
      ? { newFilterCriteria: getFilterCriteriaString({ ...activeFilter, ...data }) }
      : {};
    const sendEvent = listAnalytics[analyticsNameByFilterEvent[name]];
    sendEvent({
      ...record,
      ...data,
      ...newCriteria,
      filterCriteria: getFilterCriteriaString(activeFilter),
    });
  };

  private get record(): Dimensions {
    const { layout } = this;
    const { pages, payrollState: state, payEntryStateManager } = layout;
    const { type, filterCount = 0 } = pages.activeFilter;
    return {
      payeeListCount: pages.paging.collection.length,
      onScreenCheckCount: pages.shownPayees.reduce(
        (count, payee) => count + (payee.checks?.length ?? 0),
        0,
      ),
      checkDate: state.selectedPayPeriod?.checkDate?.day,
      isSearchFilterPresent: pages.isFiltered ? 'SEARCH_FILTER_YES' : 'SEARCH_FILTER_NO',
      filterCriteria: type,
      totalChecks: payEntryStateManager.payPeriodTotals.checkCount,
      payrollStatus: 'IN_PROGRESS',
      gridLayout: layout.gridLayout,
      autoSave: state.isImplicitSave ? 'AUTOSAVE_ON' : 'AUTOSAVE_OFF',
      itemsPerPage: pages.paging.pageSize,
      earningsLayout: layout.listLayout?.name ?? 'UNKNOWN_STATE',
      filterCount,
      sortOrder: pages.sortOrder,
    };
  }
}
