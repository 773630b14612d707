import { characterTypeOf } from '@vandrel/framework/analytics';
import type { List } from '@vandrel/framework/list';
import { capitalize, debounce } from 'es-toolkit';
import { reaction } from 'mobx';
import { useLayoutEffect } from 'react';

/** What the user sees in a list at the time of an action. Used for analytics. */
export interface ListUse {
  /** The number of rows that match, the number on this page, and the number of all rows. */
  resultsCount: number;
  displayCount: number;
  totalCount: number;
  /** True if the user had searched before. */
  hasPreviousSearchVal: boolean;
  searchType: string | null;
  sortColumn: string | undefined;
  isSortingReversed: boolean;
}
export interface ListAnalytics {
  search(use: ListUse): void;
  /** Called when the user clears the search. */
  clear?(use: ListUse): void;
  filter(use: ListUse): void;
  /** `use` contains the previous sort order. */
  sort?(use: ListUse, sortColumnNew: string | undefined, isSortingReversedNew: boolean): void;
  turn(
    use: ListUse,
    pages: { actualPage: number; totalPages: number; prevNextPage: 'next' | 'previous' },
  ): void;
}

const sortingOf = ({
  sort,
}: Pick<List<any, any>, 'sort'>): Pick<ListUse, 'sortColumn' | 'isSortingReversed'> => ({
  sortColumn: sort && capitalize(sort.by),
  isSortingReversed: sort?.direction === 'desc',
});

export const listUseOf = (list: List<any, any>, previousSearch = ''): ListUse => ({
  resultsCount: list.total,
  displayCount: list.rows.length,
  totalCount: list.unfilteredTotal,
  hasPreviousSearchVal: previousSearch !== '',
  searchType: characterTypeOf(list.search),
  ...sortingOf(list),
});

/** After a pause of this length, in milliseconds, the typed text counts as a search. */
export const searchPauseMs = 800;

/** Reports to analytics what users do with a list. The initial state of the list isn't reported. */
export function useListTracking(list: List<any, any>, reports: ListAnalytics): void {
  useLayoutEffect(() => {
    let previousSearch = list.search;
    const reportSearch = debounce(() => {
      const use = listUseOf(list, previousSearch);
      if (list.search) reports.search(use);
      else reports.clear?.(use);
      previousSearch = list.search;
    }, searchPauseMs);

    const onChange = <T>(read: () => T, report: (value: T, before: T) => void) =>
      reaction(
        () => (list.isNew ? undefined : { value: read() }),
        (now, before) => {
          if (now && before && now.value !== before.value) report(now.value, before.value);
        },
      );
    const stops = [
      onChange(() => list.search, reportSearch),
      onChange(
        () => list.filters.applied,
        () => reports.filter(listUseOf(list, previousSearch)),
      ),
      onChange(
        () => list.sort,
        (_sort, previousSort) => {
          const { sortColumn, isSortingReversed } = sortingOf(list);
          const use = { ...listUseOf(list, previousSearch), ...sortingOf({ sort: previousSort }) };
          reports.sort?.(use, sortColumn, isSortingReversed);
        },
      ),
      onChange(
        () => list.page,
        (actualPage, previousPage) =>
          reports.turn(listUseOf(list, previousSearch), {
            actualPage,
            totalPages: list.pages,
            prevNextPage: actualPage > previousPage ? 'next' : 'previous',
          }),
      ),
    ];
    return () => {
      reportSearch.flush();
      for (const stop of stops) stop();
    };
  }, [list, reports]);
}
