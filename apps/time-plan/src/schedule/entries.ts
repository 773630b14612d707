import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { withoutZone } from '@vandrel/time/clock';
import { laterBy } from '@vandrel/time/periods';
import type { UserId } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import type { ScheduledTimeOff } from '@vandrel/time/time-off';
import { isAwayOrPending } from '@vandrel/time/time-off-status';
import { groupBy, sortBy } from 'es-toolkit';

/**
 * An entry in an employee's row: a shift, or time off. Time off can't be changed in the schedule.
 */
export interface ScheduleEntry extends TimeSpan {
  key: string;
  userId: UserId;
  shift?: ScheduleShift;
  timeOff?: ScheduledTimeOff;
}

const shiftEntryOf = (shift: ScheduleShift, key: string): ScheduleEntry => ({
  key,
  userId: shift.UserID,
  start: withoutZone(shift.StartDateTime),
  end: withoutZone(shift.EndDateTime),
  shift,
});
export const timeOffEntryOf = (timeOff: ScheduledTimeOff): ScheduleEntry => {
  const start = withoutZone(timeOff.StartDateTime);
  return {
    // A request can cover several days, so the key needs the day.
    key: `TOR${timeOff.TimeOffRequestID}-${start}`,
    userId: timeOff.UserID,
    start,
    end:
      timeOff.DurationSeconds === undefined
        ? withoutZone(timeOff.EndDateTime)
        : laterBy(timeOff.DurationSeconds, start),
    timeOff,
  };
};

/**
 * Returns the entries by employee, with time off first. `keyOf` returns the key that a shift had
 * before it was moved.
 */
export function entriesOf(
  shifts: readonly ScheduleShift[],
  timeOff: readonly ScheduledTimeOff[],
  keyOf: (shift: ScheduleShift) => string,
): Readonly<Record<UserId, ScheduleEntry[]>> {
  const shownTimeOff = timeOff.filter(
    ({ StatusType, IsBuyoutRequest }) => !IsBuyoutRequest && isAwayOrPending(StatusType),
  );
  const timeOffEntries = shownTimeOff.map(timeOffEntryOf);
  const shiftEntries = shifts.map((shift) => shiftEntryOf(shift, keyOf(shift)));
  const entries = [
    ...sortBy(timeOffEntries, ['start', 'key']),
    ...sortBy(shiftEntries, ['start', 'key']),
  ];
  return groupBy(entries, ({ userId }) => userId);
}
