import { type Day, dayOf } from '@vandrel/core/day';
import { endOfQuarter } from 'date-fns';
import { dateTypes } from './codes';
import type { UpcomingDate } from './records';

/**
 * Returns the day on which the date is observed. A holiday can be observed on another day than its
 * own.
 */
export const shownDay = ({ observedDate, actualDate }: UpcomingDate): Day =>
  observedDate ?? actualDate;

export { quarterOf } from '@vandrel/core/day';

/** Returns the last day of a quarter. Its checklist can be completed until then. */
export const lastDayOf = (year: number, quarter: number): Day =>
  dayOf(endOfQuarter(new Date(year, quarter * 3 - 1)));

/**
 * Returns the last day for reporting a quarter's data on other pay. Deadlines of other quarters
 * don't count.
 */
export function otlDeadlineOf(
  quarter: number,
  dates: readonly UpcomingDate[] = [],
): Day | undefined {
  // Names without a quarter count for any quarter.
  const isOfQuarter = (name: string) => name.startsWith(`Q${quarter}_`) || !/^Q\d_/.test(name);
  const deadlines = dates.filter(({ dateType }) => dateType === dateTypes.otl);
  return deadlines.find(({ name }) => isOfQuarter(name ?? ''))?.actualDate;
}
