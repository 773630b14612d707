import { BigDecimal } from '@vandrel/framework/big-decimal';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { displayDuration } from '@vandrel/time/clock';
import { columnFigures, columnTypes } from '@vandrel/time/codes';
import type { PayCategory, SummaryEmployee } from '@vandrel/time/operations';
import type { Seconds, TimePreference } from '@vandrel/time/records';

/**
 * The content of a cell: a text, or a marker that the user can't see it. Undefined if the cell is
 * empty.
 */
type CellContent = string | typeof hiddenCell | undefined;
export const hiddenCell = Symbol('hidden');

interface Reader {
  preference: Pick<TimePreference, 'TimeDurationType'>;
  canSeeAdjustments: boolean;
}

const money = (amount: number | string | null | undefined) =>
  amount == null ? hiddenCell : qelBigDecimalToCurrency(new BigDecimal(amount));

/** Returns an employee's value for a column of a custom layout. */
export function cellOf(
  employee: SummaryEmployee,
  column: PayCategory,
  { preference, canSeeAdjustments }: Reader,
): CellContent {
  const { EntityID, IsTotal, TypeID } = column;
  const id = Number.parseInt(EntityID, 10);
  const time = (seconds: Seconds | null | undefined) =>
    seconds == null ? undefined : displayDuration(seconds, preference);
  switch (TypeID) {
    case columnTypes.WORK:
    case columnTypes.OTHER_TIME: {
      const found = employee.CustomLayoutWorkTypeColumn?.find((cell) =>
        IsTotal
          ? cell.IsTotal && cell.IsWorkType === (TypeID === columnTypes.WORK)
          : !cell.IsTotal && cell.PayTypeID === id,
      );
      if (TypeID === columnTypes.OTHER_TIME && IsTotal) return time(found?.TotalPaidDurationSecs);
      return time(
        found?.RegDurationSecs == null
          ? undefined
          : found.RegDurationSecs + (found.UnpaidDurationSecs ?? 0),
      );
    }
    case columnTypes.OVERTIME:
      return time(
        employee.CustomLayoutOvertimeTypeColumn?.find((cell) =>
          IsTotal ? cell.IsTotal : !cell.IsTotal && cell.PayTypeID === id,
        )?.OTDurationSecs,
      );
    case columnTypes.SHIFT_DIFFERENTIAL:
      return time(
        employee.CustomLayoutShiftDiffTypeColumn?.find((cell) =>
          IsTotal ? cell.IsTotal : !cell.IsTotal && cell.ShiftDiffCode === EntityID,
        )?.Duration,
      );
    case columnTypes.PAY_ADJUSTMENT: {
      if (!canSeeAdjustments) return undefined;
      const found = employee.CustomLayoutPayAdjustmentTypeColumn?.find((cell) =>
        IsTotal ? cell.IsTotal : !cell.IsTotal && cell.PayAdjustmentID === id,
      );
      return found && money(found.PAAmountContainMasking ? found.AmountWithMasking : found.Amount);
    }
    case columnTypes.FIGURE: {
      const found = employee.CustomLayoutMiscTypeColumn?.find((cell) => cell.EntityID === EntityID);
      if (!found) return undefined;
      const figures: Record<string, () => CellContent> = {
        [columnFigures.REGULAR_HOURS]: () => time(found.RegularSecs),
        [columnFigures.TOTAL_EARNINGS]: () => money(found.TotalEarnings),
        [columnFigures.PAID_HOURS]: () => time(found.TotalPaidSecs),
        [columnFigures.UNPAID_HOURS]: () => time(found.UnpaidSecs),
      };
      return figures[EntityID]?.();
    }
    default:
      return undefined;
  }
}
