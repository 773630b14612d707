import { customFieldsRight } from '@vandrel/pdf/fields';
import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { documentAdministrationRight, type editionConfigurationIds } from '../src/data/codes';

/** Returns the edition that a company has. Companies that only have payroll get the light one. */
export function editionOf({
  products,
  headcount,
}: Company): keyof typeof editionConfigurationIds | undefined {
  if (products.includes('HR')) return 'full';
  return products.includes('PAYROLL') && headcount > 0 ? 'light' : undefined;
}

const none = { visible: false, enabled: false, enableFull: false };
const readOnly = { ...none, visible: true };
const change = { ...readOnly, enabled: true };
const all = { ...change, enableFull: true };

const byKind: Partial<Record<User['kind'], typeof none>> = {
  admin: all,
  staff: all,
  supervisor: change,
  bookkeeper: readOnly,
};

/**
 * Returns whether the user may see, change and delete a company's documents. Employees can read
 * their own documents without these rights.
 */
export const permissionsOf = ({ kind, username }: User) =>
  username === 'limited' ? readOnly : (byKind[kind] ?? none);

/**
 * Returns the user's rights. Users who may create forms with custom fields can also read the
 * answers.
 */
export function rights(user: User, company: Company): Rights {
  const permissions = permissionsOf(user);
  if (!editionOf(company) || !permissions.visible) return {};
  return {
    [documentAdministrationRight]: permissions,
    ...(permissions.enabled && { [customFieldsRight]: all }),
  };
}

/** True for the firm's staff, who maintain the library for all clients. */
export const mayManageLibrary = (user: User) =>
  user.kind === 'staff' && permissionsOf(user).enableFull;
