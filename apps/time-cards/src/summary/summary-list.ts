import { lastNameFirst } from '@vandrel/core/person-name';
import { given } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { type List, list, type Query } from '@vandrel/framework/list';
import { endOf, startOf } from '@vandrel/time/clock';
import type { SummaryEmployee, SummaryPeople, SummaryQuery, SummaryRange } from '@vandrel/time/operations';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { memoize } from 'es-toolkit';
import { type CustomColumns, columnsOf, standardColumns } from './columns';
import { NameCell } from './employee-cells';
import { peopleAsked, type SummaryFilterValues, summaryFilters } from './summary-filters';
import type { Key } from './texts/en';

const filtersIn = (period: () => ShownPeriod) => ({ ...summaryFilters(period), period: given<ShownPeriod | undefined>(undefined) });
export type Filters = ReturnType<typeof filtersIn>;
export type SummaryList = List<SummaryEmployee, Filters>;

const pageSizes = [10, 25, 50];

export const rangeOf = ({ from, to }: ShownPeriod): SummaryRange => ({ FromDate: startOf(from), ToDate: endOf(to) });

/** All whom somebody looks for, on every page. */
export interface Asked extends SummaryRange, SummaryPeople {
  UserSearchString: string;
}
export const asked = ({ search, filters: { period, ...people } }: Pick<Query<Filters>, 'search' | 'filters'>): Asked => ({
  ...rangeOf(period!),
  ...peopleAsked(people as SummaryFilterValues),
  UserSearchString: search,
});

interface Told {
  ask(query: SummaryQuery, of: Query<Filters>): Promise<{ rows: SummaryEmployee[]; total: number; columns: CustomColumns }>;
  /** Where it begins. */
  start(company: ClientSelectionItem): Promise<{ period: ShownPeriod }>;
  layout(): number;
  reader: Parameters<typeof standardColumns>[0];
  isApproving(): boolean;
}

/** The time cards of everybody in a period. The service searches, narrows, sorts and turns the pages. */
export function summaryList({ ask, start, layout, reader, isApproving }: Told): SummaryList {
  const standard = standardColumns(reader);
  // The same as long as a layout is: what is drawn anew with each answer takes its time.
  const custom = memoize((columns: NonNullable<CustomColumns>) => columnsOf(columns, reader), { getCacheKey: JSON.stringify });
  const made: SummaryList = list<SummaryEmployee>()({
    key: ({ UserID }) => `${UserID}`,
    load: (_: ClientSelectionItem, query: Query<Filters>) =>
      ask(
        {
          ...asked(query),
          ItemsPerPage: query.size,
          PageNumber: query.page,
          SortAscending: query.sort?.direction !== 'desc',
          CustomLayoutID: layout(),
        },
        query,
      ),
    columns: {
      employee: {
        text: 'vandrel.app.time.cards.column.employee' satisfies Key,
        value: ({ LastName, FirstName }) => lastNameFirst(LastName, FirstName),
        draw: NameCell,
        sort: 'asc',
        search: true,
      },
    },
    layout: ({ columns }) => (columns ? custom(columns) : standard),
    sorted: 'employee',
    filters: filtersIn(() => made.filters.applied.period!),
    start,
    // People are ticked only to approve them.
    get select() {
      return isApproving() ? ('many' as const) : undefined;
    },
    size: 25,
    sizes: pageSizes,
    staysWhenSorted: true,
    remember: 'time.cards',
  });
  return made;
}
