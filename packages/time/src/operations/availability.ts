import type { AvailabilityEntry } from '../availability/availability';
import type { Envelope, ListAnswer, Op, UserId } from '../records/records';

/** When people can work, by day of the week. */
export interface AvailabilityOperations {
  'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY': Op<Record<string, never>, Partial<ListAnswer<AvailabilityEntry>>>;
  'EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY': Op<{ AvailabilityList: AvailabilityEntry[] }, undefined>;
  /** For those who manage somebody. */
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID': Op<
    { Weid: string; PayrollEmployeeId: string },
    Envelope & { WorkerEmployeeAvailability?: { UserId: UserId; EmployeeAvailability?: AvailabilityEntry[] } }
  >;
  'ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY': Op<{ UserId: UserId; Availability: AvailabilityEntry[] }, undefined>;
}
