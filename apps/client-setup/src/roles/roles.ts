import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { securityRoles } from '../codes';
import type { SetupArea } from '../setups';

export function ownRoleIdsAt(company: ClientSelectionItem): readonly string[] {
  const { securityRoles: ownRoles } = company.getClientPlatformGroup();
  if (!Array.isArray(ownRoles))
    throw new DataError('Unable to determine security roles for client.');
  return ownRoles.flatMap((role) => role?.securityRoleID ?? []);
}

const hasAnyRole = (company: ClientSelectionItem, roles: readonly string[]): boolean =>
  ownRoleIdsAt(company).some((role) => roles.includes(role));

/**
 * True if the user works on this area of the set-up. Staff work on all areas, and so do users who
 * only have roles that the portal doesn't know.
 */
export function canWorkOn(
  company: ClientSelectionItem,
  { roles }: Pick<SetupArea, 'roles'>,
): boolean {
  if (isStaff() || hasAnyRole(company, roles)) return true;
  const hasRole = ownRoleIdsAt(company).length > 0;
  const hasKnownRole = hasAnyRole(company, Object.values(securityRoles));
  return hasRole && !hasKnownRole;
}

/**
 * True if the user can invite administrators. Staff can, too, although their dashboard has no link
 * to it.
 */
export const canInvite = (company: ClientSelectionItem): boolean =>
  isSwitchedOn('CSO_MULTIACTOR_TOGGLE') &&
  (isStaff() || hasAnyRole(company, [securityRoles.superAdministrator]));
