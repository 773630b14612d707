import { displayDuration, displayTime, isTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { hasTimes } from '@vandrel/time/timesheets';
import type { Entry } from './entry';

/** "9:00 AM – 1:00 PM", "Vacation", or how long it was where nobody types times. */
export function entrySummary(entry: Entry, preference: TimePreference): string {
  const { fields, day, seconds } = entry;
  const time = (at: string) => (isTime(at) ? displayTime(`${day.day}T${at}:00`, preference) : '…');
  if (!entry.isWork) return entry.typeName;
  if (hasTimes(day.format).end) return `${time(fields.start)} – ${time(fields.end)}`;
  const length = seconds === undefined ? '…' : `${displayDuration(seconds, preference)} h`;
  return hasTimes(day.format).start ? `${time(fields.start)}, ${length}` : length;
}
