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

export const listUseOf = (list: List<any, any>, before = ''): ListUse => ({
  resultsCount: list.total,
  displayCount: list.rows.length,
  totalCount: list.unfilteredTotal,
  hasPreviousSearchVal: before !== '',
  searchType: characterTypeOf(list.search),
  ...sortingOf(list),
});

/** After a pause of this length, in milliseconds, the typed text counts as a search. */
export const searchPauseMs = 800;

/** Reports to analytics what users do with a list. The initial state of the list isn't reported. */
export function useListTracking(list: List<any, any>, reports: ListAnalytics): void {
  useLayoutEffect(() => {
    let searched = list.search;
    const tellSearch = debounce(() => {
      const use = listUseOf(list, searched);
      if (list.search) reports.search(use);
      else reports.clear?.(use);
      searched = list.search;
    }, searchPauseMs);
    const after = <T>(look: () => T, report: (now: T, before: T) => void) =>
      reaction(
        () => (list.isNew ? undefined : { is: look() }),
        (now, before) => now && before && now.is !== before.is && report(now.is, before.is),
      );
    const ends = [
      after(() => list.search, tellSearch),
      after(
        () => list.filters.applied,
        () => reports.filter(listUseOf(list, searched)),
      ),
      after(
        () => list.sort,
        (_, former) => {
          const { sortColumn, isSortingReversed } = sortingOf(list);
          reports.sort?.(
            { ...listUseOf(list, searched), ...sortingOf({ sort: former }) },
            sortColumn,
            isSortingReversed,
          );
        },
      ),
      after(
        () => list.page,
        (actualPage, before) =>
          reports.turn(listUseOf(list, searched), {
            actualPage,
            totalPages: list.pages,
            prevNextPage: actualPage > before ? 'next' : 'previous',
          }),
      ),
    ];
    return () => {
      tellSearch.flush();
      for (const end of ends) end();
    };
  }, [list, reports]);
}
