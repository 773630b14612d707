import type { Day } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { withFullYear } from '@vandrel/sandbox/cells';

/** Converts a date from a request, which is a plain object. */
export const sentDate = (sent: CalendarDate | null | undefined): CalendarDate | undefined =>
  sent ? new CalendarDate(sent.year, sent.month, sent.date) : undefined;
export const dayIn = (sent: CalendarDate | null | undefined): Day | undefined =>
  sentDate(sent)?.day;

/** Parses "2026-03-31", "3/31/2026" or "3/31/26". */
export function dateIn(text: string): CalendarDate | undefined {
  const [, year, month, date] = /^(\d{4})-(\d\d?)-(\d\d?)$/.exec(text) ?? [];
  const [, m, d, y] = /^(\d\d?)\/(\d\d?)\/(\d{4})$/.exec(withFullYear(text)) ?? [];
  if (!year && !y) return undefined;
  const parsed = new CalendarDate(Number(year ?? y), Number(month ?? m), Number(date ?? d));
  // February 30 would become a day in March.
  const exists = CalendarDate.from(parsed.getDate()).day === parsed.day;
  return exists ? parsed : undefined;
}
