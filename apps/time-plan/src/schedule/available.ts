import { addDays, type Day, daysFrom, weekdayOf } from '@vandrel/core/day';
import {
  freeRanges,
  type MinuteRange,
  placeItems,
  type TimeSpan,
  type TimeWindow,
} from '@vandrel/schedule-grid/geometry';
import type { AvailabilityEntry } from '@vandrel/time/availability';
import { dayIn, timeOfDay } from '@vandrel/time/clock';
import { sortBy } from 'es-toolkit';

/**
 * Returns the times of availability on these days. Only the time of day counts in `entries`. An
 * entry that ends before it begins, or within the hour after midnight, ends on the next day.
 */
export function spansOn(entries: readonly AvailabilityEntry[], days: readonly Day[]): TimeSpan[] {
  return days.flatMap((day) => {
    const entriesOfDay = entries.filter(({ DayIndex }) => DayIndex === weekdayOf(day));
    return entriesOfDay.map(({ StartDateTime, EndDateTime }) => {
      const start = timeOfDay(StartDateTime);
      const end = timeOfDay(EndDateTime);
      const endDay = end <= start || end < '01:00' ? addDays(day, 1) : day;
      return { start: `${day}T${start}:00`, end: `${endDay}T${end}:00` };
    });
  });
}

/**
 * Returns when an employee prefers not to work, within the visible hours. For a week, returns only
 * whole days.
 */
export function unavailableStretches(
  entries: readonly AvailabilityEntry[],
  window: TimeWindow,
): MinuteRange[] {
  const days = daysFrom(addDays(window.day, -1), addDays(window.day, Math.ceil(window.hours / 24)));
  const availableRanges = placeItems(spansOn(entries, days), (span) => span, window);
  return freeRanges(availableRanges, window);
}

/** Returns true if the employee is available during the whole shift, even past midnight. */
export function isAvailable(
  entries: readonly AvailabilityEntry[],
  { start, end }: TimeSpan,
): boolean {
  const days = daysFrom(addDays(dayIn(start), -1), dayIn(end));
  const spans = sortBy(spansOn(entries, days), ['start']);
  let availableUntil = start.slice(0, 19);
  for (const span of spans) {
    const continues = span.start <= availableUntil && span.end > availableUntil;
    if (continues) availableUntil = span.end;
  }
  return availableUntil >= end.slice(0, 19);
}
