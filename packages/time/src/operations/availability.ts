import type { AvailabilityEntry } from '../availability/availability';
import type { Envelope, ListAnswer, Op, UserId } from '../records/records';

/** Operations on the hours in which people can work, by weekday. */
export interface AvailabilityOperations {
  'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY': Op<
    Record<string, never>,
    Partial<ListAnswer<AvailabilityEntry>>
  >;
  'EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY': Op<
    { AvailabilityList: AvailabilityEntry[] },
    undefined
  >;
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID': Op<
    { Weid: string; PayrollEmployeeId: string },
    Envelope & {
      WorkerEmployeeAvailability?: { UserId: UserId; EmployeeAvailability?: AvailabilityEntry[] };
    }
  >;
  'ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY': Op<
    { UserId: UserId; Availability: AvailabilityEntry[] },
    undefined
  >;
}
