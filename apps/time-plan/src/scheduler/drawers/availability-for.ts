import { addDays, daysFrom } from '@vandrel/core/day';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import type { AvailabilityEntry } from '@vandrel/time/availability';
import { dayIn } from '@vandrel/time/clock';
import { isAvailable, spansOn } from '../../schedule/available';

export interface ShiftAvailability {
  status: 'AVAILABLE' | 'PARTIALLY_AVAILABLE' | 'NOT_AVAILABLE';
  /** The time at which the employee is available instead. Only set if it is a single time span. */
  instead?: TimeSpan;
}

/** Returns whether an employee with this availability can take a shift. */
export function availabilityFor(
  entries: readonly AvailabilityEntry[],
  shift: TimeSpan,
): ShiftAvailability {
  if (isAvailable(entries, shift)) return { status: 'AVAILABLE' };
  const day = dayIn(shift.start);
  // Includes the day before, because its availability can continue past midnight.
  const spans = spansOn(entries, daysFrom(addDays(day, -1), dayIn(shift.end)));
  const isPartlyAvailable = spans.some(({ start, end }) => start < shift.end && shift.start < end);
  if (!isPartlyAvailable) return { status: 'NOT_AVAILABLE' };
  const spansOnDay = spansOn(entries, [day]);
  const isOvernight = dayIn(shift.end) !== day;
  if (isOvernight || spansOnDay.length !== 1) return { status: 'PARTIALLY_AVAILABLE' };
  return { status: 'PARTIALLY_AVAILABLE', instead: spansOnDay[0] };
}
