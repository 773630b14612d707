import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { mapKeys, mapValues } from 'es-toolkit';
import { settingsRights } from '../src/codes/codes';

export type SettingsPart = keyof typeof settingsRights;
type Permissions = Partial<ComponentPermissions>;

const closed: Permissions = { visible: false };
const look: Permissions = { visible: true };
const all: Permissions = { visible: true, enabled: true, enableFull: true };

const byKind: Partial<Record<User['kind'], Permissions>> = {
  admin: all,
  staff: all,
  bookkeeper: look,
  advisor: look,
};
/** The company in which the staff user "limited" can't change anything. */
const builders = 'A10140';
/** The product that a company needs for each part of the settings. */
const products: Readonly<Record<SettingsPart, string | undefined>> = {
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
  { caid, products: bought }: Company,
): Readonly<Record<SettingsPart, Permissions>> {
  const may = username === 'limited' && caid === builders ? look : (byKind[kind] ?? closed);
  const parts = mapValues(products, (product) =>
    !product || bought.includes(product) ? may : closed,
  );
  const mayPay = (kind === 'admin' || kind === 'staff') && username !== 'limited';
  return { ...parts, accounts: mayPay ? all : closed };
}

export function rights(user: User, company: Company): Rights {
  const may = permissionsOf(user, company);
  const isPaid = company.products.includes('PAYROLL') && company.headcount > 0;
  return {
    ...mapKeys(may, (_, part) => settingsRights[part]),
    // If the company has payroll, the payroll service defines this right.
    ...(!isPaid && { V1_COMPANY_BANK_ACCOUNT_NUMBERS: may.accounts }),
  };
}
