import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { mapKeys } from 'es-toolkit';
import { type RightName, rights, securityRoles } from '../src/codes';
import { roleAt } from './administrators';

const full = { visible: true, enabled: true, enableFull: true };
const viewOnly = { visible: true };
const none = { visible: false };

const fullRights = { company: full, bankAccount: full, payroll: full };
const rightsByRole: Readonly<Record<string, Record<RightName, typeof viewOnly>>> = {
  [securityRoles.superAdministrator]: fullRights,
  [securityRoles.companyAdministrator]: { company: full, bankAccount: full, payroll: none },
  [securityRoles.hrAdministrator]: { company: viewOnly, bankAccount: none, payroll: none },
  [securityRoles.payrollAdministrator]: { company: viewOnly, bankAccount: viewOnly, payroll: full },
};

export function setupRights(user: User, company: Company): Rights {
  const role = roleAt(user, company) ?? '';
  const userRights = user.kind === 'staff' ? fullRights : rightsByRole[role];
  return userRights ? mapKeys(userRights, (_, name) => rights[name]) : {};
}
