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
  const known = compact([phone, email]).map(escapeRegExp);
  if (known.length === 0) return text;
  return text.split(new RegExp(`(${known.join('|')})`)).map((part, index) => {
    if (part === phone) return <PhoneLink key={index} {...specialist} />;
    return part === email ? <EmailLink key={index} {...specialist} /> : part;
  });
}
