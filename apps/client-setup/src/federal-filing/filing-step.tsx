import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelField, QelRadios } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import { TaskForm, useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import { DepositField, FilingStartField, TaxYearField } from './date-fields';
import { FederalFilingEditor } from './federal-filing-editor';
import { type FilingForm, isWageFormKnown, wageForm } from './filing-form';
import { LateFilingNotice } from './late-filing-notice';
import type { Key } from './texts/en';

export function FilingStep() {
  const { company } = useTask();
  const [editor] = useState(() => new FederalFilingEditor(company));
  const { load } = useController(() => loadOnce(() => editor.open()));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={5} />}>
      {(start) => <FilingAnswers editor={editor} start={start} />}
    </QelLoad>
  );
}

type Question = 'seasonalEmployer' | 'exemptFromFUTA' | 'needsToFile943' | 'oweMoreThan1000';

function FilingAnswers({ editor, start }: { editor: FederalFilingEditor; start: FilingForm }) {
  const text = useText<Key>();
  const { company } = useTask();
  const edit = useController(
    () =>
      new EditForm<FilingForm>({
        start,
        isStored: editor.isStored(start),
        loadCurrent: editor.loadCurrent,
        save: editor.save,
        about: company.name,
      }),
  );
  const ask = (name: Question) => (
    <YesOrNo
      name={name}
      value={edit.value[name]}
      onChange={(answer) => edit.change({ [name]: answer })}
    />
  );
  return (
    <TaskForm edit={edit}>
      {(form) => (
        <>
          <LateFilingNotice caid={company.caid} />
          <StepCard header="setup.filing.company">
            {ask('seasonalEmployer')}
            {ask('needsToFile943')}
            {!form.needsToFile943 && ask('oweMoreThan1000')}
            {ask('exemptFromFUTA')}
            {form.exemptFromFUTA && (
              <QelField
                {...edit.field('exemptFromFUTAReason')}
                label="setup.filing.reason"
                required
                error="setup.filing.reasonMissing"
                empty="setup.filing.choose"
                options={editor.reasons.map(({ exemptReasonName }) => [
                  exemptReasonName,
                  exemptReasonName,
                ])}
              />
            )}
          </StepCard>
          <StepCard
            header="setup.filing.since"
            description={
              isWageFormKnown(form) &&
              text('setup.filing.since.text', text(`setup.filing.form.${wageForm(form)}`))
            }
          >
            <FilingStartField edit={edit} form={form} dates={editor.dates} />
            <DepositField edit={edit} form={form} dates={editor.dates} />
            <TaxYearField edit={edit} form={form} dates={editor.dates} />
            <QelField {...edit.field('otherDetails')} label="setup.filing.others" rows={3} />
          </StepCard>
        </>
      )}
    </TaskForm>
  );
}

interface YesOrNoProps {
  name: Question;
  value: boolean | undefined;
  onChange(answer: boolean): void;
}

const codeOf = (answer: boolean) => (answer ? 'yes' : 'no');

const YesOrNo = ({ name, value, onChange }: YesOrNoProps) => (
  <QelRadios
    name={name}
    autoId={`vandrel.cso.taxes.federalFiling.${name}`}
    label={`setup.filing.${name}` satisfies Key}
    required
    error="setup.filing.answerMissing"
    value={value === undefined ? undefined : codeOf(value)}
    options={[
      ['yes', `setup.filing.${name}.yes` satisfies Key],
      ['no', `setup.filing.${name}.no` satisfies Key],
    ]}
    onChange={(answer) => onChange(answer === 'yes')}
  />
);
