import './specialist.css';
import { useController } from '@vandrel/framework/controller';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agentChatAction } from '@vandrel/quon/agent';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtExpandCollapseBehavior } from '@vandrel/zarnet/react/expand-collapse-behavior';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ContactText, EmailLink, PhoneLink, phoneOf } from '../../shared/contact-text';
import { loadSpecialist } from '../../shared/contacts';
import type { PlanCompany, Specialist } from '../../shared/records';
import { ids } from './ids';
import type { Key } from './texts/en';

interface SpecialistProps {
  specialist: Specialist | undefined;
}

/** The contact details of a company's own specialist. */
const Person = ({ name, phoneNumber, email }: Specialist) => (
  <>
    {name && <span>{name}</span>}
    <PhoneLink phoneNumber={phoneNumber} />
    <EmailLink email={email} />
  </>
);

/**
 * Shows whom a company can ask about its plan. If there is no specialist, it is a link to the chat.
 */
function SpecialistContact({ specialist = {} }: Partial<SpecialistProps>) {
  const text = useText<Key>();
  const { type, phoneNumber, email } = specialist;
  const isKnown = type === 'STRATEGIC' || type === 'HUB' || type === 'AICPA';
  return (
    <span
      className="form5500-contact"
      data-testid={testId(ids.COMPLIANCE.SPECIALIST, isKnown ? type : 'EVERYONE')}
    >
      {type === 'STRATEGIC' && <Person {...specialist} />}
      {isKnown && type !== 'STRATEGIC' && (
        <>
          <PhoneLink phoneNumber={phoneNumber} />
          <EmailLink email={email} />
        </>
      )}
      {!isKnown && (
        <ZrtButton role="link" onClick={() => void agentChatAction.run()}>
          {text('retirement.compliance.container.annual.forms.5500.instructions.amendForm.chat')}
        </ZrtButton>
      )}
    </span>
  );
}

interface AskProps {
  company: PlanCompany;
  /** The text key that says what the specialist can do. */
  reasonText: string;
}

/** Tells the user to ask the specialist, as a return can't be changed here after it was sent. */
export const AskSpecialist = observer(function AskSpecialist({ company, reasonText }: AskProps) {
  const text = useText();
  const { load } = useController(() => loadOnce(() => loadSpecialist(company)));
  if (load.state === 'loading') return null;
  return (
    <p>
      {text(reasonText)} <SpecialistContact specialist={load.value} />
    </p>
  );
});

/** For users whose answers differ from the firm's data. Shows whom they can ask. */
export function PrereqSpecialistContact({ specialist = {} }: Partial<SpecialistProps>) {
  const text = useText<Key>();
  const { type, email = '' } = specialist;
  const phone = phoneOf(specialist);
  const tell = (words: string) => (
    <p>
      <ContactText text={words} specialist={specialist} />
    </p>
  );
  if (type === 'HUB')
    return tell(text('retirement.compliance.5500.prereqForm.dialog.hub.message', email, phone));
  if (type === 'AICPA')
    return tell(text('retirement.compliance.5500.prereqForm.dialog.aicpa.message', phone, email));
  if (type === 'STRATEGIC') return <OwnSpecialist specialist={specialist} />;
  return <p>{text('retirement.compliance.5500.prereqForm.dialog.other.message')}</p>;
}

function OwnSpecialist({ specialist }: { specialist: Specialist }) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <p>{text('retirement.compliance.5500.prereqForm.dialog.strategic.message')}</p>
      <ZrtButton role="link" aria-controls="expand-collapse-strategic">
        {text('retirement.compliance.5500.prereqForm.dialog.strategic.specialistButton')}
        <ZrtExpandCollapseBehavior
          open={isOpen}
          onZrtEventExpandCollapseChange={({ detail }) => setIsOpen(detail)}
        />
      </ZrtButton>
      <div id="expand-collapse-strategic" className="form5500-contact" hidden={!isOpen}>
        <Person {...specialist} />
      </div>
    </>
  );
}
