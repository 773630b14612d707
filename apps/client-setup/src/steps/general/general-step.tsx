import { IndustryPicker } from '@vandrel/company/industry-picker';
import type { CodedChoice } from '@vandrel/company/profile';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import { TaskForm, useTask } from '../../frame/task';
import { StepCard } from '../step-card';
import {
  GeneralInformationEditor,
  type GeneralInformationForm,
} from './general-information-editor';
import type { Key } from './texts/en';

export function GeneralStep() {
  const task = useTask();
  const [editor] = useState(() => new GeneralInformationEditor(task.company, task));
  const { load } = useController(() =>
    loadOnce(() => Promise.all([editor.read(), editor.businessTypes()])),
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
      {([start, types]) => <GeneralForm editor={editor} start={start} types={types} />}
    </QelLoad>
  );
}

interface GeneralFormProps {
  editor: GeneralInformationEditor;
  start: GeneralInformationForm;
  types: readonly CodedChoice[];
}

function GeneralForm({ editor, start, types }: GeneralFormProps) {
  const text = useText<Key>();
  const { company, isCompleted } = useTask();
  const edit = useController(
    () =>
      new EditForm<GeneralInformationForm>({
        start,
        isStored: isCompleted,
        loadCurrent: editor.read,
        save: editor.save,
        about: company.name,
      }),
  );
  return (
    <TaskForm edit={edit}>
      {(value) => (
        <StepCard>
          <IndustryPicker
            company={company}
            label="setup.general.industry"
            required
            error="setup.general.industryMissing"
            value={editor.industryOf(value)}
            onChange={(industry) => edit.change({ industry: editor.rememberIndustry(industry) })}
          />
          <div>
            <QelField
              {...edit.field('businessEntityType')}
              label="setup.general.companyType"
              required
              error="setup.general.companyTypeMissing"
              empty="setup.signatory.select"
              options={types.map(({ code, description }) => [code, description])}
            />
            <p className="setup-hint">{text('setup.general.companyTypeHint')}</p>
          </div>
          <div>
            <QelField
              {...edit.field('displayName')}
              label="setup.general.displayName"
              required={start.displayName !== ''}
              error="setup.general.displayNameMissing"
            >
              {(control) => <input {...control} maxLength={40} autoComplete="organization" />}
            </QelField>
            <p className="setup-hint">{text('setup.general.displayNameHint')}</p>
          </div>
        </StepCard>
      )}
    </TaskForm>
  );
}
