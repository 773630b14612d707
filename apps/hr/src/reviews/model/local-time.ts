import { type Day, dayOf } from '@vandrel/core/day';
import { isValid, lightFormat, parse, parseISO } from 'date-fns';
import type { LocalTime } from '../../data/review-records';

/** Of whichever form it travels in. */
export function dayIn(time: LocalTime | null | undefined): Day | undefined {
  if (!time) return undefined;
  if (/^\d{4}-/.test(time)) return time.slice(0, 10);
  const date = parse(time.split(',')[0]!, 'M/d/yyyy', 0);
  return isValid(date) ? dayOf(date) : undefined;
}

/** "1/15/2026". */
export const plainTime = (day: Day): LocalTime => lightFormat(parseISO(day), 'M/d/yyyy');
/** Its beginning, "1/15/2026, 12:00:00 AM". */
export const pickedTime = (day: Day): LocalTime => `${plainTime(day)}, 12:00:00 AM`;
/** Its end, "2026-01-15T23:59:59". */
export const lastTime = (day: Day): LocalTime => `${day}T23:59:59`;
