import { addDays, type Day } from '@vandrel/core/day';
import type { PeopleShiftConflict } from '@vandrel/time/advanced';
import { dayIn, dayStartWallClock, withoutZone } from '@vandrel/time/clock';
import type { UserId } from '@vandrel/time/records';
import type { DurationSelection } from './plan-records';

export const isConflicting = ({ ConflictingSchedules }: PeopleShiftConflict): boolean =>
  (ConflictingSchedules?.length ?? 0) > 0;
/** Returns true if the shift exceeds one of the employee's limits. */
export const isWarning = ({
  ExceedsMaxSchMinsInDay,
  IsWithinSchMins,
}: PeopleShiftConflict): boolean => Boolean(ExceedsMaxSchMinsInDay || IsWithinSchMins);

/** Returns the employees with overlapping shifts, in the week or on the shown day. */
export function getConflictUserIds(
  shiftConflicts: readonly PeopleShiftConflict[],
  duration: DurationSelection,
  day: Day,
): ReadonlySet<UserId> {
  const dayStart = dayStartWallClock(day);
  const dayEnd = dayStartWallClock(addDays(day, 1));
  const comparable = (time?: string) => `${withoutZone(time).slice(0, 19)}.000`;
  const isOnDay = (one: PeopleShiftConflict) =>
    one.ConflictingSchedules?.some(
      ({ StartDateTime, EndDateTime }) =>
        comparable(StartDateTime) < dayEnd && comparable(EndDateTime) > dayStart,
    );
  const conflicts = shiftConflicts.filter(
    (one) => isConflicting(one) && (duration === 'WEEK' || isOnDay(one)),
  );
  return new Set(conflicts.map(({ UserID }) => UserID));
}

export function getWarningUserIds(
  shiftConflicts: readonly PeopleShiftConflict[],
  duration: DurationSelection,
  day: Day,
): ReadonlySet<UserId> {
  const isOnDay = (one: PeopleShiftConflict) => dayIn(one.ScheduleStartDateTime) === day;
  const warnings = shiftConflicts.filter(
    (one) => isWarning(one) && (duration === 'WEEK' || isOnDay(one)),
  );
  return new Set(warnings.map(({ UserID }) => UserID));
}
