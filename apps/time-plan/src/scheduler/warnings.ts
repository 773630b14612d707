import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import { minutesBetween, secondsBetween } from '@vandrel/time/periods';
import type { ScheduleShift, WorkerSchedulePreferences } from '@vandrel/time/schedule';

/** Of its person’s limits, which a shift would break. In minutes; none where it keeps to them. */
export interface ScheduleWarning {
  /** The longest day. */
  maxDuration?: number;
  /** The shortest rest between two shifts. */
  proximityDuration?: number;
}

/** `others`: what else its person works on these days, and the day before and after. */
export function checkScheduleWarnings(
  preferences: Partial<WorkerSchedulePreferences> | undefined,
  others: readonly ScheduleShift[],
  { start, end }: TimeSpan,
): ScheduleWarning | undefined {
  const { IsAllowMaxSchMinsInDay, MaxSchMinsInDayValue = 0, IsAllowSchWithInMins, SchWithInMinsValue = 0 } = preferences ?? {};
  const planned = others
    .filter(({ StartDateTime }) => dayIn(StartDateTime) === dayIn(start))
    .reduce((sum, { ShiftSeconds = 0 }) => sum + ShiftSeconds, secondsBetween(start, end));
  const isTooLong = IsAllowMaxSchMinsInDay && MaxSchMinsInDayValue > 0 && planned > MaxSchMinsInDayValue * 60;
  const isTooClose =
    IsAllowSchWithInMins &&
    others.some(({ StartDateTime, EndDateTime }) => {
      // One of them is negative, and both are where they overlap: that is another fault.
      const rest = Math.max(minutesBetween(end, withoutZone(StartDateTime)), minutesBetween(withoutZone(EndDateTime), start));
      return rest >= 0 && rest < SchWithInMinsValue;
    });
  if (!isTooLong && !isTooClose) return undefined;
  return {
    ...(isTooLong && { maxDuration: MaxSchMinsInDayValue }),
    ...(isTooClose && { proximityDuration: SchWithInMinsValue }),
  };
}
