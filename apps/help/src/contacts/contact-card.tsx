import './contacts.css';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { type Contact, readablePhone } from './contacts';

/** Somebody to call or to write to. */
export function ContactCard({ contact: { name, title, phone, extension, email } }: { contact: Contact }) {
  const text = useText();
  return (
    <div className="help-contact">
      <strong>{name}</strong>
      {title && <span>{text(title)}</span>}
      {phone && (
        <a href={`tel:${phone.replace(/\D/g, '')}${extension ? `,${extension}` : ''}`}>
          {extension ? text('help.contact.phone' satisfies Key, readablePhone(phone), extension) : readablePhone(phone)}
        </a>
      )}
      {email && <a href={`mailto:${email}`}>{email}</a>}
    </div>
  );
}
