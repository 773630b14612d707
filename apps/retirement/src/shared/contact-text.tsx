import { quon } from '@vandrel/quon/quon';
import { compact, escapeRegExp } from 'es-toolkit';
import type { Specialist } from './records';

export const phoneOf = ({ phoneNumber }: Specialist): string =>
  phoneNumber ? quon.formats.phone.display(`${phoneNumber}`) : '';

export const PhoneLink = ({ phoneNumber }: Specialist) =>
  phoneNumber && (
    <a href={`tel:${`${phoneNumber}`.replace(/[^\d+]/g, '')}`}>{phoneOf({ phoneNumber })}</a>
  );

export const EmailLink = ({ email }: Specialist) =>
  email && <a href={`mailto:${encodeURIComponent(email).replace('%40', '@')}`}>{email}</a>;

interface ReachableProps {
  /** A text (not a text key) that contains the specialist's phone number or email address. */
  text: string;
  specialist: Specialist;
}

/** Shows the text, and turns the phone number and the email address into links. */
export function ContactText({ text, specialist }: ReachableProps) {
  const phone = phoneOf(specialist);
  const { email } = specialist;
  const contacts = compact([phone, email]).map(escapeRegExp);
  if (contacts.length === 0) return text;
  // As the expression is in parentheses, `split` returns the contacts, too.
  const parts = text.split(new RegExp(`(${contacts.join('|')})`));
  return parts.map((part, index) => {
    if (part === phone) return <PhoneLink key={index} {...specialist} />;
    if (part === email) return <EmailLink key={index} {...specialist} />;
    return part;
  });
}
