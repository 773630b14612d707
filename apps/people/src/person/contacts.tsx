import { digitsOf, emailsIn } from '@vandrel/people/person';
import type {
  Phone,
  UserCommunication,
  WorkerCommunication,
  WorkerPhone,
} from '@vandrel/people/records';
import { quon } from '@vandrel/quon/quon';
import { compact, groupBy } from 'es-toolkit';

/**
 * The types of contacts, in display order. The first three belong to the person's account in the
 * portal.
 */
const contactTypes = [
  'userPhonePrimary',
  'userPhoneSecondary',
  'userEmail',
  'mobilePhone',
  'fax',
  'homePhone',
  'pager',
  'personalEmail',
  'workEmail',
  'workPhone',
] as const;
export type ContactType = (typeof contactTypes)[number];

interface Contact {
  type: ContactType;
  phone?: string;
  email?: string;
}

export function phoneText(phone: Phone | null | undefined): string | undefined {
  const digits = digitsOf(phone);
  if (!digits) return undefined;
  const extension = phone?.subscriberExtension?.trim();
  return quon.formats.phone.display(digits) + (extension ? ` x${extension}` : '');
}

const phoneTypes: Partial<Record<WorkerPhone['type'], ContactType>> = {
  MOBILE: 'mobilePhone',
  FAX: 'fax',
  PAGER: 'pager',
};

export function contactsIn(
  worker: WorkerCommunication | undefined,
  user: UserCommunication | undefined,
): [ContactType, Contact[]][] {
  const { telecom, email } = user ?? {};
  const all: Contact[] = [
    { type: 'userPhonePrimary', phone: phoneText(telecom?.primary) },
    { type: 'userPhoneSecondary', phone: phoneText(telecom?.secondary) },
    { type: 'userEmail', email: email?.primary?.emailAddress?.trim() },
    ...compact(worker?.telecom ?? []).map((phone) => ({
      type:
        phoneTypes[phone.type] ??
        (phone.usageType === 'WORK' ? ('workPhone' as const) : ('homePhone' as const)),
      phone: phoneText(phone),
    })),
    ...emailsIn(worker).map(({ usageType, emailAddress }) => ({
      type: usageType === 'WORK' ? ('workEmail' as const) : ('personalEmail' as const),
      email: emailAddress?.trim(),
    })),
  ];
  const known = groupBy(
    all.filter(({ phone, email: address }) => phone || address),
    ({ type }) => type,
  );
  return contactTypes.flatMap((type) => (known[type] ? [[type, known[type]]] : []));
}

/** A link that calls the number. The extension is left out, because it has to be dialed by hand. */
export const PhoneLink = ({ phone }: { phone: string }) => (
  <a href={`tel:${phone.replace(/ x.*$/, '').replace(/[^+\d]/g, '')}`}>{phone}</a>
);

/** A link that writes an email. If the text isn't a valid address, it is shown without a link. */
export const EmailLink = ({ email }: { email: string }) =>
  /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) ? (
    <a
      href={`mailto:${encodeURIComponent(email).replace('%40', '@')}`}
      target="_blank"
      rel="noopener noreferrer"
    >
      {email}
    </a>
  ) : (
    email
  );
