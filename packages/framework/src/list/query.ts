import { mapKeys } from 'es-toolkit';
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

const filterPrefix = 'filters.';
export const filterPart = (name: string) => `${filterPrefix}${name}`;
export const isFilterPart = (part: string) => part.startsWith(filterPrefix);
export const filterNameOf = (part: string) => part.slice(filterPrefix.length);
/** Returns whether a part of the query limits which rows are found. */
export const isNarrowingPart = (part: string) => part === 'search' || isFilterPart(part);

/**
 * Returns the same query, but adds the name of each part that is read to `readParts`, such as
 * "search" or "filters.status".
 */
export function recordReads<F extends FilterTable>(
  query: Query<F>,
  readParts: Set<string>,
): Query<F> {
  const filters = withReadListener(query.filters, (name) => readParts.add(filterPart(name)));
  return withReadListener({ ...query, filters }, (name) => readParts.add(name));
}

const withReadListener = <T extends object>(values: T, onRead: (name: string) => void): T =>
  new Proxy(values, {
    get(target, name) {
      onRead(String(name));
      return Reflect.get(target, name);
    },
  });

/** Returns the parts of a query by the names that `recordReads` uses. */
export const queryPartsOf = <F extends FilterTable>({
  filters,
  ...query
}: Query<F>): Record<string, unknown> => ({
  ...query,
  ...mapKeys(filters as Record<string, unknown>, (_value, name) => filterPart(name)),
});
