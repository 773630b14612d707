import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { securityRoles } from '../codes';
import type { SetupArea } from '../setups';

/** What somebody is to the company’s set-up. */
export function ownRoleIdsAt(company: ClientSelectionItem): readonly string[] {
  const roles = company.getClientPlatformGroup().securityRoles;
  if (!Array.isArray(roles)) throw new DataError('Unable to determine security roles for client.');
  return roles.flatMap((role) => role?.securityRoleID ?? []);
}

const hasAnyRole = (company: ClientSelectionItem, roles: readonly string[]): boolean =>
  ownRoleIdsAt(company).some((role) => roles.includes(role));

/** Whose part a set-up is. The firm’s staff help with all of them, and so does whoever has only roles that aren’t known here. */
export function canWorkOn(company: ClientSelectionItem, { roles }: Pick<SetupArea, 'roles'>): boolean {
  if (isStaff() || hasAnyRole(company, roles)) return true;
  return ownRoleIdsAt(company).length > 0 && !hasAnyRole(company, Object.values(securityRoles));
}

/** The firm’s staff may, too, though nothing on the dashboard leads them there. */
export const canInvite = (company: ClientSelectionItem): boolean =>
  isSwitchedOn('CSO_MULTIACTOR_TOGGLE') && (isStaff() || hasAnyRole(company, [securityRoles.superAdministrator]));
