import { addressText } from '@vandrel/company/address';
import { AddressFields } from '@vandrel/company/address-fields';
import { TaxId } from '@vandrel/company/tax-id';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import { TaskForm, useTask } from '../../frame/task';
import { StepCard } from '../step-card';
import type { Key as CommonKey } from '../storing/texts/en';
import { LegalInformationEditor, type LegalInformationForm } from './legal-information-editor';
import type { Key } from './texts/en';

export function LegalStep() {
  const task = useTask();
  const [isCompletedByOther, setIsCompletedByOther] = useState(false);
  const { load } = useController(() =>
    loadOnce(async () => {
      const editor = new LegalInformationEditor(task.company, { isCompleted: task.isCompleted });
      return { editor, start: await editor.read() };
    }),
  );
  const showOthersEntries = async () => {
    setIsCompletedByOther(true);
    await load.reload();
  };
  return (
    <QelLoad load={load} skeleton={<QelSkeleton />}>
      {({ editor, start }) => (
        <div className="setup-stored">
          {isCompletedByOther && <QelAlert status="WARNING" text="setup.legal.other" />}
          <LegalForm
            key={`${editor.isCompleted}`}
            editor={editor}
            start={start}
            onCompletedByOther={showOthersEntries}
          />
        </div>
      )}
    </QelLoad>
  );
}

interface LegalFormProps {
  editor: LegalInformationEditor;
  start: LegalInformationForm;
  /**
   * Called if a colleague has completed the task in the meantime. Their entries can't be changed
   * any more.
   */
  onCompletedByOther(): Promise<void>;
}

function LegalForm({ editor, start, onCompletedByOther }: LegalFormProps) {
  const text = useText<Key | CommonKey>();
  const task = useTask();
  const { company } = task;
  const { isCompleted } = editor;
  const loadCurrent = async () => {
    const isCompletedMeanwhile = !isCompleted && task.isCompleted;
    if (!isCompletedMeanwhile) return editor.read();
    await onCompletedByOther();
    throw new UserCancellationError('It has been completed meanwhile.');
  };
  const edit = useController(
    () =>
      new EditForm<LegalInformationForm>({
        start,
        isStored: isCompleted,
        loadCurrent,
        save: editor.save,
        about: company.name,
      }),
  );
  const { demographics } = editor.storedInformation;
  const taxId = demographics.taxpayerIdNumber && (
    <Fact label="setup.legal.taxId">
      <TaxId {...demographics} lastDigitsText="setup.legal.taxIdEnds" />
    </Fact>
  );
  return (
    <TaskForm edit={edit}>
      {({ address, mailsToLegal, mailing }) => (
        <StepCard>
          {isCompleted ? (
            <Facts>
              <Fact label="setup.legal.name">{start.legalName}</Fact>
              <Fact label="setup.legal.dba">{start.dba}</Fact>
              {taxId}
              <Fact label="setup.legal.address">{addressText(start.address)}</Fact>
            </Facts>
          ) : (
            <>
              <QelField
                {...edit.field('legalName')}
                label="setup.legal.name"
                required
                error="setup.legal.nameMissing"
              />
              <QelField {...edit.field('dba')} label="setup.legal.dba" />
              {taxId && <Facts>{taxId}</Facts>}
              <fieldset className="setup-fields">
                <legend>{text('setup.legal.address')}</legend>
                <AddressFields
                  namePrefix="legal."
                  isCountryFixed
                  value={address}
                  storedAddress={start.address}
                  onFieldsChange={(fields) => edit.change({ address: { ...address, ...fields } })}
                />
              </fieldset>
            </>
          )}
          {isCompleted ? (
            <p className="setup-hint">
              {text(company.isInternalUser ? 'setup.final.staff' : 'setup.final.now')}
            </p>
          ) : (
            <QelAlert status="WARNING" text="setup.final.legal" />
          )}
          <QelCheck {...edit.field('mailsToLegal')} label="setup.legal.mailsToLegal" />
          {!mailsToLegal && (
            <fieldset className="setup-fields">
              <legend>{text('setup.legal.mailing')}</legend>
              <AddressFields
                namePrefix="mailing."
                value={mailing}
                storedAddress={start.mailing}
                onFieldsChange={(fields) => edit.change({ mailing: { ...mailing, ...fields } })}
              />
            </fieldset>
          )}
        </StepCard>
      )}
    </TaskForm>
  );
}
