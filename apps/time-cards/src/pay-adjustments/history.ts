import { BigDecimal } from '@vandrel/framework/big-decimal';
import { figureText, qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import type { AdjustmentSnapshot } from '@vandrel/time/person-adjustments';
import { placeName } from '../person-records/place-name';

type Field = 'unit' | 'rate' | 'total' | 'type' | 'day' | 'note' | 'organization';
/** The value before or after a change. `null` if the user can't see it. */
type Side = string | null;
export interface Difference {
  field: Field;
  before: Side;
  after: Side;
}

const nothing = '–';

interface Reader {
  /** True if the user can see the value of a unit, and so the total. */
  canSeeRates: boolean;
  unassigned: string;
  dayOf(day: string): string;
}

/** Returns what one change did to an adjustment. A total appears as soon as one side has one. */
export function differencesOf(
  before: AdjustmentSnapshot,
  after: AdjustmentSnapshot,
  { canSeeRates, unassigned, dayOf }: Reader,
): Difference[] {
  const money = (value?: number | null) =>
    value == null ? null : qelBigDecimalToCurrency(new BigDecimal(value));
  const ofFormula = (one: AdjustmentSnapshot, text: () => Side) =>
    one.PayAdjustment?.UseFormula ? text() : nothing;
  const fields: Record<Field, (one: AdjustmentSnapshot) => Side> = {
    unit: (one) =>
      ofFormula(one, () =>
        one.Unit == null
          ? null
          : `${figureText(new BigDecimal(one.Unit))} ${one.PayAdjustment!.UnitLabel ?? ''}`.trim(),
      ),
    rate: (one) =>
      ofFormula(one, () =>
        one.PayPerUnit == null || !canSeeRates ? null : rateText(one.PayPerUnit),
      ),
    total: (one) =>
      one.PayAdjustment
        ? money(one.PayAdjustment.UseFormula && !canSeeRates ? null : one.Amount)
        : nothing,
    type: (one) => one.PayAdjustment?.PayAdjustmentName || nothing,
    day: (one) => (one.PayAdjustmentDate ? dayOf(one.PayAdjustmentDate) : nothing),
    note: (one) => one.Notes || nothing,
    organization: (one) => (one.LaborLevels?.length ? placeName(one) || unassigned : nothing),
  };
  return Object.entries(fields)
    .map(([field, side]) => ({ field: field as Field, before: side(before), after: side(after) }))
    .filter((one) => one.before !== one.after);
}
