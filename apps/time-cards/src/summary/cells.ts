import { BigDecimal } from '@vandrel/framework/big-decimal';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { displayDuration } from '@vandrel/time/clock';
import type { PayCategory, SummaryEmployee } from '@vandrel/time/operations';
import type { Seconds, TimePreference } from '@vandrel/time/records';

/** What stands in a cell: a text, or that its reader may not see it. Undefined where there is nothing. */
type CellContent = string | typeof hidden | undefined;
export const hidden = Symbol('hidden');

interface Reader {
  preference: Pick<TimePreference, 'TimeDurationType'>;
  seesAdjustments: boolean;
}

const money = (amount: number | string | null | undefined) => (amount == null ? hidden : qelBigDecimalToCurrency(new BigDecimal(amount)));

/** The figure of a person that a column of a custom layout asks for. */
export function cellOf(employee: SummaryEmployee, column: PayCategory, { preference, seesAdjustments }: Reader): CellContent {
  const { EntityID, IsTotal, TypeID } = column;
  const id = Number.parseInt(EntityID, 10);
  const time = (seconds: Seconds | null | undefined) => (seconds == null ? undefined : displayDuration(seconds, preference));
  switch (TypeID) {
    case 1:
    case 2: {
      const found = employee.CustomLayoutWorkTypeColumn?.find((cell) =>
        IsTotal ? cell.IsTotal && cell.IsWorkType === (TypeID === 1) : !cell.IsTotal && cell.PayTypeID === id,
      );
      if (TypeID === 2 && IsTotal) return time(found?.TotalPaidDurationSecs);
      return time(found?.RegDurationSecs == null ? undefined : found.RegDurationSecs + (found.UnpaidDurationSecs ?? 0));
    }
    case 3:
      return time(
        employee.CustomLayoutOvertimeTypeColumn?.find((cell) => (IsTotal ? cell.IsTotal : !cell.IsTotal && cell.PayTypeID === id))
          ?.OTDurationSecs,
      );
    case 4:
      return time(
        employee.CustomLayoutShiftDiffTypeColumn?.find((cell) =>
          IsTotal ? cell.IsTotal : !cell.IsTotal && cell.ShiftDiffCode === EntityID,
        )?.Duration,
      );
    case 5: {
      if (!seesAdjustments) return undefined;
      const found = employee.CustomLayoutPayAdjustmentTypeColumn?.find((cell) =>
        IsTotal ? cell.IsTotal : !cell.IsTotal && cell.PayAdjustmentID === id,
      );
      return found && money(found.PAAmountContainMasking ? found.AmountWithMasking : found.Amount);
    }
    case 6: {
      const found = employee.CustomLayoutMiscTypeColumn?.find((cell) => cell.EntityID === EntityID);
      if (!found) return undefined;
      const figures: Record<string, () => CellContent> = {
        1: () => time(found.RegularSecs),
        2: () => money(found.TotalEarnings),
        3: () => time(found.TotalPaidSecs),
        4: () => time(found.UnpaidSecs),
      };
      return figures[EntityID]?.();
    }
    default:
      return undefined;
  }
}
