import type { Filter } from '@vandrel/framework/filters';
import type { FilterEvent } from '@vandrel/framework/kit/filter-dialog';
import type { List, Sort } from '@vandrel/framework/list';
import { sumBy } from 'es-toolkit';
import {
  type BoardListFacts,
  type BoardListName,
  boardAnalytics as report,
} from './board-analytics';
import { chosenOptionCount, filtersAnalyticsText } from './chosen-filters';

const columns: Partial<Record<string, string>> = {
  employee: 'Employee',
  status: 'Status',
  datetime: 'Date / Time',
};
const sortText = (sort: Sort | undefined) =>
  `${columns[sort?.by ?? ''] ?? ''}: ${sort?.direction === 'desc' ? 'Descending' : 'Ascending'}`;

export class BoardUsageTracker {
  private before: { search: string; page: number; size: number } | undefined;

  constructor(
    private readonly list: List<any, any>,
    private readonly listed: BoardListName,
  ) {}

  /**
   * Called after each load. Compares the query with the one before, to find out what the user has
   * changed.
   */
  trackLoad(): void {
    const { search, page, size } = this.list.query;
    const { before, shown } = this;
    if (this.list.state !== 'loaded') return;
    this.before = { search, page, size };
    if (search && search !== before?.search) report.search(shown, search);
    if (this.listed === 'punches' || !before) return;
    if (size !== before.size) report.resize(shown);
    else if (page !== before.page && search === before.search) report.turn(shown, before.page);
  }

  trackRefresh(): void {
    report.refresh(this.shown, this.list.state === 'loaded', sortText(this.list.sort));
  }

  readonly trackFilterEvent = (step: FilterEvent): void => {
    const { shown, available, listed } = this;
    const { filters } = this.list;
    // For punches, a cancelled filter dialog is reported with the choices that the user gave up.
    const chosen = listed === 'punches' && step === 'cancel' ? filters.edited : filters.applied;
    const told = [
      { ...shown, filters: filtersAnalyticsText(filters, chosen) },
      chosenOptionCount(filters, chosen),
      available,
    ] as const;
    if (step === 'open') report.openFilters(shown);
    else if (step === 'apply') report.applyFilters(...told);
    else report.cancelFilters(...told);
  };

  /** The number of options in all filters. A filter whose options load on demand counts as one. */
  private get available(): number {
    return sumBy(Object.values<Filter>(this.list.filters.table), (filter) =>
      filter.kind === 'options' ? Object.keys(filter.texts).length : 1,
    );
  }

  private get shown(): BoardListFacts {
    const { list, listed } = this;
    const { total, rows, isNew, filters, page, pages, query, isFiltered } = list;
    const there = isNew
      ? { onPage: 0, total: 0, page: 0, pages: 0 }
      : { onPage: rows.length, total, page, pages };
    return {
      listName: listed,
      ...there,
      size: query.size,
      isFiltered,
      filters: filtersAnalyticsText(filters, filters.applied),
    };
  }
}
