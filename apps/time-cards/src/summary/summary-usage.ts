import { addDays } from '@vandrel/core/day';
import type { Query } from '@vandrel/framework/list';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { isEqual, omit } from 'es-toolkit';
import { reaction } from 'mobx';
import {
  summaryAnalytics as reports,
  type ShownSummary,
  type StepDirection,
} from './summary-analytics';
import type { SummaryList, SummaryListFilters } from './summary-list';

export const shownSummaryOf = ({
  query,
  total,
  rows,
  filters,
  size,
}: SummaryList): ShownSummary => ({
  selection: query.filters.period?.selection,
  total,
  rows: rows.length,
  isAscending: query.sort?.direction !== 'desc',
  isFiltered: query.search !== '' || !filters.isFirst,
  pagination: { currentPage: query.page - 1, pageSize: size, total },
});

export function periodChangeKind(now: ShownPeriod, before: ShownPeriod) {
  if (now.selection !== before.selection) return 'selection';
  if (now.selection === 'CustomDates') return undefined;
  return now.from === addDays(before.to, 1) || now.to === addDays(before.from, -1)
    ? 'step'
    : 'current';
}

/** By the difference between the page numbers. */
const steps: Readonly<Record<number, StepDirection>> = { 1: 'Next', [-1]: 'Previous' };

function reportChange(
  now: Query<SummaryListFilters>,
  before: Query<SummaryListFilters>,
  list: SummaryList,
) {
  const period = now.filters.period;
  const periodBefore = before.filters.period;
  const view = shownSummaryOf(list);
  if (period && periodBefore && !isEqual(period, periodBefore))
    return reports.changeDates(periodChangeKind(period, periodBefore), view);
  const haveFiltersChanged = !isEqual(
    omit(now.filters, ['period']),
    omit(before.filters, ['period']),
  );
  if (now.search !== before.search) {
    if (now.search) return reports.search(now.search, view);
    // Emptying the search field only starts a new search. The button that clears it also removes
    // the filters.
    return haveFiltersChanged && reports.clearSearch(view);
  }
  if (haveFiltersChanged) return reports.applyFilters(list.filters.active);
  if (!isEqual(now.sort, before.sort)) return reports.sort(view);
  if (now.size !== before.size) return reports.resize(view);
  if (now.page !== before.page) reports.turn(steps[now.page - before.page], view);
}

/**
 * Sends analytics events for the user's actions in the list, once the response has arrived or
 * failed.
 */
export function trackSummaryUse(list: SummaryList, isApproving: () => boolean) {
  let last: Query<SummaryListFilters> | undefined;
  return [
    reaction(
      // The list waits for a pause in typing before it loads. Until then, the query isn't the
      // requested one.
      () => {
        const isWaiting = list.state === 'loaded' && list.isTurning;
        return list.isNew || list.state === 'loading' || isWaiting ? undefined : list.query;
      },
      (now) => {
        if (now && last) reportChange(now, last, list);
        if (now) last = { ...now, filters: { ...now.filters } };
      },
      { equals: isEqual },
    ),
    reaction(
      () => list.selected.length,
      (count, before) => {
        // An approval clears the selection by itself, so that isn't a user action.
        if (isApproving()) return;
        const isWholePage = Math.abs(count - before) > 1;
        reports.tick({ count, isTicked: count > before, isWholePage }, shownSummaryOf(list));
      },
    ),
  ];
}
