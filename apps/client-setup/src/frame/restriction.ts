import type { WorkingCompany } from '@vandrel/company/identity';
import { onboardingService } from '../client';
import { restrictedRoleId } from '../codes';

/** Staff may have a role at a client’s branch in which they don’t do everything. Clients do, and where nobody can tell, staff don’t. */
export async function checkRestriction({ caid, isInternalUser, branchId, userGuid }: WorkingCompany): Promise<boolean> {
  if (!isInternalUser) return false;
  if (!branchId) return true;
  const assignments = await onboardingService.roleAssignments({ caid, userId: userGuid });
  return assignments.some(({ role, branch }) => `${role?.id}` === restrictedRoleId && `${branch}` === `${branchId}`);
}
