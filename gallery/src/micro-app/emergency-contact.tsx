import { useSuspenseQuery } from '@tanstack/react-query';
import { useBreakpoints, useDataCall, useTracker } from '@vandrel/quon/hooks';
import { quon } from '@vandrel/quon/quon';
import { QuonHeader } from '@vandrel/quon/react/header';
import { useDirtyPrompt } from '@vandrel/quon/view/dirty-prompt';
import type { ZrtButton as Button } from '@vandrel/zarnet/button';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type Ref, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { ContactForm } from './contact-form';
import { type Contact, contactQuery, sendTestMessage, type Worker } from './remote';
import { text } from './texts/texts';

export function EmergencyContact({ worker }: { worker: Worker }) {
  const { data: contact } = useSuspenseQuery(contactQuery(worker));
  const [isEditing, setIsEditing] = useState(false);
  const { runWithDirtyPrompt } = useDirtyPrompt();
  const tracker = useTracker();
  const editButton = useRef<Button>(null);

  const close = () => {
    flushSync(() => setIsEditing(false));
    // The form had the focus and is gone, so the focus moves to the edit button.
    editButton.current?.focus();
  };
  const finish = () => {
    tracker.event('contact-saved');
    close();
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
            onCancel={() => void runWithDirtyPrompt(close)}
          />
        ) : (
          <ContactDetails
            worker={worker}
            contact={contact}
            editButton={editButton}
            onEdit={() => setIsEditing(true)}
          />
        )}
      </div>
    </section>
  );
}

interface ContactDetailsProps {
  worker: Worker;
  contact: Contact;
  editButton: Ref<Button>;
  onEdit(): void;
}

function ContactDetails({ worker, contact, editButton, onEdit }: ContactDetailsProps) {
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
        <ZrtButton ref={editButton} onClick={onEdit}>
          {text('edit')}
        </ZrtButton>
      </div>
    </div>
  );
}
