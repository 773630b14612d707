import { yearOf } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import type { WallClock } from '@vandrel/time/records';
import type { EmployeeTimeOffPolicy } from '@vandrel/time/time-off';
import type { PersonsTimeOff } from './host';

/** None where nobody has given them one. */
export async function readPolicy({ account, userId: TLRUserID }: PersonsTimeOff): Promise<EmployeeTimeOffPolicy | undefined> {
  const { TimeOffPolicyID = 0, ...policy } = await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL', {
    TLRUserID,
  });
  return TimeOffPolicyID > 0 ? { ...policy, TimeOffPolicyID } : undefined;
}

/** The service writes a day of 1900, or before, where there is none. */
export const realDay = (time: WallClock | null | undefined): string | undefined => (time && yearOf(time) > 1900 ? dayIn(time) : undefined);
