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
  type Charge,
  type ChargeChoices,
  type ChargeForm,
  classCodesIn,
  classCodeText,
  lastDayOf,
  localOptions,
  optionOf,
  shiftText,
  stateName,
} from './charge-form';

interface ChargeFieldsProps {
  edit: EditBase<any>;
  lists: ChargeChoices;
  earliestStart?: string;
}

export const DateRangeFields = observer(function DateRangeFields({
  edit,
  earliestStart,
}: Omit<ChargeFieldsProps, 'lists'>) {
  const text = useText<Key>();
  const dates = useDates();
  const { startDate } = edit.value as ChargeForm;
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
export const ChargeFields = observer(function ChargeFields({ edit, lists }: ChargeFieldsProps) {
  const text = useText<Key>();
  const { taxStates, taxLocals, shifts, workersCompClassCodes } = lists;
  const { locals, state } = edit.value as ChargeForm;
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
export const ChargeFacts = observer(function ChargeFacts({
  charge,
  children,
}: {
  charge: Charge;
  children?: React.ReactNode;
}) {
  const dates = useDates();
  const { startDate, taxStates, taxLocals, shift, workerCompClassCode } = charge;
  return (
    <Facts>
      {children}
      <Fact label="company.charge.starts">{dates.day(startDate)}</Fact>
      <Fact label="company.charge.ends">{dates.day(lastDayOf(charge))}</Fact>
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
