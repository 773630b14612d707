import './contacts.css';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { workingCompany } from '@vandrel/framework/global-state';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { ContactCard } from './contact-card';
import type { CompanyContacts } from './contacts';

export const ContactInfo = observer(function ContactInfo({
  contacts,
}: {
  contacts: CompanyContacts;
}) {
  return contacts.contacts.map((contact) => (
    <ContactCard key={`${contact.title} ${contact.name}`} contact={contact} />
  ));
});

/** Tells users what information to have ready when they call or write. */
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

/** Tells users how to recognize messages and calls that only pretend to come from the firm. */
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

/**
 * The dialog for users with a problem: the support contacts, what information to have ready, and
 * what never to share.
 */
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
