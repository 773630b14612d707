import { matches } from '@vandrel/core/validators';
import { useAgnosticForm } from '@vandrel/quon/forms';
import { useTracker } from '@vandrel/quon/hooks';
import { queryClient } from '@vandrel/quon/query-client';
import { quon } from '@vandrel/quon/quon';
import { useDirtyPrompt } from '@vandrel/quon/view/dirty-prompt';
import { ErrorDialog } from '@vandrel/quon/view/error-dialog';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtFormField } from '@vandrel/zarnet/react/form-field';
import { ZrtFormStatus } from '@vandrel/zarnet/react/form-status';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { useId, useState } from 'react';
import { type Contact, contactQuery, saveContact, type Worker } from './remote';
import { text } from './texts/texts';

interface ContactFormProps {
  worker: Worker;
  contact: Contact;
  onSaved(): void;
  onCancel(): void;
}

const relations = ['partner', 'parent', 'friend'] as const;

/** Moves the focus into the form. It waits until the container has drawn the field. */
const takeFocus = (field: HTMLElement | null) => void setTimeout(() => field?.focus());

export function ContactForm({ worker, contact, onSaved, onCancel }: ContactFormProps) {
  const [form, { busy }] = useAgnosticForm({
    inputs: { phone: matches(/^\D*(\d\D*){10}$/, text('phoneDigits')) },
  });
  // Marks the form as changed from the start, so that the user is asked before they leave it in any
  // way.
  const { setIsDirty } = useDirtyPrompt(true);
  const [unsaved, setUnsaved] = useState<Contact>();
  const tracker = useTracker();
  const id = useId();

  const save = async (changed: Contact) => {
    const saved = await saveContact(worker, changed);
    queryClient.setQueryData(contactQuery(worker).queryKey, saved);
    setIsDirty(false);
    onSaved();
  };
  const submit = async ({ name, relation, phone }: Record<string, any>) => {
    const changed: Contact = { name, relation, phone: quon.formats.phone.save(phone) };
    try {
      await save(changed);
    } catch (error) {
      tracker.error(error);
      setUnsaved(changed);
    }
  };

  return (
    <ZrtFormStatus onZrtEventFormStatusChange={({ detail }) => setIsDirty(detail.dirty)}>
      <form className="quon-layout-macro-col-one" {...form(submit)}>
        <ZrtFormField>
          <ZrtInputContainer>
            <label slot="label" htmlFor={`${id}-name`} className="required">
              {text('name')}
            </label>
            <input
              ref={takeFocus}
              id={`${id}-name`}
              name="name"
              defaultValue={contact.name}
              required
              maxLength={60}
              autoComplete="off"
            />
          </ZrtInputContainer>
        </ZrtFormField>
        <ZrtFormField>
          <ZrtInputContainer>
            <label slot="label" htmlFor={`${id}-relation`}>
              {text('relation')}
            </label>
            <select id={`${id}-relation`} name="relation" defaultValue={contact.relation}>
              {relations.map((relation) => (
                <option key={relation} value={relation}>
                  {text(relation)}
                </option>
              ))}
            </select>
          </ZrtInputContainer>
        </ZrtFormField>
        <ZrtFormField>
          <ZrtInputContainer>
            <label slot="label" htmlFor={`${id}-phone`} className="required">
              {text('phone')}
            </label>
            <input
              id={`${id}-phone`}
              name="phone"
              type="tel"
              defaultValue={quon.formats.phone.display(contact.phone)}
              required
              autoComplete="off"
            />
          </ZrtInputContainer>
        </ZrtFormField>
        <div className="zrt-button-group">
          <ZrtButton data-variant="tertiary" onClick={onCancel}>
            {text('cancel')}
          </ZrtButton>
          <ZrtButton type="submit" data-variant="primary" aria-busy={busy}>
            {text('save')}
          </ZrtButton>
        </div>
      </form>
      {unsaved && (
        <ErrorDialog onRetry={() => save(unsaved)} onClose={() => setUnsaved(undefined)} />
      )}
    </ZrtFormStatus>
  );
}
