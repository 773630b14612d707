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
  const [, area, start, end] =
    /^(\d{3})(\d{3})(\d{4})$/.exec(digitsOf(`${areaCode}${number}`)) ?? [];
  return area ? `(${area}) ${start}-${end}` : `${areaCode} ${number}`.trim();
}

export const formOf = (one?: Administrator): AdministratorForm => ({
  firstName: one?.firstName ?? '',
  lastName: one?.lastName ?? '',
  emailAddress: one?.emailAddress ?? '',
  phone: phoneOf(one?.primaryTelephone),
  role: one?.role?.id ?? '',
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
  const names = (['firstName', 'lastName', 'emailAddress'] as const).filter(
    (name) => before[name].trim() !== after[name].trim(),
  );
  // The same number may be typed with its country code: "+1 (614) 555-0199".
  const isCalledElsewhere = phoneDigits(before.phone) !== phoneDigits(after.phone);
  return [
    ...names.map((name) => replace(`/${name}`, after[name].trim())),
    ...(isCalledElsewhere
      ? Object.entries(telephoneOf(after.phone)).map(([part, value]) =>
          replace(`/primaryTelephone/${part}`, value),
        )
      : []),
    ...(before.role === after.role ? [] : [replace('/role/id', after.role)]),
  ];
}
