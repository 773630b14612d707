import { dates } from '@vandrel/framework/kit/dates';
import { dayIn, displayTime } from '@vandrel/time/clock';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import { memoize } from 'es-toolkit';

/**
 * Returns a function that formats a time of the company's clock, as in "Thu, Mar 5, 4:01 AM".
 * Results are cached, as many punches have the same minute.
 */
export function punchTimeFormatter(
  preference: TimePreference,
): (at: WallClock | undefined) => string {
  const dayOf = memoize((day: string) => dates.day(day, 'shortWeekday'));
  const timeOf = memoize((minute: string) => displayTime(minute, preference));
  return (at) => (at ? `${dayOf(dayIn(at))}, ${timeOf(`1970-01-01${at.slice(10, 16)}`)}` : '');
}
