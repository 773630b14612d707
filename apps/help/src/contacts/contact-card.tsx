import './contacts.css';
import { useText } from '@vandrel/framework/locale';
import { quon } from '@vandrel/quon/quon';
import type { Contact } from './contacts';

export function ContactCard({
  contact: { name, title, phone, extension, email },
}: {
  contact: Contact;
}) {
  const text = useText();
  const readable = quon.formats.phone.display(phone ?? '');
  return (
    <div className="help-contact">
      <strong>{name}</strong>
      {title && <span>{text(title)}</span>}
      {phone && (
        <a href={`tel:${phone.replace(/[^+\d]/g, '')}${extension ? `,${extension}` : ''}`}>
          {extension ? text('help.contact.phone', readable, extension) : readable}
        </a>
      )}
      {email && <a href={`mailto:${email}`}>{email}</a>}
    </div>
  );
}
