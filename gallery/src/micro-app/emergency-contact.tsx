import { useSuspenseQuery } from '@tanstack/react-query';
import { useBreakpoints, useDataCall, useTracker } from '@vandrel/quon/hooks';
import { quon } from '@vandrel/quon/quon';
import { QuonHeader } from '@vandrel/quon/react/header';
import { useDirtyPrompt } from '@vandrel/quon/view/dirty-prompt';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { useState } from 'react';
import { ContactForm } from './contact-form';
import { type Contact, contactQuery, sendTestMessage, type Worker } from './remote';
import { text } from './texts/texts';

export function EmergencyContact({ worker }: { worker: Worker }) {
  const { data: contact } = useSuspenseQuery(contactQuery(worker));
  const [isEditing, setIsEditing] = useState(false);
  const { runWithDirtyPrompt } = useDirtyPrompt();
  const tracker = useTracker();

  const finish = () => {
    tracker.event('contact-saved');
    setIsEditing(false);
  };
  return (
    <section className="zrt-container">
      <QuonHeader>
        <h3 slot="caption">{text('title')}</h3>
        <span slot="description">{text('description')}</span>
      </QuonHeader>
      <div className="zrt-container-content">
        {isEditing ? (
          <ContactForm
            worker={worker}
            contact={contact}
            onSaved={finish}
            onCancel={() => void runWithDirtyPrompt(() => setIsEditing(false))}
          />
        ) : (
          <ContactDetails worker={worker} contact={contact} onEdit={() => setIsEditing(true)} />
        )}
      </div>
    </section>
  );
}

function ContactDetails({ worker, contact, onEdit }: { worker: Worker; contact: Contact; onEdit(): void }) {
  const [send, isSending, error, sent] = useDataCall(sendTestMessage, { initialLoading: false });
  const [ref, isNarrow] = useBreakpoints(['--quon-breakpoint-sheep']);
  return (
    <div ref={ref} className="quon-layout-macro-col-one">
      <p>
        {contact.name}, {text(contact.relation)}
        {isNarrow ? <br /> : ' · '}
        {quon.formats.phone.display(contact.phone)}
      </p>
      {error && <p role="alert">{text('notSent')}</p>}
      {sent && !error && <p role="status">{text('sent', { name: contact.name })}</p>}
      <div className="zrt-button-group">
        <ZrtButton data-variant="tertiary" aria-busy={isSending} onClick={() => send(worker)}>
          {text('test')}
        </ZrtButton>
        <ZrtButton onClick={onEdit}>{text('edit')}</ZrtButton>
      </div>
    </div>
  );
}
