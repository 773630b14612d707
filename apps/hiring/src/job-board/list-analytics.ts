import type { List } from '@vandrel/framework/list';
import { debounce, difference, isEqual } from 'es-toolkit';
import { reaction } from 'mobx';
import type { ListShown } from './job-board-analytics';

type ListCallback<Row> = (shown: ListShown<Row>) => void;
interface ListAnalytics<Row> {
  sort: ListCallback<Row>;
  select(shown: ListShown<Row>, value: string, isOn: boolean, count: number): void;
  apply: ListCallback<Row>;
  search: ListCallback<Row>;
  clear: ListCallback<Row>;
  /** Called before and after sorting, to measure the time. */
  sortStart?(): void;
  sortStop?(): void;
}

/** In milliseconds. After this pause, the search text counts as complete. */
const pause = 1000;

/** Returns what the user sees in a list that can be filtered by status. */
export function shownOf<Row>(
  list: List<Row, any>,
  breadCrumb: string,
  all: number,
): ListShown<Row> {
  const { rows, sort, search, filters } = list;
  const column = sort && list.columns[sort.by]?.text.replace(/^jobs\./, '');
  return {
    breadCrumb,
    total: all,
    rows,
    sortedOn: column ?? '',
    direction: sort?.direction ?? 'asc',
    search,
    filters: filters.applied.status,
  };
}

/** Reports how users search, filter and sort a list. */
export function trackListChoices<Row>(
  list: List<any, any>,
  shown: () => ListShown<Row>,
  reports: ListAnalytics<Row>,
) {
  let sought = list.search.trim();
  const tellSearch = debounce(() => {
    const now = list.search.trim();
    if (now === sought) return;
    sought = now;
    (now ? reports.search : reports.clear)(shown());
  }, pause);
  return [
    reaction(
      () => list.sort,
      (now) => {
        if (!now) return;
        reports.sortStart?.();
        const found = shown();
        reports.sortStop?.();
        reports.sort(found);
      },
    ),
    reaction(
      () => list.filters.edited.status as readonly string[],
      (now, before) => {
        for (const value of difference(now, before))
          reports.select(shown(), value, true, now.length);
        for (const value of difference(before, now))
          reports.select(shown(), value, false, now.length);
      },
    ),
    reaction(
      () => list.filters.applied.status,
      () => reports.apply(shown()),
      { equals: isEqual },
    ),
    reaction(() => list.search, tellSearch),
    // Reports a pending search at once when the user leaves the list.
    () => {
      tellSearch.flush();
      tellSearch.cancel();
    },
  ];
}
