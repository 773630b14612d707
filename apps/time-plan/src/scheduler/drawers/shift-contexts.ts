import type { Day } from '@vandrel/core/day';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import type { CapacityShift } from '@vandrel/time/advanced';
import type { UserId } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import type { Plan } from '../plan';
import type { CapacityRow } from '../plan-records';

/** The drawer adds a shift, or changes the one that it is opened with. */
export interface PeopleShiftDrawerContext {
  plan: Plan;
  userToSchedule: UserId;
  dateOfSchedule: Day;
  matchedShift?: ScheduleShift;
  /** To which somebody has just stretched it. */
  to?: TimeSpan;
}
/** The same for what a group needs. */
export interface CapacityShiftDrawerContext {
  plan: Plan;
  row: CapacityRow;
  dateOfSchedule: Day;
  matchedShift?: CapacityShift;
}
