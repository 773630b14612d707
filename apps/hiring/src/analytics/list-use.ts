import type { List, Sort } from '@vandrel/framework/list';
import { debounce } from 'es-toolkit';
import { reaction } from 'mobx';

interface ListUse {
  sort(before: Sort): void;
  search(): void;
  clearSearch(): void;
  /** Called when the user opens another page of the list. */
  turn?(from: number): void;
  resize?(): void;
}

/** In milliseconds. After this pause, the search text counts as complete. */
const pause = 1000;

/** Reports what users do with a list, but not its initial or restored state. */
export function trackListUse(list: List<any, any>, told: ListUse): (() => void)[] {
  let sought = list.search;
  const tellSearch = debounce(() => {
    if (list.search === sought) return;
    sought = list.search;
    if (sought) told.search();
    else told.clearSearch();
  }, pause);
  return [
    reaction(
      () => (list.isNew ? undefined : list.sort),
      (now, before) => now && before && told.sort(before),
    ),
    reaction(
      () =>
        [list.page, list.size, list.search, list.sort, list.filters.applied, list.source] as const,
      ([page, size, ...query], [pageBefore, sizeBefore, ...queryBefore]) => {
        // A new search, filter or sort order also changes the page, which isn't an action of the
        // user.
        if (query.some((part, index) => part !== queryBefore[index])) return;
        if (size !== sizeBefore) told.resize?.();
        else if (page !== pageBefore) told.turn?.(pageBefore);
      },
    ),
    reaction(() => list.search, tellSearch),
    tellSearch.flush,
  ];
}
