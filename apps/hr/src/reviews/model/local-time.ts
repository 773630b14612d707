import { type Day, dayOf } from '@vandrel/core/day';
import { lightFormat, parseISO } from 'date-fns';
import type { LocalTime } from '../../data/review-records';

/**
 * Returns the day of a time in any of its formats. "0001-01-01" and "1/1/0001" stand for no day.
 */
export function dayIn(time: LocalTime | null | undefined): Day | undefined {
  if (!time || /(^|\/)0001\b/.test(time)) return undefined;
  if (/^\d{4}-/.test(time))
    return /(Z|[+-]\d\d:?\d\d)$/.test(time) ? dayOf(time) : time.slice(0, 10);
  const [, month = '', date = '', year] = /^(\d{1,2})\/(\d{1,2})\/(\d{4})\b/.exec(time) ?? [];
  return year && `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')}`;
}

/** Returns the first and the last day of a period. */
export const daysOfPeriod = (period: { startDate?: LocalTime; endDate?: LocalTime }) => ({
  from: dayIn(period.startDate),
  to: dayIn(period.endDate),
});

/** Returns a time like "1/15/2026". */
export const dateOnlyTimeOf = (day: Day): LocalTime => lightFormat(parseISO(day), 'M/d/yyyy');
/** Returns the start of the day, like "1/15/2026, 12:00:00 AM". */
export const startOfDayTimeOf = (day: Day): LocalTime => `${dateOnlyTimeOf(day)}, 12:00:00 AM`;
/** Returns the end of the day, like "2026-01-15T23:59:59". */
export const endOfDayTimeOf = (day: Day): LocalTime => `${day}T23:59:59`;
