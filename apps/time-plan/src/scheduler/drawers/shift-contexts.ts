import type { Day } from '@vandrel/core/day';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import type { CapacityShift } from '@vandrel/time/advanced';
import type { UserId } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import type { Plan } from '../plan';
import type { CapacityRow } from '../plan-records';

/**
 * The context of the shift drawer. With `matchedShift` it edits that shift, otherwise it adds one.
 */
export interface PeopleShiftDrawerContext {
  plan: Plan;
  userToSchedule: UserId;
  dateOfSchedule: Day;
  matchedShift?: ScheduleShift;
  /** The new times, if the user has just moved or stretched the shift. */
  to?: TimeSpan;
}
export interface CapacityShiftDrawerContext {
  plan: Plan;
  row: CapacityRow;
  dateOfSchedule: Day;
  matchedShift?: CapacityShift;
}
