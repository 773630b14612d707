import { displayDuration, withoutZone } from '@vandrel/time/clock';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import {
  paidAndUnpaidSecondsOf,
  type SegmentPolicyCallback,
  wallClockOf,
} from '@vandrel/time/segments';
import type { ShiftEntry } from '@vandrel/time/shift-entry';

export interface ShiftRules {
  policyOf: SegmentPolicyCallback;
  /** Undefined if they couldn't be loaded. */
  levels: LaborLevels | undefined;
  preference: TimePreference;
}

export const beginOf = ({ startDay, start }: ShiftEntry): WallClock => wallClockOf(startDay, start);
export const endOf = ({ endDay, end }: ShiftEntry): WallClock => wallClockOf(endDay, end);

/** The paid and unpaid hours of a shift, as they are displayed. */
export interface ShiftHours {
  paid: string;
  unpaid: string;
}

/** Returns the paid and unpaid hours of a shift. */
export function shiftHoursOf(
  shift: ShiftEntry,
  { policyOf, preference }: ShiftRules,
  storedShift?: ScheduleShift,
): ShiftHours {
  // In a night when the clocks change, only the service knows the real length. Its value is used
  // until the user changes the times.
  const hasStoredTimes =
    storedShift &&
    withoutZone(storedShift.StartDateTime) === beginOf(shift) &&
    withoutZone(storedShift.EndDateTime) === endOf(shift);
  const { paid, unpaid } = paidAndUnpaidSecondsOf(
    shift,
    policyOf,
    hasStoredTimes ? storedShift.ShiftSeconds : undefined,
  );
  return {
    paid: displayDuration(paid, preference),
    unpaid: displayDuration(unpaid, preference),
  };
}

/** Returns the end of the unit that the shift is booked to, if the unit ends before the shift. */
export function unitEndOf(
  shift: ShiftEntry,
  levels: LaborLevels | undefined,
): WallClock | undefined {
  const id = shift.details.LaborLevelDetailID;
  if (id <= 0 || !shift.endDay) return undefined;
  const unitEnd = levels?.detail(id)?.DetailEndDate;
  return unitEnd && unitEnd < endOf(shift) ? unitEnd : undefined;
}
