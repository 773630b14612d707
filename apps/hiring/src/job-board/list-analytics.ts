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
  /** Around the work of sorting. */
  sortStart?(): void;
  sortStop?(): void;
}

/** How long somebody pauses when they have typed what they look for, in milliseconds. */
const pause = 1000;

/** What somebody sees of a list whose filter is a status. */
export function shownOf<Row>(list: List<Row, any>, breadCrumb: string, all: number): ListShown<Row> {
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

/** Reports how somebody narrows and orders a list. */
export function trackListChoices<Row>(list: List<any, any>, shown: () => ListShown<Row>, reports: ListAnalytics<Row>) {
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
        for (const value of difference(now, before)) reports.select(shown(), value, true, now.length);
        for (const value of difference(before, now)) reports.select(shown(), value, false, now.length);
      },
    ),
    reaction(
      () => list.filters.applied.status,
      () => reports.apply(shown()),
      { equals: isEqual },
    ),
    reaction(() => list.search, tellSearch),
    // Whoever opens what they have found doesn’t wait for it.
    () => {
      tellSearch.flush();
      tellSearch.cancel();
    },
  ];
}
