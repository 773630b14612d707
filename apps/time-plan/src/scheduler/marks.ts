import { addDays, type Day } from '@vandrel/core/day';
import type { PeopleShiftConflict } from '@vandrel/time/advanced';
import { dayIn, startOf, withoutZone } from '@vandrel/time/clock';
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
  found: readonly PeopleShiftConflict[],
  duration: DurationSelection,
  day: Day,
): ReadonlySet<UserId> {
  const start = startOf(day);
  const end = startOf(addDays(day, 1));
  const isInSight = (one: PeopleShiftConflict) =>
    duration === 'WEEK' ||
    one.ConflictingSchedules?.some(({ StartDateTime, EndDateTime }) => {
      const [from, to] = [StartDateTime, EndDateTime].map(
        (time) => `${withoutZone(time).slice(0, 19)}.000`,
      ) as [string, string];
      return from < end && to > start;
    });
  return new Set(
    found.filter((one) => isConflicting(one) && isInSight(one)).map(({ UserID }) => UserID),
  );
}

export const getWarningUserIds = (
  found: readonly PeopleShiftConflict[],
  duration: DurationSelection,
  day: Day,
): ReadonlySet<UserId> =>
  new Set(
    found
      .filter(
        (one) =>
          isWarning(one) && (duration === 'WEEK' || dayIn(one.ScheduleStartDateTime) === day),
      )
      .map(({ UserID }) => UserID),
  );
