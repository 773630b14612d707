import { displayDuration, displayTime, isTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { shownTimeFieldsOf } from '@vandrel/time/timesheets';
import type { SheetEntry } from './sheet-entry';

/**
 * Returns text such as "9:00 AM – 1:00 PM" or "Vacation". If only lengths are entered, returns the
 * length.
 */
export function entrySummary(entry: SheetEntry, preference: TimePreference): string {
  const { fields, day, seconds } = entry;
  const time = (at: string) => (isTime(at) ? displayTime(`${day.day}T${at}:00`, preference) : '…');
  if (!entry.isWork) return entry.typeName;
  if (shownTimeFieldsOf(day.format).end) return `${time(fields.start)} – ${time(fields.end)}`;
  const length = seconds === undefined ? '…' : `${displayDuration(seconds, preference)} h`;
  return shownTimeFieldsOf(day.format).start ? `${time(fields.start)}, ${length}` : length;
}
