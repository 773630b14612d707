import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { specialistOf } from '../shared/contacts';
import type { PlanCompany } from '../shared/records';
import { ids } from './ids';
import type { Key } from './texts/en';

/** Whom the company can ask about its plan. Where nobody is named, there is no card. */
export const ContactCard = observer(function ContactCard({ company }: { company: PlanCompany }) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => specialistOf(company)));
  const { type, name, phoneNumber, email } = load.value ?? {};
  if (!phoneNumber && !email) return null;
  return (
    <QelCard
      autoId={ids.RETIREMENT_DASHBOARD.CONTACT}
      header={text(type === 'STRATEGIC' ? 'retirement.contact.own' : 'retirement.contact')}
    >
      <Facts>
        <Fact label="retirement.contact.name">{name}</Fact>
        <Fact label="retirement.contact.phone">
          {phoneNumber && <a href={`tel:${phoneNumber.replace(/[^\d+]/g, '')}`}>{quon.formats.phone.display(phoneNumber)}</a>}
        </Fact>
        <Fact label="retirement.contact.email">
          {email && <a href={`mailto:${encodeURIComponent(email).replace('%40', '@')}`}>{email}</a>}
        </Fact>
      </Facts>
    </QelCard>
  );
});
