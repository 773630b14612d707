import type { List, Sort } from '@vandrel/framework/list';
import { debounce } from 'es-toolkit';
import { reaction } from 'mobx';

interface ListUse {
  sort(before: Sort): void;
  search(): void;
  clearSearch(): void;
  /** Somebody has turned to another page by its own controls. */
  turn?(from: number): void;
  resize?(): void;
}

/** How long somebody pauses when they have typed what they look for. */
const pause = 1000;

/** Tells what people do with a list, and not what it begins with or has kept. */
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
      () => [list.page, list.size, list.search, list.sort, list.filters.applied, list.source] as const,
      ([page, size, ...query], [pageBefore, sizeBefore, ...queryBefore]) => {
        // Whoever narrows or sorts it is led to the first page.
        if (query.some((part, at) => part !== queryBefore[at])) return;
        if (size !== sizeBefore) told.resize?.();
        else if (page !== pageBefore) told.turn?.(pageBefore);
      },
    ),
    reaction(() => list.search, tellSearch),
    tellSearch.flush,
  ];
}
