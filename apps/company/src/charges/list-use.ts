import { characterTypeOf } from '@vandrel/framework/analytics';
import type { List } from '@vandrel/framework/list';
import { capitalize, debounce } from 'es-toolkit';
import { reaction } from 'mobx';
import { useLayoutEffect } from 'react';

/** What somebody has before them when they do something with a list. */
export interface ListUse {
  /** How many are found, how many of them are on this page, and how many there are. */
  resultsCount: number;
  displayCount: number;
  totalCount: number;
  /** There was a search already. */
  hasPreviousSearchVal: boolean;
  searchType: string | null;
  sortColumn: string | undefined;
  isSortingReversed: boolean;
}
export interface ListAnalytics {
  search(use: ListUse): void;
  /** What was looked for is deleted. */
  clear?(use: ListUse): void;
  filter(use: ListUse): void;
  /** The use tells how it was sorted before. */
  sort?(use: ListUse, sortColumnNew: string | undefined, isSortingReversedNew: boolean): void;
  turn(use: ListUse, pages: { actualPage: number; totalPages: number; prevNextPage: 'next' | 'previous' }): void;
}

const sortingOf = ({ sort }: Pick<List<any, any>, 'sort'>): Pick<ListUse, 'sortColumn' | 'isSortingReversed'> => ({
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

/** Whoever stops typing for so long has searched for it. */
export const searchPauseMs = 800;

/** Tells what people do with a list, and not what it begins with. */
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
          reports.sort?.({ ...listUseOf(list, searched), ...sortingOf({ sort: former }) }, sortColumn, isSortingReversed);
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
