import { useDates } from '@vandrel/framework/kit/dates';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { figureText, qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { amountOf, type PayAdjustmentType, rateOf, unitsIn } from '@vandrel/time/pay-adjustments';
import { firstOpenDay } from '@vandrel/time/periods';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { whereAsked } from '../where-asked';
import { WhereLine } from '../where-line';
import type { AdjustmentForm } from './adjustment-form';

export const AdjustmentFields = observer(function AdjustmentFields({ form }: { form: AdjustmentForm<any> }) {
  const text = useText<Key>();
  const dates = useDates();
  const { edit, type, types, isNew, opened, levels, where, choose } = form;
  const value = edit.value!;
  const { user, preference } = opened.card;
  const first = firstOpenDay(user);
  return (
    <>
      {isNew ? (
        <QelField
          {...edit.field('type')}
          onChange={choose}
          label={text('app.time.adjustments.type')}
          required
          error={text('app.time.adjustments.typeMissing')}
          empty={text('app.time.adjustments.choose')}
          options={types.map(({ PayAdjustmentID, PayAdjustmentName }) => [PayAdjustmentID, PayAdjustmentName])}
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
          label={text('app.time.adjustments.date')}
          required
          error={text('app.time.adjustments.dateMissing', first && dates.day(first))}
          autoId="payAdjustment.day"
        >
          {(control) => <input {...control} type="date" min={first} />}
        </QelField>
      )}
      <QelFigureField
        {...edit.field('units')}
        label={type?.UseFormula ? text('app.time.adjustments.units', type.UnitLabel) : text('app.time.adjustments.amount')}
        required
        error={text(type?.UseFormula ? 'app.time.adjustments.unitsMissing' : 'app.time.adjustments.amountMissing')}
        read={type && ((entered) => unitsIn(entered, type))}
        autoId="payAdjustment.amount"
      />
      {type && <Total form={form} type={type} />}
      <WhereLine
        levels={levels.value}
        details={where}
        preference={preference}
        autoId="payAdjustment.where"
        onChange={() => edit.ask('vandrel.app.time.employee.drawers.LaborLevelPickerDrawer', whereAsked(where, value.day))}
      />
      <QelField {...edit.field('note')} rows={3} label={text('app.time.adjustments.note')} autoId="payAdjustment.note" />
    </>
  );
});

/** What it will come to. What counts in the end is the service’s figure. */
const Total = observer(function Total({ form, type }: { form: AdjustmentForm<any>; type: PayAdjustmentType }) {
  const text = useText<Key>();
  const units = unitsIn(form.edit.value!.units, type);
  const draw = (override: number) => {
    const rate = type.UseFormula ? rateOf(type, override) : undefined;
    const total = units && amountOf(type, units, override);
    return (
      <p className="time-card-sum" data-vndlautoid="payAdjustment.total" aria-live="polite">
        <span>
          {text('app.time.adjustments.total')} {rate && <small>{text('app.time.adjustments.rate', `$${figureText(rate)}`)}</small>}
        </span>
        <strong>{total ? qelBigDecimalToCurrency(total) : units ? text('app.time.adjustments.totalLater') : '–'}</strong>
      </p>
    );
  };
  return type.UseEmpPayRate ? <QelLoad load={form.rate}>{draw}</QelLoad> : draw(0);
});
