import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import type { Company, User } from '@vandrel/sandbox/world';
import { hiringConfigurations } from '../src/job-board/codes';

type Permissions = Partial<ComponentPermissions>;

/** Only some sample companies have bought hiring. */
export const configurationsOf = ({ caid }: Company): string[] =>
  ['A10071', 'A10120'].includes(caid) ? [hiringConfigurations.managed] : [];

const edit: Permissions = { visible: true, enabled: true };
const all: Permissions = { ...edit, enableFull: true };
const byKind: Partial<Record<User['kind'], Permissions>> = {
  admin: all,
  staff: all,
  advisor: edit,
};

export function permissionsOf({ kind, username }: User, company: Company): Permissions {
  if (configurationsOf(company).length === 0) return { visible: false };
  return username === 'limited' ? edit : (byKind[kind] ?? { visible: false });
}
