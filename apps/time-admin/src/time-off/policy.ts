import type { Day } from '@vandrel/core/day';
import { undefinedIfMissing } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { EmployeeTimeOffPolicy, TimeOffPolicyAssignment } from '@vandrel/time/time-off';
import { compact } from 'es-toolkit';
import type { TimeOffPerson } from './environment';

/** Resolves with `undefined` if the employee has no policy. */
export async function readPolicy({
  account,
  userId: TLRUserID,
}: TimeOffPerson): Promise<EmployeeTimeOffPolicy | undefined> {
  const { TimeOffPolicyID = 0, ...policy } = await account.call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL',
    {
      TLRUserID,
    },
  );
  return TimeOffPolicyID > 0 ? { ...policy, TimeOffPolicyID } : undefined;
}

interface Assignments {
  /** The latest assignment is first. */
  policyAssignments: readonly TimeOffPolicyAssignment[];
  /** False if the service has no history. The list then contains only the current policy. */
  isFullHistory: boolean;
}
export async function readAssignments(person: TimeOffPerson): Promise<Assignments> {
  const answer = await person.account
    .call('ADMIN.TIMEOFF.GET_POLICY_HISTORY', { TLRUserID: person.userId })
    .catch(undefinedIfMissing);
  return answer
    ? { policyAssignments: answer.Assignments ?? [], isFullHistory: true }
    : { policyAssignments: compact([await readPolicy(person)]), isFullHistory: false };
}
export const isAssigned = (
  all: readonly TimeOffPolicyAssignment[],
  policy: number,
  from: Day,
): boolean =>
  all.some(
    ({ TimeOffPolicyID, EffectiveDate }) =>
      TimeOffPolicyID === policy && dayIn(EffectiveDate) === from,
  );
