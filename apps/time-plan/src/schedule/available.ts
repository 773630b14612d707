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

/**
 * Returns the times of availability on these days. Only the time of day counts in `entries`. An
 * entry that ends before it begins, or within the hour after midnight, ends on the next day.
 */
export function spansOn(entries: readonly AvailabilityEntry[], days: readonly Day[]): TimeSpan[] {
  return days.flatMap((day) =>
    entries
      .filter(({ DayIndex }) => DayIndex === weekdayOf(day))
      .map(({ StartDateTime, EndDateTime }) => {
        const start = timeOfDay(StartDateTime);
        const end = timeOfDay(EndDateTime);
        return {
          start: `${day}T${start}:00`,
          end: `${end <= start || end < '01:00' ? addDays(day, 1) : day}T${end}:00`,
        };
      }),
  );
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
  return freeRanges(
    placeItems(spansOn(entries, days), (span) => span, window),
    window,
  );
}

/** Returns true if the employee is available during the whole shift, even past midnight. */
export function isAvailable(
  entries: readonly AvailabilityEntry[],
  { start, end }: TimeSpan,
): boolean {
  const spans = spansOn(entries, daysFrom(addDays(dayIn(start), -1), dayIn(end))).toSorted(
    (a, b) => (a.start < b.start ? -1 : 1),
  );
  let reached = start.slice(0, 19);
  for (const span of spans) if (span.start <= reached && span.end > reached) reached = span.end;
  return reached >= end.slice(0, 19);
}
