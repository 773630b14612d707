import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { mapKeys, mapValues } from 'es-toolkit';
import { settingsRights } from '../src/codes/codes';

export type SettingsPart = keyof typeof settingsRights;
type Permissions = Partial<ComponentPermissions>;

const noAccess: Permissions = { visible: false };
const readOnly: Permissions = { visible: true };
const fullAccess: Permissions = { visible: true, enabled: true, enableFull: true };

const byKind: Partial<Record<User['kind'], Permissions>> = {
  admin: fullAccess,
  staff: fullAccess,
  bookkeeper: readOnly,
  advisor: readOnly,
};
/** The company in which the staff user "limited" can't change anything. */
const builders = 'A10140';
/** The product that a company needs for each part of the settings. */
const neededProducts: Readonly<Record<SettingsPart, string | undefined>> = {
  packages: 'PAYROLL',
  jobs: 'JOB_COSTING',
  laborAssignments: 'LABOR_DISTRIBUTION',
  profile: undefined,
  organizations: undefined,
  places: undefined,
  positions: undefined,
  taxes: undefined,
  taxCenter: 'PAYROLL',
  accounts: undefined,
  imports: undefined,
};

export function permissionsOf(
  { kind, username }: User,
  { caid, products }: Company,
): Readonly<Record<SettingsPart, Permissions>> {
  const isLimited = username === 'limited';
  const permissions = isLimited && caid === builders ? readOnly : (byKind[kind] ?? noAccess);
  const parts = mapValues(neededProducts, (product) =>
    !product || products.includes(product) ? permissions : noAccess,
  );
  const canSeeAccounts = (kind === 'admin' || kind === 'staff') && !isLimited;
  return { ...parts, accounts: canSeeAccounts ? fullAccess : noAccess };
}

export function rights(user: User, company: Company): Rights {
  const permissions = permissionsOf(user, company);
  const hasPayroll = company.products.includes('PAYROLL') && company.headcount > 0;
  return {
    ...mapKeys(permissions, (_, part) => settingsRights[part]),
    // If the company has payroll, the payroll service defines this right.
    ...(!hasPayroll && { V1_COMPANY_BANK_ACCOUNT_NUMBERS: permissions.accounts }),
  };
}
