import type { ContactPerson } from '@vandrel/company/contacts';
import { standardFormatName } from '@vandrel/core/person-name';
import { phonePattern } from '@vandrel/core/phone';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import { useState } from 'react';
import { TaskForm, useTask } from '../../frame/task';
import { StepCard } from '../step-card';
import { MainContactEditor } from './main-contact-editor';
import type { Key } from './texts/en';

type PresentContact = Awaited<ReturnType<MainContactEditor['load']>>;
interface ContactForm extends ContactPerson {
  /** `changed`: the same person with other details. */
  who: 'present' | 'changed' | 'other';
}

const nobody: ContactPerson = { firstName: '', lastName: '', email: '', phone: '' };
const detailsOf = ({
  firstName,
  lastName,
  email,
  phone,
}: ContactPerson = nobody): ContactPerson => ({
  firstName,
  lastName,
  email,
  phone: formats.phone.display(phone),
});

/** The task for the company's main contact. The firm asks this person if something is unclear. */
export function ContactStep() {
  const task = useTask();
  const [editor] = useState(() => new MainContactEditor(task.company, task));
  const { load } = useController(() =>
    loadOnce(async () => ({ presentContact: await editor.load() })),
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
      {({ presentContact }) => <ContactFields editor={editor} presentContact={presentContact} />}
    </QelLoad>
  );
}

interface ContactFieldsProps {
  editor: MainContactEditor;
  /** Undefined if the company has no main contact yet. */
  presentContact: PresentContact;
}

function ContactFields({ editor, presentContact }: ContactFieldsProps) {
  const text = useText<Key>();
  const { company } = useTask();
  const edit = useController(
    () =>
      new EditForm<ContactForm>({
        start: { who: presentContact ? 'present' : 'other', ...nobody },
        perChoice: ({ who }) => ({ who: who === 'changed' ? detailsOf(presentContact) : nobody }),
        isStored: presentContact !== undefined,
        about: company.name,
        save: ({ who, ...person }) => editor.save(who === 'present' ? undefined : person),
      }),
  );
  const presentHeader = () => {
    const name = standardFormatName(presentContact!.firstName, presentContact!.lastName);
    if (presentContact!.isUser) return text('setup.contact.me', name);
    return name || text('setup.contact.present');
  };
  return (
    <TaskForm edit={edit}>
      {({ who }) => (
        <StepCard>
          {presentContact ? (
            <fieldset className="setup-fields">
              <legend>{text('setup.contact.who')}</legend>
              <QelVisualPickerGroup
                {...edit.field('who')}
                columns={2}
                options={[
                  {
                    value: 'present',
                    header: presentHeader(),
                    description: [presentContact.email, formats.phone.display(presentContact.phone)]
                      .filter(Boolean)
                      .join(' · '),
                  },
                  {
                    value: 'changed',
                    header: 'setup.contact.changed',
                    description: 'setup.contact.changedText',
                  },
                  {
                    value: 'other',
                    header: 'setup.contact.other',
                    description: 'setup.contact.otherText',
                  },
                ]}
              />
            </fieldset>
          ) : (
            <p className="setup-hint">{text('setup.contact.nobody')}</p>
          )}
          {who !== 'present' && (
            <>
              <QelField
                {...edit.field('firstName')}
                label="setup.contact.firstName"
                required
                error="setup.contact.firstNameMissing"
              />
              <QelField
                {...edit.field('lastName')}
                label="setup.contact.lastName"
                required
                error="setup.contact.lastNameMissing"
              />
              <QelField
                {...edit.field('email')}
                type="email"
                label="setup.contact.email"
                required
                error="setup.contact.emailWrong"
              />
              <QelField
                {...edit.field('phone')}
                label="setup.contact.phone"
                required
                error="setup.contact.phoneWrong"
              >
                {(control) => <input {...control} type="tel" pattern={phonePattern} />}
              </QelField>
            </>
          )}
        </StepCard>
      )}
    </TaskForm>
  );
}
