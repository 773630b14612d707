import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import { minutesBetween, secondsBetween } from '@vandrel/time/periods';
import type { ScheduleShift, WorkerSchedulePreferences } from '@vandrel/time/schedule';

/**
 * The employee's limits that a shift exceeds, in minutes. A limit that isn't exceeded is undefined.
 */
export interface ScheduleWarning {
  /** The maximum work in a day. */
  maxDuration?: number;
  /** The minimum rest between two shifts. */
  proximityDuration?: number;
}

/** `others` are the employee's other shifts on these days, and on the day before and after. */
export function checkScheduleWarnings(
  preferences: Partial<WorkerSchedulePreferences> | undefined,
  others: readonly ScheduleShift[],
  { start, end }: TimeSpan,
): ScheduleWarning | undefined {
  const {
    IsAllowMaxSchMinsInDay,
    MaxSchMinsInDayValue = 0,
    IsAllowSchWithInMins,
    SchWithInMinsValue = 0,
  } = preferences ?? {};
  const plannedSeconds = others
    .filter(({ StartDateTime }) => dayIn(StartDateTime) === dayIn(start))
    .reduce((sum, { ShiftSeconds = 0 }) => sum + ShiftSeconds, secondsBetween(start, end));
  const isTooLong =
    IsAllowMaxSchMinsInDay &&
    MaxSchMinsInDayValue > 0 &&
    plannedSeconds > MaxSchMinsInDayValue * 60;
  const isTooClose =
    IsAllowSchWithInMins &&
    others.some(({ StartDateTime, EndDateTime }) => {
      // One of the two values is always negative. Both are negative if the shifts overlap, which is
      // reported elsewhere.
      const rest = Math.max(
        minutesBetween(end, withoutZone(StartDateTime)),
        minutesBetween(withoutZone(EndDateTime), start),
      );
      return rest >= 0 && rest < SchWithInMinsValue;
    });
  if (!isTooLong && !isTooClose) return undefined;
  return {
    ...(isTooLong && { maxDuration: MaxSchMinsInDayValue }),
    ...(isTooClose && { proximityDuration: SchWithInMinsValue }),
  };
}
