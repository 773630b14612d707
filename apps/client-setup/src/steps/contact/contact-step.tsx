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

type Present = Awaited<ReturnType<MainContactEditor['present']>>;
interface Answer extends ContactPerson {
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
  const [contact] = useState(() => new MainContactEditor(task.company, task));
  const { load } = useController(() =>
    loadOnce(async () => ({ present: await contact.present() })),
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
      {({ present }) => <ContactForm contact={contact} present={present} />}
    </QelLoad>
  );
}

function ContactForm({ contact, present }: { contact: MainContactEditor; present: Present }) {
  const text = useText<Key>();
  const { company } = useTask();
  const edit = useController(
    () =>
      new EditForm<Answer>({
        start: { who: present ? 'present' : 'other', ...nobody },
        perChoice: ({ who }) => ({ who: who === 'changed' ? detailsOf(present) : nobody }),
        isStored: present !== undefined,
        about: company.name,
        save: ({ who, ...person }) => contact.nameContact(who === 'present' ? undefined : person),
      }),
  );
  const name = present && standardFormatName(present.firstName, present.lastName);
  return (
    <TaskForm edit={edit}>
      {({ who }) => (
        <StepCard>
          {present ? (
            <fieldset className="setup-fields">
              <legend>{text('setup.contact.who')}</legend>
              <QelVisualPickerGroup
                {...edit.field('who')}
                columns={2}
                options={[
                  {
                    value: 'present',
                    header: present.isUser
                      ? text('setup.contact.me', name)
                      : name || text('setup.contact.present'),
                    description: [present.email, formats.phone.display(present.phone)]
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
