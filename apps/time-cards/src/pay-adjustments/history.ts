import { BigDecimal } from '@vandrel/framework/big-decimal';
import { figureText, qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import type { AdjustmentSnapshot } from '@vandrel/time/person-adjustments';
import { placeName } from '../person-records/place-name';

type Field = 'unit' | 'rate' | 'total' | 'type' | 'day' | 'note' | 'organization';
/** The value before or after a change. `null` if the user can't see it. */
type Value = string | null;
export interface Difference {
  field: Field;
  before: Value;
  after: Value;
}

const nothing = '–';

interface HistoryOptions {
  /** True if the user can see the value of a unit, and so the total. */
  canSeeRates: boolean;
  unassigned: string;
  dayOf(day: string): string;
}

/** Returns what one change did to an adjustment. A total appears as soon as one side has one. */
export function differencesOf(
  before: AdjustmentSnapshot,
  after: AdjustmentSnapshot,
  { canSeeRates, unassigned, dayOf }: HistoryOptions,
): Difference[] {
  const money = (value?: number | null) =>
    value == null ? null : qelBigDecimalToCurrency(new BigDecimal(value));
  const fields: Record<Field, (one: AdjustmentSnapshot) => Value> = {
    unit({ PayAdjustment, Unit }) {
      if (!PayAdjustment?.UseFormula) return nothing;
      if (Unit == null) return null;
      return `${figureText(new BigDecimal(Unit))} ${PayAdjustment.UnitLabel ?? ''}`.trim();
    },
    rate({ PayAdjustment, PayPerUnit }) {
      if (!PayAdjustment?.UseFormula) return nothing;
      return PayPerUnit == null || !canSeeRates ? null : rateText(PayPerUnit);
    },
    total({ PayAdjustment, Amount }) {
      if (!PayAdjustment) return nothing;
      return PayAdjustment.UseFormula && !canSeeRates ? null : money(Amount);
    },
    type: (one) => one.PayAdjustment?.PayAdjustmentName || nothing,
    day: (one) => (one.PayAdjustmentDate ? dayOf(one.PayAdjustmentDate) : nothing),
    note: (one) => one.Notes || nothing,
    organization: (one) => (one.LaborLevels?.length ? placeName(one) || unassigned : nothing),
  };
  return Object.entries(fields)
    .map(([field, valueIn]) => ({
      field: field as Field,
      before: valueIn(before),
      after: valueIn(after),
    }))
    .filter((one) => one.before !== one.after);
}
