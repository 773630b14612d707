import { customFieldsRight } from '@vandrel/pdf/fields';
import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { documentAdministrationRight, type editionConfigurationIds } from '../src/data/codes';

/** Which edition a company has: who only has payroll has the light one. */
export function editionOf({ products, headcount }: Company): keyof typeof editionConfigurationIds | undefined {
  if (products.includes('HR')) return 'full';
  return products.includes('PAYROLL') && headcount > 0 ? 'light' : undefined;
}

const none = { visible: false, enabled: false, enableFull: false };
const look = { ...none, visible: true };
const change = { ...look, enabled: true };
const all = { ...change, enableFull: true };

const byKind: Partial<Record<User['kind'], typeof none>> = { admin: all, staff: all, supervisor: change, bookkeeper: look };

/** What somebody may do with the documents of a company: see, change, delete them. Whoever works there reads their own without it. */
export const permissionsOf = ({ kind, username }: User) => (username === 'limited' ? look : (byKind[kind] ?? none));

/** Whoever asks people for what the company keeps of them reads their answers. */
export function rights(user: User, company: Company): Rights {
  const permissions = permissionsOf(user);
  if (!editionOf(company) || !permissions.visible) return {};
  return { [documentAdministrationRight]: permissions, ...(permissions.enabled && { [customFieldsRight]: all }) };
}

/** What the firm has for all its clients is filled by its staff. */
export const looksAfterLibrary = (user: User) => user.kind === 'staff' && permissionsOf(user).enableFull;
