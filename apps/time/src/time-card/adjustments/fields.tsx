import { useDates } from '@vandrel/framework/kit/dates';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { AdjustmentFigure, AdjustmentTotalLine } from '@vandrel/time/adjustment-fields';
import type { PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { firstOpenDay } from '@vandrel/time/periods';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { observer } from 'mobx-react-lite';
import { ChangeableWorkDetails } from '../changeable-work-details';
import { laborLevelPickerContext } from '../labor-level-picker-context';
import { NoteField } from '../note-field';
import type { Key } from '../texts/en';
import type { AdjustmentForm } from './adjustment-form';

export const AdjustmentFields = observer(function AdjustmentFields({
  form,
}: {
  form: AdjustmentForm<any>;
}) {
  const text = useText<Key | SharedKey>();
  const dates = useDates();
  const { edit, type, types, units, isNew, context, levels, workDetails, enterUnits } = form;
  const value = edit.value!;
  const { user, preference } = context.card;
  const firstDay = firstOpenDay(user);
  return (
    <>
      {isNew ? (
        <QelField
          {...edit.field('type')}
          value={type && `${type.PayAdjustmentID}`}
          label="app.time.adjustments.type"
          required
          error="app.time.adjustments.typeMissing"
          empty="app.time.adjustments.choose"
          options={types.map(({ PayAdjustmentID, PayAdjustmentName = '' }) => [
            PayAdjustmentID,
            PayAdjustmentName,
          ])}
          autoId="payAdjustment.type"
        />
      ) : (
        <p className="time-card-adjusted">
          <strong>{type?.PayAdjustmentName}</strong> {dates.day(value.day, 'weekday')}
        </p>
      )}
      {isNew && (
        <QelField
          {...edit.field('day')}
          label="app.time.adjustments.date"
          required
          error={text('app.time.adjustments.dateMissing', dates.day(firstDay))}
          autoId="payAdjustment.day"
        >
          {(control) => <input {...control} type="date" min={firstDay} />}
        </QelField>
      )}
      <AdjustmentFigure
        {...edit.field('units')}
        value={units}
        onChange={enterUnits}
        formula={type}
      />
      {type && <Total form={form} type={type} />}
      <ChangeableWorkDetails
        levels={levels.value}
        details={workDetails}
        preference={preference}
        autoId="payAdjustment.where"
        onClick={() =>
          edit.openDrawer(
            'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
            laborLevelPickerContext(workDetails, value.day),
          )
        }
      />
      <NoteField
        {...edit.field('note')}
        label="app.time.adjustments.note"
        autoId="payAdjustment.note"
      />
    </>
  );
});

const Total = observer(function Total({
  form,
  type,
}: {
  form: AdjustmentForm<any>;
  type: PayAdjustmentType;
}) {
  const draw = (overrideRate: number) => (
    <AdjustmentTotalLine formula={type} entered={form.units} overrideRate={overrideRate} />
  );
  return type.UseEmpPayRate ? <QelLoad load={form.rate}>{draw}</QelLoad> : draw(0);
});
