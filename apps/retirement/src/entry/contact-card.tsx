import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import { EmailLink, PhoneLink } from '../shared/contact-text';
import { loadSpecialist } from '../shared/contacts';
import type { PlanCompany } from '../shared/records';
import { ids } from './ids';

/** Shows whom the company can ask about its plan. Hidden if there are no contact details. */
export const ContactCard = observer(function ContactCard({ company }: { company: PlanCompany }) {
  const { load } = useController(() => loadOnce(() => loadSpecialist(company)));
  const { type, name, phoneNumber, email } = load.value ?? {};
  if (!phoneNumber && !email) return null;
  return (
    <QelCard
      autoId={ids.RETIREMENT_DASHBOARD.CONTACT}
      header={type === 'STRATEGIC' ? 'retirement.contact.own' : 'retirement.contact'}
    >
      <Facts>
        <Fact label="retirement.contact.name">{name}</Fact>
        <Fact label="retirement.contact.phone">
          {phoneNumber && <PhoneLink phoneNumber={phoneNumber} />}
        </Fact>
        <Fact label="retirement.contact.email">{email && <EmailLink email={email} />}</Fact>
      </Facts>
    </QelCard>
  );
});
