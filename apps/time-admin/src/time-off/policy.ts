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
  if (answer) return { policyAssignments: answer.Assignments ?? [], isFullHistory: true };
  const currentPolicy = await readPolicy(person);
  return { policyAssignments: compact([currentPolicy]), isFullHistory: false };
}
export const isAssigned = (
  assignments: readonly TimeOffPolicyAssignment[],
  policyId: number,
  from: Day,
): boolean =>
  assignments.some(
    ({ TimeOffPolicyID, EffectiveDate }) =>
      TimeOffPolicyID === policyId && dayIn(EffectiveDate) === from,
  );
