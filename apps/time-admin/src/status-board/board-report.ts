import type { Filter } from '@vandrel/framework/filters';
import type { FilterStep } from '@vandrel/framework/kit/filter-dialog';
import type { List, Sort } from '@vandrel/framework/list';
import { sumBy } from 'es-toolkit';
import { boardAnalytics as report } from './board-analytics';
import { countOf, described } from './chosen-filters';

export type Listed = 'people' | 'punches';

const columns: Partial<Record<string, string>> = { employee: 'Employee', status: 'Status', datetime: 'Date / Time' };
const sortText = (sort: Sort | undefined) => `${columns[sort?.by ?? ''] ?? ''}: ${sort?.direction === 'desc' ? 'Descending' : 'Ascending'}`;

/** A name is nobody else's business: only what kind of thing somebody has looked for. */
const kindOf = (search: string) => (/\d/.test(search) ? 'Employee ID' : 'Employee Name');
const filtersLink = 'Filters';

/** Tells the statistics what people do with a list of the board. */
export class BoardReport {
  private before: { search: string; page: number; size: number } | undefined;

  constructor(
    private readonly list: List<any, any>,
    private readonly listed: Listed,
  ) {}

  /** After each load: what was asked for now and not before, somebody has just chosen. */
  loaded(): void {
    const { search, page, size } = this.list.query;
    const { before, shown } = this;
    if (this.list.state !== 'loaded') return;
    this.before = { search, page, size };
    if (search && search !== before?.search) {
      const label = kindOf(search);
      if (this.listed === 'people') report.search({ ...shown, label });
      else report.searchPunches({ ...shown, label });
    }
    if (this.listed === 'punches' || !before) return;
    if (size !== before.size) report.resize(shown);
    else if (page !== before.page && search === before.search) report.turn({ ...shown, ...turnOf(before.page, page) });
  }

  refreshed(): void {
    const { list, listed, shown } = this;
    const isThere = list.state === 'loaded';
    const unit = listed === 'people' ? 'Employees' : 'Punches';
    const linkText = 'Refresh';
    report.refresh({
      ...(listed === 'punches' && { source: 'punchLog' }),
      loadStatus: isThere ? 'Success' : 'Fail',
      countDisplayed: `${isThere ? shown.countDisplayed : 0} ${unit}`,
      totalCount: `${isThere ? shown.totalCount : 0} ${unit}`,
      columnSortDirection: sortText(list.sort),
      linkText,
    });
  }

  readonly filtered = (step: FilterStep): void => {
    const { shown, available } = this;
    const { filters } = this.list;
    const count = countOf(filters, filters.applied);
    const isPeople = this.listed === 'people';
    if (step === 'open') {
      if (isPeople) report.openFilters({ ...shown, linkText: filtersLink });
      else report.openPunchFilters({ ...shown, linkText: filtersLink });
    } else if (isPeople) {
      const filter = { ...shown, numberFiltersDisplayed: count, numberFiltersAvailable: available };
      if (step === 'apply') report.applyFilters(filter);
      else report.cancelFilters(filter);
    } else if (step === 'apply') {
      report.applyPunchFilters({ ...shown, numberFiltersApplied: count, numberFiltersAvailable: available });
    } else {
      const selected = { numberFiltersSelected: countOf(filters, filters.edited), listFiltersSelected: described(filters, filters.edited) };
      report.cancelPunchFilters({ ...shown, ...selected, numberFiltersAvailable: available });
    }
  };

  /** Options that have come. */
  private get available(): number {
    return sumBy(Object.values<Filter>(this.list.filters.table), (filter) =>
      filter.kind === 'options' ? Object.keys(filter.texts).length : 1,
    );
  }

  private get shown() {
    const { list } = this;
    const { total, rows, isNew, filters, page, pages, query } = list;
    const [onPage, all] = isNew ? [0, 0] : [rows.length, total];
    return {
      totalEmployeesOnPage: onPage,
      totalCountEmployees: all,
      countDisplayed: onPage,
      totalCount: all,
      itemsPerPage: query.size,
      currentPage: isNew ? 0 : page,
      totalPages: isNew ? 0 : pages,
      searchFilterPresent: list.isNarrowed,
      listFiltersApplied: described(filters, filters.applied),
    };
  }
}

function turnOf(from: number, to: number) {
  if (to === from + 1) return { action: 'Next Page', linkOrArrow: 'Arrow', itemClicked: 'Next' } as const;
  if (to === from - 1) return { action: 'Previous Page', linkOrArrow: 'Arrow', itemClicked: 'Previous' } as const;
  return { action: 'Go To Page', linkOrArrow: 'Link', itemClicked: `${to}` } as const;
}
