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
type ContactType = (typeof contactTypes)[number];

interface Contact {
  type: ContactType;
  phone?: string;
  email?: string;
}
interface ContactGroup {
  type: ContactType;
  contacts: Contact[];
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
const phoneTypeOf = ({ type, usageType }: WorkerPhone): ContactType =>
  phoneTypes[type] ?? (usageType === 'WORK' ? 'workPhone' : 'homePhone');

/** Returns the contacts of a person by type, without the types for which there is none. */
export function contactsIn(
  worker: WorkerCommunication | undefined,
  user: UserCommunication | undefined,
): ContactGroup[] {
  const { telecom, email } = user ?? {};
  const all: Contact[] = [
    { type: 'userPhonePrimary', phone: phoneText(telecom?.primary) },
    { type: 'userPhoneSecondary', phone: phoneText(telecom?.secondary) },
    { type: 'userEmail', email: email?.primary?.emailAddress?.trim() },
    ...compact(worker?.telecom ?? []).map((phone) => ({
      type: phoneTypeOf(phone),
      phone: phoneText(phone),
    })),
    ...emailsIn(worker).map(({ usageType, emailAddress }) => ({
      type: usageType === 'WORK' ? ('workEmail' as const) : ('personalEmail' as const),
      email: emailAddress?.trim(),
    })),
  ];
  const entered = all.filter((contact) => contact.phone || contact.email);
  const byType = groupBy(entered, ({ type }) => type);
  return contactTypes
    .map((type) => ({ type, contacts: byType[type] ?? [] }))
    .filter(({ contacts }) => contacts.length > 0);
}

/** A link that calls the number. The extension is left out, because it has to be dialed by hand. */
export function PhoneLink({ phone }: { phone: string }) {
  const withoutExtension = phone.replace(/ x.*$/, '');
  const digits = withoutExtension.replace(/[^+\d]/g, '');
  return <a href={`tel:${digits}`}>{phone}</a>;
}

/** A link that writes an email. If the text isn't a valid address, it is shown without a link. */
export function EmailLink({ email }: { email: string }) {
  const isValid = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email);
  if (!isValid) return email;
  const address = encodeURIComponent(email).replace('%40', '@');
  return (
    <a href={`mailto:${address}`} target="_blank" rel="noopener noreferrer">
      {email}
    </a>
  );
}
