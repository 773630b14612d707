import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import { SumLine } from '../sum-line/sum-line';
import type { Key } from '../texts/en';
import { type AdjustmentFormula, dollarAmountOf, rateOf, unitsIn } from './pay-adjustments';

interface AdjustmentFigureProps {
  name: string;
  value: string;
  /** Missing until the user has chosen a type. */
  formula: AdjustmentFormula | undefined;
  onChange(value: string): void;
}

/**
 * The field for the units of an adjustment, such as miles, or for the amount itself.
 * `edit.field('units')` provides its other props.
 */
export function AdjustmentFigure({ formula, ...field }: AdjustmentFigureProps) {
  const text = useText<Key>();
  const hasUnits = formula?.UseFormula;
  const unitLabel = formula?.UnitLabel || text('app.time.adjustments.unit');
  return (
    <QelFigureField
      {...field}
      label={
        hasUnits ? text('app.time.adjustments.units', unitLabel) : 'app.time.adjustments.amount'
      }
      required
      error={hasUnits ? 'app.time.adjustments.unitsMissing' : 'app.time.adjustments.amountMissing'}
      read={formula && ((entered) => unitsIn(entered, formula))}
      autoId="payAdjustment.amount"
    />
  );
}

interface AdjustmentTotalLineProps {
  formula: AdjustmentFormula;
  /** As the user has typed it. */
  entered: string;
  /** The rate of the department or job. It replaces the person's own rate. */
  overrideRate?: number;
}

/** A preview of the total. The service calculates the final amount. */
export function AdjustmentTotalLine({ formula, entered, overrideRate }: AdjustmentTotalLineProps) {
  const text = useText<Key>();
  // It is unknown whether the amount is paid or deducted, so no total is shown.
  if (!formula.UseFormula && formula.IsDeduction === undefined) return null;
  const units = unitsIn(entered, formula);
  const rate = formula.UseFormula ? rateOf(formula, overrideRate) : undefined;
  const total = units && dollarAmountOf(formula, units, overrideRate);
  const totalText = () => {
    if (total) return qelBigDecimalToCurrency(total);
    return units ? text('app.time.adjustments.totalLater') : '–';
  };
  const label = (
    <>
      {text('app.time.adjustments.total')}{' '}
      {rate && <small>{text('app.time.adjustments.rate', rateText(rate))}</small>}
    </>
  );
  return (
    <SumLine label={label} autoId="payAdjustment.total">
      {totalText()}
    </SumLine>
  );
}
