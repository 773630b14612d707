import { type Day, dayOf } from '@vandrel/core/day';
import { endOfQuarter } from 'date-fns';
import { dateTypes } from './codes';
import type { UpcomingDate } from './records';

/** A holiday may be kept on another day than its own. */
export const shownDay = ({ observedDate, actualDate }: UpcomingDate): Day => observedDate ?? actualDate;

export { quarterOf } from '@vandrel/core/day';

/** Until then its checklist can be seen to. */
export const lastDayOf = (year: number, quarter: number): Day => dayOf(endOfQuarter(new Date(year, quarter * 3 - 1)));

/** By when a quarter’s data on other pay is due. Of the next quarter's deadline this one knows nothing. */
export function otlDeadlineOf(quarter: number, dates: readonly UpcomingDate[] = []): Day | undefined {
  const isOf = (name: string) => name.startsWith(`Q${quarter}_`) || !/^Q\d_/.test(name);
  return dates.find(({ dateType, name }) => dateType === dateTypes.otl && isOf(name ?? ''))?.actualDate;
}
