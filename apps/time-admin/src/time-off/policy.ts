import type { Day } from '@vandrel/core/day';
import { noneIfUnknown } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { EmployeeTimeOffPolicy, TimeOffPolicyAssignment } from '@vandrel/time/time-off';
import { compact } from 'es-toolkit';
import type { PersonsTimeOff } from './host';

/** None where nobody has given them one. */
export async function readPolicy({ account, userId: TLRUserID }: PersonsTimeOff): Promise<EmployeeTimeOffPolicy | undefined> {
  const { TimeOffPolicyID = 0, ...policy } = await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL', {
    TLRUserID,
  });
  return TimeOffPolicyID > 0 ? { ...policy, TimeOffPolicyID } : undefined;
}

interface Assignments {
  /** The latest first. */
  all: readonly TimeOffPolicyAssignment[];
  /** Where the service keeps no history, there is only the present one. */
  isWhole: boolean;
}
export async function readAssignments(person: PersonsTimeOff): Promise<Assignments> {
  const answer = await person.account.call('ADMIN.TIMEOFF.GET_POLICY_HISTORY', { TLRUserID: person.userId }).catch(noneIfUnknown);
  return answer ? { all: answer.Assignments ?? [], isWhole: true } : { all: compact([await readPolicy(person)]), isWhole: false };
}
export const isAssigned = (all: readonly TimeOffPolicyAssignment[], policy: number, from: Day): boolean =>
  all.some(({ TimeOffPolicyID, EffectiveDate }) => TimeOffPolicyID === policy && dayIn(EffectiveDate) === from);
