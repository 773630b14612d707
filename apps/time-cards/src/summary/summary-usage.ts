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
  isFiltered: query.search !== '' || !filters.isInitial,
  pagination: { currentPage: query.page - 1, pageSize: size, total },
});

export function periodChangeKind(period: ShownPeriod, previousPeriod: ShownPeriod) {
  if (period.selection !== previousPeriod.selection) return 'selection';
  if (period.selection === 'CustomDates') return undefined;
  return period.from === addDays(previousPeriod.to, 1) ||
    period.to === addDays(previousPeriod.from, -1)
    ? 'step'
    : 'current';
}

/** By the difference between the page numbers. */
const steps: Readonly<Record<number, StepDirection>> = { 1: 'Next', [-1]: 'Previous' };

function reportChange(
  query: Query<SummaryListFilters>,
  previousQuery: Query<SummaryListFilters>,
  list: SummaryList,
) {
  const period = query.filters.period;
  const previousPeriod = previousQuery.filters.period;
  const shownSummary = shownSummaryOf(list);
  if (period && previousPeriod && !isEqual(period, previousPeriod))
    return reports.changeDates(periodChangeKind(period, previousPeriod), shownSummary);
  const haveFiltersChanged = !isEqual(
    omit(query.filters, ['period']),
    omit(previousQuery.filters, ['period']),
  );
  if (query.search !== previousQuery.search) {
    if (query.search) return reports.search(query.search, shownSummary);
    // Emptying the search field only starts a new search. The button that clears it also removes
    // the filters.
    return haveFiltersChanged && reports.clearSearch(shownSummary);
  }
  if (haveFiltersChanged) return reports.applyFilters(list.filters.active);
  if (!isEqual(query.sort, previousQuery.sort)) return reports.sort(shownSummary);
  if (query.size !== previousQuery.size) return reports.resize(shownSummary);
  if (query.page !== previousQuery.page)
    reports.turn(steps[query.page - previousQuery.page], shownSummary);
}

/**
 * Sends analytics events for the user's actions in the list, once the response has arrived or
 * failed.
 */
export function trackSummaryUse(list: SummaryList, isApproving: () => boolean) {
  let lastQuery: Query<SummaryListFilters> | undefined;
  return [
    reaction(
      // The list waits for a pause in typing before it loads. Until then, the query isn't the
      // requested one.
      () => {
        const isWaiting = list.state === 'loaded' && list.isTurning;
        return list.isNew || list.state === 'loading' || isWaiting ? undefined : list.query;
      },
      (query) => {
        if (query && lastQuery) reportChange(query, lastQuery, list);
        if (query) lastQuery = { ...query, filters: { ...query.filters } };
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
