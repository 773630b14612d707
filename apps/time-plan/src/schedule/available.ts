import { addDays, type Day, daysFrom, weekdayOf } from '@vandrel/core/day';
import { freeRanges, type MinuteRange, placeItems, type TimeSpan, type TimeWindow } from '@vandrel/schedule-grid/geometry';
import type { AvailabilityEntry } from '@vandrel/time/availability';
import { dayIn, timeOfDay } from '@vandrel/time/clock';

/** Of the entries only the time of day counts. What ends before it begins, or within the hour after midnight, ends on the next day. */
export function spansOn(entries: readonly AvailabilityEntry[], days: readonly Day[]): TimeSpan[] {
  return days.flatMap((day) =>
    entries
      .filter(({ DayIndex }) => DayIndex === weekdayOf(day))
      .map(({ StartDateTime, EndDateTime }) => {
        const start = timeOfDay(StartDateTime);
        const end = timeOfDay(EndDateTime);
        return { start: `${day}T${start}:00`, end: `${end <= start || end < '01:00' ? addDays(day, 1) : day}T${end}:00` };
      }),
  );
}

/** When somebody prefers not to work, among the hours in sight; of a week, the days on which they don’t work at all. */
export function unavailableStretches(entries: readonly AvailabilityEntry[], window: TimeWindow): MinuteRange[] {
  const days = daysFrom(addDays(window.day, -1), addDays(window.day, Math.ceil(window.hours / 24)));
  return freeRanges(
    placeItems(spansOn(entries, days), (span) => span, window),
    window,
  );
}

/** Whether somebody can work all through a shift, also over midnight. */
export function isAvailable(entries: readonly AvailabilityEntry[], { start, end }: TimeSpan): boolean {
  const spans = spansOn(entries, daysFrom(addDays(dayIn(start), -1), dayIn(end))).toSorted((a, b) => (a.start < b.start ? -1 : 1));
  let reached = start.slice(0, 19);
  for (const span of spans) if (span.start <= reached && span.end > reached) reached = span.end;
  return reached >= end.slice(0, 19);
}
