import './charges.css';
import type { EditBase } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import {
  classCodesIn,
  classCodeText,
  type JobOrAssignment,
  type JobOrAssignmentChoices,
  type JobOrAssignmentForm,
  lastDayOf,
  localOptions,
  optionOf,
  shiftText,
  stateName,
} from './job-or-assignment-form';

interface JobOrAssignmentFieldsProps {
  edit: EditBase<any>;
  lists: JobOrAssignmentChoices;
  earliestStart?: string;
}

export const DateRangeFields = observer(function DateRangeFields({
  edit,
  earliestStart,
}: Omit<JobOrAssignmentFieldsProps, 'lists'>) {
  const text = useText<Key>();
  const dates = useDates();
  const { startDate } = edit.value as JobOrAssignmentForm;
  const startError =
    earliestStart && startDate
      ? text('company.charge.startWrong', dates.day(earliestStart))
      : text('company.charge.startMissing');
  return (
    <>
      <QelField
        {...edit.field('startDate')}
        label="company.charge.starts"
        required
        error={startError}
      >
        {(control) => <input {...control} type="date" min={earliestStart} />}
      </QelField>
      <QelField
        {...edit.field('endDate')}
        label="company.charge.ends"
        error="company.charge.endWrong"
      >
        {(control) => <input {...control} type="date" min={startDate} />}
      </QelField>
    </>
  );
});

/**
 * The fields of a job or labor assignment that say how its pay is taxed and insured, and how much a
 * shift adds.
 */
export const JobOrAssignmentFields = observer(function ChargeFields({
  edit,
  lists,
}: JobOrAssignmentFieldsProps) {
  const text = useText<Key>();
  const { taxStates, taxLocals, shifts, workersCompClassCodes } = lists;
  const { locals, state } = edit.value as JobOrAssignmentForm;
  const none = text('company.charge.none');
  return (
    <>
      {taxStates.length > 0 && (
        <QelField
          {...edit.field('state')}
          label="company.charge.state"
          empty={none}
          options={taxStates.map((taxState) => [taxState.stateType.id, stateName(taxState)])}
        />
      )}
      {taxLocals.length > 0 && (
        <div className="company-choice">
          <strong>{text('company.charge.locals')}</strong>
          <QelOptionSelector
            header="company.charge.locals"
            multiple
            options={localOptions(taxLocals)}
            value={locals.map(optionOf)}
            onApply={(options) =>
              edit.change({
                locals: options.map(({ id, displayName = '' }) => ({
                  id: id as string,
                  displayValue: displayName,
                })),
              })
            }
          />
        </div>
      )}
      {shifts.length > 0 && (
        <QelField
          {...edit.field('shift')}
          label="company.charge.shift"
          empty={none}
          options={sortBy(shifts, ['name']).map((one) => [one.primaryId.entityKey, shiftText(one)])}
        />
      )}
      {workersCompClassCodes.length > 0 && (
        <QelField
          {...edit.field('classCode')}
          label="company.charge.classCode"
          empty={none}
          options={classCodesIn(lists, state).map((one) => [
            one.classcode.entityId.entityKey,
            classCodeText(one),
          ])}
        />
      )}
    </>
  );
});

/** Shows the same data for users who can't change it. */
export const JobOrAssignmentFacts = observer(function ChargeFacts({
  record,
  children,
}: {
  record: JobOrAssignment;
  children?: React.ReactNode;
}) {
  const dates = useDates();
  const { startDate, taxStates, taxLocals, shift, workerCompClassCode } = record;
  return (
    <Facts>
      {children}
      <Fact label="company.charge.starts">{dates.day(startDate)}</Fact>
      <Fact label="company.charge.ends">{dates.day(lastDayOf(record))}</Fact>
      <Fact label="company.charge.state">{taxStates && stateName(taxStates)}</Fact>
      <Fact label="company.charge.locals">
        {taxLocals?.map(({ displayValue }) => displayValue).join(', ')}
      </Fact>
      <Fact label="company.charge.shift">{shift && shiftText(shift)}</Fact>
      <Fact label="company.charge.classCode">
        {workerCompClassCode && classCodeText(workerCompClassCode)}
      </Fact>
    </Facts>
  );
});
