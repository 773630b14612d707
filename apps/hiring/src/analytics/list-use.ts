import type { List, Sort } from '@vandrel/framework/list';
import { debounce } from 'es-toolkit';
import { reaction } from 'mobx';

interface ListUse {
  sort(before: Sort): void;
  search(): void;
  clearSearch(): void;
  /** Called when the user opens another page of the list. */
  changePage?(pageBefore: number): void;
  /** Called when the user changes the number of rows on a page. */
  changePageSize?(): void;
}

/** In milliseconds. After this pause, the search text counts as complete. */
const searchPause = 1000;

/** Reports what users do with a list, but not its initial or restored state. */
export function trackListUse(list: List<any, any>, report: ListUse): (() => void)[] {
  let reportedSearch = list.search;
  const reportSearch = debounce(() => {
    if (list.search === reportedSearch) return;
    reportedSearch = list.search;
    if (reportedSearch) report.search();
    else report.clearSearch();
  }, searchPause);
  return [
    reaction(
      () => (list.isNew ? undefined : list.sort),
      (sort, sortBefore) => {
        if (sort && sortBefore) report.sort(sortBefore);
      },
    ),
    reaction(
      () =>
        [list.page, list.size, list.search, list.sort, list.filters.applied, list.source] as const,
      ([page, size, ...query], [pageBefore, sizeBefore, ...queryBefore]) => {
        // A new search, filter or sort order also changes the page, which isn't an action of the
        // user.
        if (query.some((part, index) => part !== queryBefore[index])) return;
        if (size !== sizeBefore) report.changePageSize?.();
        else if (page !== pageBefore) report.changePage?.(pageBefore);
      },
    ),
    reaction(() => list.search, reportSearch),
    reportSearch.flush,
  ];
}
