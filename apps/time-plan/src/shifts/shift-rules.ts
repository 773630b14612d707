import { displayDuration, withoutZone } from '@vandrel/time/clock';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { paidAndUnpaidSecondsOf, type SegmentPolicyCallback, wallClockOf } from '@vandrel/time/segments';
import type { ShiftEntry } from '@vandrel/time/shift-entry';

/** By what somebody is planned. */
export interface ShiftRules {
  policyOf: SegmentPolicyCallback;
  /** None where they could not be read. */
  levels: LaborLevels | undefined;
  preference: TimePreference;
}

export const beginOf = ({ startDay, start }: ShiftEntry): WallClock => wallClockOf(startDay, start);
export const endOf = ({ endDay, end }: ShiftEntry): WallClock => wallClockOf(endDay, end);

/** Its hours. `before`: as it is stored. */
export function shiftHoursTexts(
  shift: ShiftEntry,
  { policyOf, preference }: ShiftRules,
  before?: ScheduleShift,
): [paid: string, unpaid: string] {
  // In a night in which the clocks change, only the service knows how long it is: until somebody types another time.
  const isAsBefore = before && withoutZone(before.StartDateTime) === beginOf(shift) && withoutZone(before.EndDateTime) === endOf(shift);
  const { paid, unpaid } = paidAndUnpaidSecondsOf(shift, policyOf, isAsBefore ? before.ShiftSeconds : undefined);
  return [displayDuration(paid, preference), displayDuration(unpaid, preference)];
}

/** When the unit ends on which it is booked, if that is before the shift does. */
export function unitEndOf(shift: ShiftEntry, levels: LaborLevels | undefined): WallClock | undefined {
  const id = shift.details.LaborLevelDetailID;
  const { DetailEndDate: end } = (id > 0 && levels?.detail(id)) || {};
  return end && shift.endDay && end < endOf(shift) ? end : undefined;
}
