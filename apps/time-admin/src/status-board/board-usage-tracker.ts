import type { Filter } from '@vandrel/framework/filters';
import type { FilterEvent } from '@vandrel/framework/kit/filter-dialog';
import type { List, Sort } from '@vandrel/framework/list';
import { sumBy } from 'es-toolkit';
import { type BoardListFacts, type BoardListName, boardAnalytics } from './board-analytics';
import { chosenOptionCount, filtersAnalyticsText } from './chosen-filters';

const columns: Partial<Record<string, string>> = {
  employee: 'Employee',
  status: 'Status',
  datetime: 'Date / Time',
};
const sortText = (sort: Sort | undefined) => {
  const column = columns[sort?.by ?? ''] ?? '';
  return `${column}: ${sort?.direction === 'desc' ? 'Descending' : 'Ascending'}`;
};

export class BoardUsageTracker {
  private lastQuery: { search: string; page: number; size: number } | undefined;

  constructor(
    private readonly list: List<any, any>,
    private readonly listName: BoardListName,
  ) {}

  /**
   * Called after each load. Compares the query with the one before, to find out what the user has
   * changed.
   */
  trackLoad(): void {
    const { search, page, size } = this.list.query;
    const { lastQuery, facts } = this;
    if (this.list.state !== 'loaded') return;
    this.lastQuery = { search, page, size };
    const hasNewSearch = search !== lastQuery?.search;
    if (search && hasNewSearch) boardAnalytics.search(facts, search);
    if (this.listName === 'punches' || !lastQuery) return;
    if (size !== lastQuery.size) boardAnalytics.changePageSize(facts);
    else if (page !== lastQuery.page && !hasNewSearch)
      boardAnalytics.changePage(facts, lastQuery.page);
  }

  trackRefresh(): void {
    const isDone = this.list.state === 'loaded';
    boardAnalytics.refresh(this.facts, isDone, sortText(this.list.sort));
  }

  readonly trackFilterEvent = (step: FilterEvent): void => {
    const { facts, availableOptionCount, listName } = this;
    if (step === 'open') {
      boardAnalytics.openFilters(facts);
      return;
    }
    const { filters } = this.list;
    // For punches, a cancelled filter dialog is reported with the choices that the user gave up.
    const filterValues =
      listName === 'punches' && step === 'cancel' ? filters.edited : filters.applied;
    const report = step === 'apply' ? boardAnalytics.applyFilters : boardAnalytics.cancelFilters;
    report(
      { ...facts, filters: filtersAnalyticsText(filters, filterValues) },
      chosenOptionCount(filters, filterValues),
      availableOptionCount,
    );
  };

  /** The number of options in all filters. A filter whose options load on demand counts as one. */
  private get availableOptionCount(): number {
    return sumBy(Object.values<Filter>(this.list.filters.table), (filter) =>
      filter.kind === 'options' ? Object.keys(filter.texts).length : 1,
    );
  }

  private get facts(): BoardListFacts {
    const { total, rows, isNew, filters, page, pages, query, isFiltered } = this.list;
    const counts = isNew
      ? { onPage: 0, total: 0, page: 0, pages: 0 }
      : { onPage: rows.length, total, page, pages };
    return {
      listName: this.listName,
      ...counts,
      size: query.size,
      isFiltered,
      filters: filtersAnalyticsText(filters, filters.applied),
    };
  }
}
