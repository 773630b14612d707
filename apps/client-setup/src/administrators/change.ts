import type { JsonPatchOperation } from '@vandrel/company/profile';
import { phoneDigits } from '@vandrel/core/phone';
import { mapValues } from 'es-toolkit';
import type { Administrator } from '../client';
import { securityRoles } from '../codes';

export interface AdministratorForm {
  firstName: string;
  lastName: string;
  emailAddress: string;
  /** As the user typed it, with or without spaces and signs. */
  phone: string;
  role: string;
}

const roles: readonly string[] = Object.values(securityRoles);
/** False for roles that are only assigned outside the set-up. */
export const isAssignableRole = (role: string): boolean => roles.includes(role);

type Telephone = NonNullable<Administrator['primaryTelephone']>;

const digitsOf = (text: string) => text.replace(/\D/g, '');
function telephoneOf(phone: string): Telephone {
  const digits = phoneDigits(phone);
  return { country: digits && '1', areaCode: digits.slice(0, 3), number: digits.slice(3) };
}
function phoneOf({ areaCode = '', number = '' }: Partial<Telephone> = {}): string {
  const digits = digitsOf(`${areaCode}${number}`);
  if (digits.length !== 10) return `${areaCode} ${number}`.trim();
  return `(${digits.slice(0, 3)}) ${digits.slice(3, 6)}-${digits.slice(6)}`;
}

export const formOf = (administrator?: Administrator): AdministratorForm => ({
  firstName: administrator?.firstName ?? '',
  lastName: administrator?.lastName ?? '',
  emailAddress: administrator?.emailAddress ?? '',
  phone: phoneOf(administrator?.primaryTelephone),
  role: administrator?.role?.id ?? '',
});

export const invitationOf = ({
  phone,
  role,
  ...form
}: AdministratorForm): Omit<Administrator, 'userId' | 'isInvited'> => ({
  ...mapValues(form, (text) => text.trim()),
  ...(phone && { primaryTelephone: telephoneOf(phone) }),
  role: { id: role },
});

/**
 * Returns the JSON patch between two versions of the form. If the phone number changed, all its
 * parts are included.
 */
export function changesOf(
  before: AdministratorForm,
  after: AdministratorForm,
): JsonPatchOperation[] {
  const replace = (path: string, value: string): JsonPatchOperation => ({
    op: 'replace',
    path,
    value,
  });
  const changes: JsonPatchOperation[] = [];
  for (const name of ['firstName', 'lastName', 'emailAddress'] as const)
    if (before[name].trim() !== after[name].trim())
      changes.push(replace(`/${name}`, after[name].trim()));
  // The same number may be typed with its country code: "+1 (614) 555-0199".
  if (phoneDigits(before.phone) !== phoneDigits(after.phone))
    for (const [part, value] of Object.entries(telephoneOf(after.phone)))
      changes.push(replace(`/primaryTelephone/${part}`, value));
  if (before.role !== after.role) changes.push(replace('/role/id', after.role));
  return changes;
}
