import type { Day } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { withFullYear } from '@vandrel/sandbox/cells';

/** Returns the day of a date from a request. */
export const dayIn = (sent: CalendarDate | null | undefined): Day | undefined =>
  sent ? new CalendarDate(sent.year, sent.month, sent.date).day : undefined;

/** Parses "2026-03-31", "3/31/2026" or "3/31/26". */
export function dateIn(text: string): CalendarDate | undefined {
  const [, year, month, date] = /^(\d{4})-(\d\d?)-(\d\d?)$/.exec(text) ?? [];
  const [, m, d, y] = /^(\d\d?)\/(\d\d?)\/(\d{4})$/.exec(withFullYear(text)) ?? [];
  if (!year && !y) return undefined;
  const read = new CalendarDate(Number(year ?? y), Number(month ?? m), Number(date ?? d));
  return CalendarDate.from(read.getDate()).day === read.day ? read : undefined;
}
