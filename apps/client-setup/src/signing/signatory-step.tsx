import './signing-controller.css';
import { phonePattern } from '@vandrel/core/phone';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import {
  changedMeanwhileError,
  KnownRecord,
  markAsPartlySaved,
} from '@vandrel/framework/known-record';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { agreedTo } from '@vandrel/framework/notifications';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { formats } from '@vandrel/quon/formats';
import { compact, escapeRegExp, uniq } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { templateNames } from '../codes';
import { useSetupController } from '../frame/setup-controller';
import { TaskForm, useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import { AgreementBanner, loadAgreement } from './agreement-banner';
import { SignatoryReplacement } from './ask-whom-to-invite';
import { signingStatusOf } from './envelopes';
import {
  areOnePerson,
  contactNameOf,
  contactOf,
  formOf,
  otherSignatoryForm,
  payloadOf,
  type SignatoryForm,
} from './signatory';
import { type SignatoryAnswer, type SignatoryContact, signingService } from './signing-service';
import type { Key } from './texts/en';

interface SignatoryChoice extends SignatoryAnswer {
  titles: readonly string[];
  /** True if unsigned documents were already made for the previous signatory. */
  hasDocuments: boolean;
}

async function loadChoice(caid: string): Promise<SignatoryChoice> {
  const [signatory, titles = [], documents] = await Promise.all([
    signingService.signatory({ caid }),
    signingService.titles().catch(logAndSwallow('The signatory writes their title.')),
    signingService.documents({ caid, onlySelected: true }),
  ]);
  return {
    ...signatory,
    titles: titles.map(({ title }) => title),
    hasDocuments: documents.some((task) => !['unmade', 'signed'].includes(signingStatusOf(task))),
  };
}

/** The task in which the company chooses who signs. It has to accept the terms first. */
export const SignatoryStep = observer(function SignatoryStep() {
  const { company } = useTask();
  const { area } = useSetupController();
  const { load } = useController(() => loadOnce(() => loadAgreement(company.caid)));
  const agreement = load.value;
  const isTooEarly =
    agreement && !agreement.msaSigningComplete && !agreement.legalInformationComplete;
  const hidesAsterisks =
    area.templateName === templateNames.taxes &&
    isSwitchedOn('QUON_CSO_TAXES_HIDE_REQUIRED_FIELD_ASTERISKS');
  return (
    <div className="setup-signatory" data-unmarked={hidesAsterisks || undefined}>
      <AgreementBanner caid={company.caid} />
      {load.state !== 'loading' && !isTooEarly && <AgreementSignatoryStep />}
    </div>
  );
});

export function AgreementSignatoryStep() {
  const { company } = useTask();
  const { load } = useController(() => loadOnce(() => loadChoice(company.caid)));
  const replacement = inject(SignatoryReplacement);
  const [isReplaced] = useState(replacement.wantedBy === company.caid);
  useEffect(
    () => () => {
      replacement.wantedBy = undefined;
    },
    [replacement],
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
      {(choice) => <SignatoryFields choice={choice} isReplaced={isReplaced} />}
    </QelLoad>
  );
}

interface SignatoryFieldsProps {
  choice: SignatoryChoice;
  /** True if the user has asked to replace the signatory. The form is then empty. */
  isReplaced: boolean;
}

function SignatoryFields({ choice, isReplaced }: SignatoryFieldsProps) {
  const text = useText<Key>();
  const { company } = useTask();
  const { contacts = {}, current, titles } = choice;
  const storedForm = formOf(choice);
  const edit = useController(() => {
    // All fields are compared as one value. Merging two changes could give a signatory the title of
    // another.
    const signerIn = (form: SignatoryForm) => ({ signer: payloadOf(company.caid, form, contacts) });
    const knownSigner = new KnownRecord(signerIn(storedForm));
    const form = new EditForm<SignatoryForm>({
      start: isReplaced ? otherSignatoryForm : storedForm,
      // The title is cleared when another person is chosen.
      perChoice: () => ({ who: { title: '' } }),
      isStored: current !== undefined && !isReplaced,
      about: company.name,
      save: async (value) => {
        const chosenSigner = signerIn(value);
        // Only the spelling differs, such as that of a phone number.
        if (knownSigner.has(chosenSigner)) return;
        const presentChoice = await loadChoice(company.caid);
        const presentForm = formOf(presentChoice);
        // A colleague has chosen another signatory in the meantime. Documents may already exist for
        // that person.
        const { isDisputed } = knownSigner.catchUp(signerIn(presentForm), chosenSigner);
        if (isDisputed) throw changedMeanwhileError();
        const isConfirmed = !presentChoice.hasDocuments || (await agreedToChange());
        if (!isConfirmed) {
          form.change(presentForm);
          throw new UserCancellationError('The signatory stays.');
        }
        await knownSigner.send(chosenSigner, async () => {
          await measured(
            'CO_Taxes New Signer Stage Save',
            { category: 'CsoTaxesApp', tags: ['view', 'save', 'signatory'] },
            () => signingService.saveSignatory({ caid: company.caid }, chosenSigner.signer),
          );
          if (!presentChoice.hasDocuments) return;
          await signingService.makeEnvelopes({ caid: company.caid }).catch((error) => {
            throw markAsPartlySaved(error);
          });
        });
      },
    });
    return form;
  });
  const { purchaser, mainContact } = contacts;
  const isMainContactListed = storedForm.who === 'main' || !areOnePerson(contacts);
  const options = compact([
    purchaser && {
      value: 'purchaser',
      header: contactNameOf(purchaser) || text('setup.signatory.purchaser'),
      description: 'setup.signatory.signsHere',
      autoId: `${id}.radio.purchaser`,
    },
    mainContact &&
      isMainContactListed && {
        value: 'main',
        header: contactNameOf(mainContact) || text('setup.signatory.mainContact'),
        autoId: `${id}.radio.inviteMain`,
        headerId: `${id}.mainContact.name`,
        ...descriptionOf(mainContact),
      },
    {
      value: 'other',
      header: 'setup.signatory.other',
      description: 'setup.signatory.invited',
      autoId: `${id}.radio.inviteAnother`,
    },
  ]);
  const allTitles = uniq(compact([current?.title, ...titles]));
  const titleOptions = allTitles.map((title) => [title, title] as const);
  return (
    <TaskForm edit={edit}>
      {(form) => (
        <StepCard header={options.length > 1 ? undefined : 'setup.signatory.who'}>
          {options.length > 1 && (
            <fieldset className="setup-fields">
              <legend>{text('setup.signatory.who')}</legend>
              <QelVisualPickerGroup
                {...edit.field('who')}
                columns={1}
                required
                error="setup.signatory.whoMissing"
                options={options}
              />
            </fieldset>
          )}
          {form.who === 'other' && (
            <>
              <QelField
                {...edit.field('firstName')}
                autoId={`${id}.inputContainer.firstName`}
                label="setup.contact.firstName"
                required
                error="setup.contact.firstNameMissing"
              >
                {(control) => (
                  <input
                    {...control}
                    maxLength={maxNameLength}
                    {...autoIdProps(`${id}.input.firstName`)}
                  />
                )}
              </QelField>
              <QelField
                {...edit.field('lastName')}
                autoId={`${id}.inputContainer.lastName`}
                label="setup.contact.lastName"
                required
                error="setup.contact.lastNameMissing"
              >
                {(control) => (
                  <input
                    {...control}
                    maxLength={maxNameLength}
                    {...autoIdProps(`${id}.input.lastName`)}
                  />
                )}
              </QelField>
              <QelField
                {...edit.field('emailAddress')}
                autoId={`${id}.inputContainer.emailAddress`}
                type="email"
                label="setup.contact.email"
                required
                error="setup.contact.emailWrong"
              />
              <QelField
                {...edit.field('emailConfirm')}
                autoId={`${id}.inputContainer.emailConfirm`}
                label="setup.signatory.emailConfirm"
                required
                error="setup.signatory.emailDiffers"
              >
                {(control) => (
                  <input
                    {...control}
                    type="email"
                    pattern={escapeRegExp(form.emailAddress)}
                    {...autoIdProps(`${id}.input.emailConfirm`)}
                  />
                )}
              </QelField>
              <QelField
                {...edit.field('phoneNumber')}
                autoId={`${id}.inputContainer.phoneNumber`}
                label="setup.contact.phone"
                required
                error="setup.contact.phoneWrong"
              >
                {(control) => (
                  <input
                    {...control}
                    type="tel"
                    pattern={phonePattern}
                    {...autoIdProps(`${id}.input.phoneNumber`)}
                  />
                )}
              </QelField>
            </>
          )}
          {(contactOf(form, contacts) || form.who === 'other') && (
            <QelField
              {...edit.field('title')}
              autoId={`${id}.inputContainer.selectedTitle`}
              label="setup.signatory.title"
              required
              error="setup.signatory.titleMissing"
              {...(titles.length > 0 && {
                empty: 'setup.signatory.select',
                options: titleOptions,
              })}
            />
          )}
        </StepCard>
      )}
    </TaskForm>
  );
}

const id = 'vandrel.cso.productdoc.signatory';
/** The documents have no room for longer names. */
const maxNameLength = 35;
/** Shows how the contact can be reached, if that is known. */
function descriptionOf({ emailAddress, phoneNumber }: SignatoryContact) {
  if (!emailAddress && !phoneNumber) return { description: 'setup.signatory.invited' };
  return {
    children: (
      <>
        {emailAddress && <span {...autoIdProps(`${id}.mainContact.email`)}>{emailAddress}</span>}
        {phoneNumber && (
          <span {...autoIdProps(`${id}.mainContact.phone`)}>
            {formats.phone.display(phoneNumber)}
          </span>
        )}
      </>
    ),
  };
}

/** Asks before the signatory changes, because unsigned documents then have to be created again. */
const agreedToChange = () =>
  agreedTo({
    id: `${id}.dialog.msa.confirmation`,
    header: 'setup.signatory.changed',
    text: 'setup.signatory.changed.text',
    yes: 'qel.core.label.continue',
  });
