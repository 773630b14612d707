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
  if (!entry.isWork) return entry.typeName;
  const shownFields = shownTimeFieldsOf(day.format);
  const timeText = (time: string) =>
    isTime(time) ? displayTime(`${day.day}T${time}:00`, preference) : '…';
  if (shownFields.end) return `${timeText(fields.start)} – ${timeText(fields.end)}`;
  const length = seconds === undefined ? '…' : `${displayDuration(seconds, preference)} h`;
  return shownFields.start ? `${timeText(fields.start)}, ${length}` : length;
}
