import type { WorkingCompany } from '@vandrel/company/identity';
import { onboardingService } from '../client';
import { restrictedRoleId } from '../codes';

/**
 * Returns true if the user is restricted at the client's branch. Clients never are. Staff also
 * count as restricted if the branch is unknown.
 */
export async function checkRestriction({
  caid,
  isInternalUser,
  branchId,
  userGuid,
}: WorkingCompany): Promise<boolean> {
  if (!isInternalUser) return false;
  if (!branchId) return true;
  const assignments = await onboardingService.roleAssignments({ caid, userId: userGuid });
  return assignments.some(
    ({ role, branch }) => `${role?.id}` === restrictedRoleId && `${branch}` === `${branchId}`,
  );
}
