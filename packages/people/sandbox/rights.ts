import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { Rights, SandboxRequest } from '@vandrel/sandbox/area';
import { entitlementsOf } from '@vandrel/sandbox/services/landing';
import type { Company, Person, User } from '@vandrel/sandbox/world';
import { guardedFieldRights, peopleAdministrationRight } from '../src/codes/codes';
import type { TrainingAuthorities } from '../src/records/records';

export type AreaRequest = SandboxRequest<'people'>;
export type GuardedField = keyof typeof guardedFieldRights;
type Permissions = Partial<ComponentPermissions>;

const closed: Permissions = { visible: false };
const look: Permissions = { visible: true };
const part: Permissions = { visible: true, partialMask: true };
const masked: Permissions = { visible: true, masked: true };
const change: Permissions = { visible: true, enabled: true };
const all: Permissions = { ...change, enableFull: true };

interface May extends Record<GuardedField, Permissions> {
  people: Permissions;
  /** Whether they follow how new people get on, and see and assign trainings. */
  onboarding?: boolean;
  trainings?: TrainingAuthorities;
}
const everything: May = {
  people: all,
  taxId: all,
  birthDate: all,
  genderIdentity: all,
  onboarding: true,
  trainings: { VIEW_TRAININGS: true, ENROLL_TRAININGS: true },
};
const nothing: May = { people: closed, taxId: closed, birthDate: closed, genderIdentity: closed };

const byKind: Partial<Record<User['kind'], May>> = {
  admin: everything,
  staff: everything,
  // What she changes waits for an administrator.
  supervisor: { ...nothing, people: change, birthDate: part, onboarding: true, trainings: { VIEW_TRAININGS: true } },
  bookkeeper: { ...nothing, people: look, taxId: masked },
  advisor: { ...nothing, people: look, taxId: part, birthDate: masked },
  // Of themselves: they get to see nobody else.
  employee: { ...nothing, taxId: look, birthDate: look, genderIdentity: look },
};
const restricted: May = { ...nothing, people: look, taxId: part, birthDate: masked, onboarding: true };

/** One company’s personal data is withheld from everybody who helps it. */
const isWithheld = ({ caid }: Company) => caid === 'A10160';

export function permissionsOf(user: User, company: Company): May {
  const may = user.username === 'limited' ? restricted : (byKind[user.kind] ?? nothing);
  return isWithheld(company) ? { ...may, taxId: closed, birthDate: closed, genderIdentity: closed } : may;
}

export function rights(user: User, company: Company): Rights {
  const { people, taxId, birthDate, genderIdentity } = permissionsOf(user, company);
  return {
    // Whoever types what people earn reads it. Once there is payroll, that says who does.
    ...(company.isNew && !company.products.includes('PAYROLL') && people.enableFull && { V1_PAYRATE_SALARY_AMOUNTS: all }),
    [peopleAdministrationRight]: people,
    [guardedFieldRights.taxId]: taxId,
    [guardedFieldRights.birthDate]: birthDate,
    [guardedFieldRights.genderIdentity]: genderIdentity,
  };
}

export const isOwn = ({ user }: AreaRequest, { weid }: Person) => user.weid === weid;
/** Whether a person is among those whom the user deals with for the company. */
export const maySee = ({ user, company }: Pick<AreaRequest, 'user' | 'company'>, person: Person) =>
  permissionsOf(user, company).people.visible === true && isInAccessGroup(user, company, person);

/** What another area gives its rights for. */
export const rightOf = ({ world, user, company }: AreaRequest, code: string): Permissions =>
  entitlementsOf(world, user)[company.caid]?.components?.[code] ?? closed;

/** As much of a text as somebody may read: all, its last four digits, none, or not even that there is one. */
export function readableText({ visible, masked: isMasked, partialMask }: Permissions, text: string | undefined): string | undefined {
  if (!visible) return undefined;
  if (isMasked) return text?.replace(/\w/g, '*');
  return partialMask ? text?.replace(/\d(?=(\D*\d){4})/g, '*') : text;
}
