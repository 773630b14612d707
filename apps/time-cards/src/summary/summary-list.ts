import { screenFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { type Column, type Columns, type List, list, type Query } from '@vandrel/framework/list';
import { customFilters, timeFilters } from '@vandrel/time/filters';
import type { SummaryEmployee } from '@vandrel/time/operations';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { nameWithNumber } from '@vandrel/time/records';
import { memoize, omit } from 'es-toolkit';
import { type CustomColumns, columnsOf, standardColumns } from './columns';
import { NameCell, NameCellWithOpenExceptions } from './employee-cells';
import { summaryAnalytics } from './summary-analytics';
import { type SummaryFilterValues, summaryFilters, summaryPeopleOf } from './summary-filters';
import { rangeOf, type SummaryQuery } from './summary-query';

const filtersIn = (period: () => ShownPeriod, isClassic: boolean) => ({
  ...summaryFilters(period, isClassic),
  custom: {
    ...timeFilters.CUSTOMFILTER,
    load: async (company: ClientSelectionItem) => {
      const filters = await customFilters(company);
      summaryAnalytics.showCustomFilters(filters.length);
      return filters;
    },
  },
  period: screenFilter<ShownPeriod | undefined>(undefined),
});
export type SummaryListFilters = ReturnType<typeof filtersIn>;
export type SummaryList = List<SummaryEmployee, SummaryListFilters>;

const pageSizes = [10, 25, 50];

/** Returns the query for the service, without the approval filters. */
export const summaryQueryOf = ({
  search,
  filters: { period, ...people },
}: Pick<Query<SummaryListFilters>, 'search' | 'filters'>): SummaryQuery => ({
  ...rangeOf(period!),
  ...summaryPeopleOf(people as SummaryFilterValues),
  UserSearchString: search,
});

interface SummaryListOptions {
  load(query: Query<SummaryListFilters>): Promise<{
    rows: SummaryEmployee[];
    total: number;
    columns: CustomColumns;
    hasAdjustments?: boolean;
  }>;
  start(company: ClientSelectionItem): Promise<{ period: ShownPeriod }>;
  columnOptions: Parameters<typeof standardColumns>[0];
  isClassic: boolean;
  /** The column with actions, at the end of each row. */
  tools: Column<SummaryEmployee>;
  isApproving(): boolean;
}

/** The list of all time cards in a period. The service searches, filters, sorts and pages. */
export function summaryList({
  load,
  start,
  columnOptions,
  isClassic,
  tools,
  isApproving,
}: SummaryListOptions): SummaryList {
  const withTools = (columns: Columns<SummaryEmployee>) => ({ ...columns, tools });
  const columnsWithoutTools = standardColumns(columnOptions);
  const standard = withTools(columnsWithoutTools);
  const withoutAdjustments = withTools(omit(columnsWithoutTools, ['adjustments']));
  // Returns the same object for the same layout. New columns would draw the whole table again after
  // each response.
  const custom = memoize(
    (columns: NonNullable<CustomColumns>) => withTools(columnsOf(columns, columnOptions)),
    { getCacheKey: JSON.stringify },
  );
  const summary: SummaryList = list<SummaryEmployee>()({
    key: ({ UserID }) => `${UserID}`,
    load: (_: ClientSelectionItem, query: Query<SummaryListFilters>) => load(query),
    columns: {
      employee: {
        text: 'vandrel.app.time.cards.column.employee',
        value: nameWithNumber,
        draw: isClassic ? NameCellWithOpenExceptions : NameCell,
        sort: 'asc',
        search: true,
      },
    },
    extraColumns: ({ columns, hasAdjustments = true }) => {
      if (columns) return custom(columns);
      return hasAdjustments ? standard : withoutAdjustments;
    },
    sortedBy: 'employee',
    filters: filtersIn(() => summary.filters.applied.period!, isClassic),
    savedFilters: start,
    // Employees can only be selected while the user approves time cards.
    get select() {
      return isApproving() ? ('many' as const) : undefined;
    },
    size: 25,
    sizes: pageSizes,
    staysWhenSorted: true,
    remember: 'time.cards',
  });
  return summary;
}
