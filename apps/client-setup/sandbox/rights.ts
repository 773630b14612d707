import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { mapKeys } from 'es-toolkit';
import { type RightName, rights, securityRoles } from '../src/codes';
import { roleAt } from './administrators';

const all = { visible: true, enabled: true, enableFull: true };
const look = { visible: true };
const none = { visible: false };

const everything = { company: all, bankAccount: all, payroll: all };
const byRole: Readonly<Record<string, Record<RightName, typeof look>>> = {
  [securityRoles.superAdministrator]: everything,
  [securityRoles.companyAdministrator]: { company: all, bankAccount: all, payroll: none },
  [securityRoles.hrAdministrator]: { company: look, bankAccount: none, payroll: none },
  [securityRoles.payrollAdministrator]: { company: look, bankAccount: look, payroll: all },
};

export function setupRights(user: User, company: Company): Rights {
  const may = user.kind === 'staff' ? everything : byRole[roleAt(user, company) ?? ''];
  return may ? mapKeys(may, (_, name) => rights[name]) : {};
}
