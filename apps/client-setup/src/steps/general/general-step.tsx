import type { WorkingCompany } from '@vandrel/company/identity';
import { type Choice, companyProfile, type IndustryType } from '@vandrel/company/profile';
import { rowsOf } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { FieldFrame, QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import type { Option } from '@vandrel/framework/kit/selector';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { Pages } from '@vandrel/framework/pages';
import { uniqBy } from 'es-toolkit';
import { useId, useState } from 'react';
import { TaskForm, useTask } from '../../frame/task';
import { StepCard } from '../step-card';
import { type General, GeneralInformation } from './general-information';
import type { Key } from './texts/en';

/** What a company is, and by which name it goes on screen. */
export function GeneralStep() {
  const { company, isCompleted } = useTask();
  const [information] = useState(() => new GeneralInformation(company, isCompleted));
  const { load } = useController(() => loadOnce(() => Promise.all([information.read(), information.businessTypes()])));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
      {([start, types]) => <GeneralForm information={information} start={start} types={types} />}
    </QelLoad>
  );
}

interface GeneralFormProps {
  information: GeneralInformation;
  start: General;
  types: readonly Choice[];
}

function GeneralForm({ information, start, types }: GeneralFormProps) {
  const text = useText<Key>();
  const { company, isCompleted } = useTask();
  const edit = useController(
    () => new EditForm<General>({ start, isStored: isCompleted, now: information.read, save: information.save, about: company.name }),
  );
  return (
    <TaskForm edit={edit}>
      {(value) => (
        <StepCard>
          <IndustryPicker
            company={company}
            value={information.industryOf(value)}
            onChange={(industry) => edit.change({ industry: information.choose(industry) })}
          />
          <QelField
            {...edit.field('businessEntityType')}
            label="setup.general.companyType"
            required
            error="setup.general.companyTypeMissing"
            empty=""
            options={types.map(({ code, description }) => [code, description])}
          />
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

interface IndustryOption extends Option {
  industry: IndustryType;
}
const optionOf = (industry: IndustryType): IndustryOption => ({
  id: industry.industryTypeId,
  displayName: industry.name,
  // Where nobody can tell, whoever opens it finds out.
  hasChildren: industry.hasChildren ?? true,
  industry,
});
/** The service may name one several times. */
const industriesOf = (ask: (search: string) => ReturnType<typeof companyProfile.industries>) =>
  new Pages<Option>(async ({ search }) => ({
    rows: uniqBy(rowsOf(await ask(search)), ({ name }) => name).map(optionOf),
    hasMore: false,
  }));

interface IndustryPickerProps {
  company: Pick<WorkingCompany, 'caid'>;
  value: IndustryType | undefined;
  onChange(industry: IndustryType): void;
}

/** Each industry holds narrower ones; any of them can be chosen, or be found by its name. */
function IndustryPicker({ company: { caid }, value, onChange }: IndustryPickerProps) {
  const id = useId();
  const industries = useController(() =>
    industriesOf((name) => (name ? companyProfile.narrowerIndustries({ caid, name }) : companyProfile.industries({ caid }))),
  );
  return (
    <FieldFrame id={id} className="qel-field" label="setup.general.industry" required>
      <QelProgressiveSelector
        header="setup.general.industry"
        pages={industries}
        below={({ industry }) => industriesOf(() => companyProfile.narrowerIndustries({ caid, parent: industry.industryTypeId }))}
        value={value ? [optionOf(value)] : []}
        onApply={([option]) => option && onChange((option as IndustryOption).industry)}
      />
    </FieldFrame>
  );
}
