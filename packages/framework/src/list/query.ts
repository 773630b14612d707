import type { FilterTable, FilterValues } from '../filters/filters';
import type { SortDirection } from './columns';

export interface Sort {
  by: string;
  direction: SortDirection;
}

/** The part of a list that the user wants to see. Page numbers start at 1. */
export interface Query<F extends FilterTable = FilterTable> {
  readonly page: number;
  readonly size: number;
  readonly sort: Sort | undefined;
  readonly search: string;
  readonly filters: FilterValues<F>;
}

/** Returns the same query, but adds the name of each part that is read to `read`, such as "search" or "filters.status". */
export const recordReads = <F extends FilterTable>(query: Query<F>, read: Set<string>): Query<F> =>
  noting({ ...query, filters: noting(query.filters, (name) => read.add(`filters.${name}`)) }, (name) => read.add(name));

const noting = <T extends object>(values: T, note: (name: string) => void): T =>
  new Proxy(values, {
    get(target, name) {
      note(String(name));
      return Reflect.get(target, name);
    },
  });

/** Returns the parts of a query by the names that `recordReads` uses. */
export const queryPartsOf = <F extends FilterTable>({ filters, ...query }: Query<F>): Record<string, unknown> => ({
  ...query,
  ...Object.fromEntries(Object.entries(filters).map(([name, value]) => [`filters.${name}`, value])),
});
