import type { List } from '@vandrel/framework/list';
import { debounce, difference, isEqual } from 'es-toolkit';
import { reaction } from 'mobx';
import type { ListShown, SelectedOption } from './job-board-analytics';

type ListCallback<Row> = (shown: ListShown<Row>) => void;
interface ListAnalytics<Row> {
  sort: ListCallback<Row>;
  /** Called for each filter option that the user selects or deselects. */
  select(shown: ListShown<Row>, option: SelectedOption): void;
  apply: ListCallback<Row>;
  search: ListCallback<Row>;
  clear: ListCallback<Row>;
  /** Called before and after sorting, to measure the time. */
  sortStart?(): void;
  sortStop?(): void;
}

/** In milliseconds. After this pause, the search text counts as complete. */
const searchPause = 1000;

/** Returns what the user sees in a list that can be filtered by status. */
export function shownOf<Row>(
  list: List<Row, any>,
  breadCrumb: string,
  total: number,
): ListShown<Row> {
  const { rows, sort, search, filters } = list;
  const column = sort && list.columns[sort.by]?.text.replace(/^jobs\./, '');
  return {
    breadCrumb,
    total,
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
  let reportedSearch = list.search.trim();
  const reportSearch = debounce(() => {
    const search = list.search.trim();
    if (search === reportedSearch) return;
    reportedSearch = search;
    if (search) reports.search(shown());
    else reports.clear(shown());
  }, searchPause);
  return [
    reaction(
      () => list.sort,
      (sort) => {
        if (!sort) return;
        reports.sortStart?.();
        const sorted = shown();
        reports.sortStop?.();
        reports.sort(sorted);
      },
    ),
    reaction(
      () => list.filters.edited.status as readonly string[],
      (values, valuesBefore) => {
        const count = values.length;
        for (const value of difference(values, valuesBefore))
          reports.select(shown(), { value, isSelected: true, count });
        for (const value of difference(valuesBefore, values))
          reports.select(shown(), { value, isSelected: false, count });
      },
    ),
    reaction(
      () => list.filters.applied.status,
      () => reports.apply(shown()),
      { equals: isEqual },
    ),
    reaction(() => list.search, reportSearch),
    // Reports a pending search at once when the user leaves the list.
    () => {
      reportSearch.flush();
      reportSearch.cancel();
    },
  ];
}
