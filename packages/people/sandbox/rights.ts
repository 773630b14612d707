import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { Rights, SandboxRequest } from '@vandrel/sandbox/area';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import type { Company, Person, User } from '@vandrel/sandbox/world';
import { guardedFieldRights, peopleAdministrationRight } from '../src/codes/codes';
import type { TrainingAuthorities } from '../src/records/records';

export type AreaRequest = SandboxRequest<'people'>;
export type GuardedField = keyof typeof guardedFieldRights;
type Permissions = Partial<ComponentPermissions>;

const closed: Permissions = { visible: false };
const readOnly: Permissions = { visible: true };
const lastDigits: Permissions = { visible: true, partialMask: true };
const masked: Permissions = { visible: true, masked: true };
/** Changes need an approval. */
const requestChanges: Permissions = { visible: true, enabled: true };
const fullAccess: Permissions = { ...requestChanges, enableFull: true };

interface PeoplePermissions extends Record<GuardedField, Permissions> {
  people: Permissions;
  /** Whether the user can see the progress of new employees, and see and assign trainings. */
  onboarding?: boolean;
  trainings?: TrainingAuthorities;
}
const everything: PeoplePermissions = {
  people: fullAccess,
  taxId: fullAccess,
  birthDate: fullAccess,
  genderIdentity: fullAccess,
  onboarding: true,
  trainings: { VIEW_TRAININGS: true, ENROLL_TRAININGS: true },
};
const nothing: PeoplePermissions = {
  people: closed,
  taxId: closed,
  birthDate: closed,
  genderIdentity: closed,
};

const byKind: Partial<Record<User['kind'], PeoplePermissions>> = {
  admin: everything,
  staff: everything,
  supervisor: {
    ...nothing,
    people: requestChanges,
    birthDate: lastDigits,
    onboarding: true,
    trainings: { VIEW_TRAININGS: true },
  },
  bookkeeper: { ...nothing, people: readOnly, taxId: masked },
  advisor: { ...nothing, people: readOnly, taxId: lastDigits, birthDate: masked },
  // For their own record only. Employees can't see anybody else.
  employee: { ...nothing, taxId: readOnly, birthDate: readOnly, genderIdentity: readOnly },
};
const restricted: PeoplePermissions = {
  ...nothing,
  people: readOnly,
  taxId: lastDigits,
  birthDate: masked,
  onboarding: true,
};

/** This company hides personal data from all users who don't work there. */
const isWithheld = ({ caid }: Company) => caid === 'A10160';

export function permissionsOf(user: User, company: Company): PeoplePermissions {
  const usual = byKind[user.kind] ?? nothing;
  const permissions = user.username === 'limited' ? restricted : usual;
  return isWithheld(company)
    ? { ...permissions, taxId: closed, birthDate: closed, genderIdentity: closed }
    : permissions;
}

export function rights(user: User, company: Company): Rights {
  const { people, taxId, birthDate, genderIdentity } = permissionsOf(user, company);
  // If the company has payroll, the payroll service defines the right to see pay.
  const definesPayRight = company.isNew && !company.products.includes('PAYROLL');
  return {
    // Users who enter pay can also see it.
    ...(definesPayRight && people.enableFull && { V1_PAYRATE_SALARY_AMOUNTS: fullAccess }),
    [peopleAdministrationRight]: people,
    [guardedFieldRights.taxId]: taxId,
    [guardedFieldRights.birthDate]: birthDate,
    [guardedFieldRights.genderIdentity]: genderIdentity,
  };
}

export const isOwn = ({ user }: AreaRequest, { weid }: Person) => user.weid === weid;
export const maySee = ({ user, company }: Pick<AreaRequest, 'user' | 'company'>, person: Person) =>
  permissionsOf(user, company).people.visible === true && isInAccessGroup(user, company, person);

/** Returns a right that another sample service defines. */
export const rightOf = ({ world, user, company }: AreaRequest, code: string): Permissions =>
  entitlementsByCompany(world, user)[company.caid]?.components?.[code] ?? closed;

/**
 * Returns as much of a text as the user may see: all of it, only the last four digits, only
 * asterisks, or nothing.
 */
export function readableText(
  { visible, masked: isMasked, partialMask }: Permissions,
  text: string | undefined,
): string | undefined {
  if (!visible) return undefined;
  if (isMasked) return text?.replace(/\w/g, '*');
  return partialMask ? text?.replace(/\d(?=(\D*\d){4})/g, '*') : text;
}
