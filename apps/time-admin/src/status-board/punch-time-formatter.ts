import { dates } from '@vandrel/framework/kit/dates';
import { dayIn, displayTime } from '@vandrel/time/clock';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import { memoize } from 'es-toolkit';

/** "Thu, Mar 5, 4:01 AM", on the company's clock. Many people have punched within the same few minutes. */
export function punchTimeFormatter(preference: TimePreference): (at: WallClock | undefined) => string {
  const dayOf = memoize((day: string) => dates.day(day, 'shortWeekday'));
  const timeOf = memoize((minute: string) => displayTime(minute, preference));
  return (at) => (at ? `${dayOf(dayIn(at))}, ${timeOf(`1970-01-01${at.slice(10, 16)}`)}` : '');
}
