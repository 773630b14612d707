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
  const phoneText = quon.formats.phone.display(phone ?? '');
  const dialedExtension = extension ? `,${extension}` : '';
  return (
    <div className="help-contact">
      <strong>{name}</strong>
      {title && <span>{text(title)}</span>}
      {phone && (
        <a href={`tel:${phone.replace(/[^+\d]/g, '')}${dialedExtension}`}>
          {extension ? text('help.contact.phone', phoneText, extension) : phoneText}
        </a>
      )}
      {email && <a href={`mailto:${email}`}>{email}</a>}
    </div>
  );
}
