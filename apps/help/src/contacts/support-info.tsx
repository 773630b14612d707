import './contacts.css';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { workingCompany } from '@vandrel/framework/global-state';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { ContactCard } from './contact-card';
import type { CompanyContacts } from './contacts';

/** The people whom a company may turn to. */
export const ContactInfo = observer(function ContactInfo({ contacts }: { contacts: CompanyContacts }) {
  return contacts.contacts.map((contact) => <ContactCard key={`${contact.title} ${contact.name}`} contact={contact} />);
});

/** What to have at hand when one calls or writes. */
function ContactSupport() {
  const text = useText<Key>();
  const company = workingCompany();
  return (
    <section>
      <h3>{text('help.support.title')}</h3>
      {company && <p>{text('help.support.number', company.displayId, company.displayName)}</p>}
      <p>{text('help.support.screen')}</p>
    </section>
  );
}

/** How to tell the firm from somebody who only says so. */
export function SecurityInfo() {
  const text = useText<Key>();
  return (
    <ul className="qel-security-info-content">
      <li>{text('help.security.password')}</li>
      <li>{text('help.security.messages')}</li>
      <li>{text('help.security.report')}</li>
    </ul>
  );
}

/** For whoever has trouble: whom to ask, what to say, and what never to say. */
export function ContactDialog({ data }: DialogProps<CompanyContacts>) {
  const text = useText<Key>();
  return (
    <DialogFrame title="help.trouble">
      <div className="help-trouble">
        <ContactInfo contacts={data} />
        <ContactSupport />
        <section>
          <h3>{text('help.security.title')}</h3>
          <SecurityInfo />
        </section>
      </div>
    </DialogFrame>
  );
}
