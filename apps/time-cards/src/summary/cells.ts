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

interface CellOptions {
  preference: Pick<TimePreference, 'TimeDurationType'>;
  canSeeAdjustments: boolean;
}

const money = (amount: number | string | null | undefined) =>
  amount == null ? hiddenCell : qelBigDecimalToCurrency(new BigDecimal(amount));

/** Returns an employee's value for a column of a custom layout. */
export function cellOf(
  employee: SummaryEmployee,
  column: PayCategory,
  { preference, canSeeAdjustments }: CellOptions,
): CellContent {
  const { EntityID, IsTotal, TypeID } = column;
  const id = Number.parseInt(EntityID, 10);
  const time = (seconds: Seconds | null | undefined) =>
    seconds == null ? undefined : displayDuration(seconds, preference);
  /** Finds the total of all items, or the item of this column. */
  const cellIn = <Cell extends { IsTotal: boolean }>(
    cells: readonly Cell[] | null | undefined,
    isItem: (cell: Cell) => boolean,
  ) => cells?.find((cell) => (IsTotal ? cell.IsTotal : !cell.IsTotal && isItem(cell)));
  switch (TypeID) {
    case columnTypes.WORK:
    case columnTypes.OTHER_TIME: {
      const isWork = TypeID === columnTypes.WORK;
      const cells = employee.CustomLayoutWorkTypeColumn;
      // Work and other time have separate totals.
      const ofType = IsTotal ? cells?.filter((cell) => cell.IsWorkType === isWork) : cells;
      const typeCell = cellIn(ofType, (cell) => cell.PayTypeID === id);
      if (IsTotal && !isWork) return time(typeCell?.TotalPaidDurationSecs);
      if (typeCell?.RegDurationSecs == null) return undefined;
      return time(typeCell.RegDurationSecs + (typeCell.UnpaidDurationSecs ?? 0));
    }
    case columnTypes.OVERTIME: {
      const cells = employee.CustomLayoutOvertimeTypeColumn;
      return time(cellIn(cells, (cell) => cell.PayTypeID === id)?.OTDurationSecs);
    }
    case columnTypes.SHIFT_DIFFERENTIAL: {
      const cells = employee.CustomLayoutShiftDiffTypeColumn;
      return time(cellIn(cells, (cell) => cell.ShiftDiffCode === EntityID)?.Duration);
    }
    case columnTypes.PAY_ADJUSTMENT: {
      if (!canSeeAdjustments) return undefined;
      const cells = employee.CustomLayoutPayAdjustmentTypeColumn;
      const adjustmentCell = cellIn(cells, (cell) => cell.PayAdjustmentID === id);
      return (
        adjustmentCell &&
        money(
          adjustmentCell.PAAmountContainMasking
            ? adjustmentCell.AmountWithMasking
            : adjustmentCell.Amount,
        )
      );
    }
    case columnTypes.FIGURE: {
      const figuresCell = employee.CustomLayoutMiscTypeColumn?.find(
        (cell) => cell.EntityID === EntityID,
      );
      if (!figuresCell) return undefined;
      const figures: Record<string, () => CellContent> = {
        [columnFigures.REGULAR_HOURS]: () => time(figuresCell.RegularSecs),
        [columnFigures.TOTAL_EARNINGS]: () => money(figuresCell.TotalEarnings),
        [columnFigures.PAID_HOURS]: () => time(figuresCell.TotalPaidSecs),
        [columnFigures.UNPAID_HOURS]: () => time(figuresCell.UnpaidSecs),
      };
      return figures[EntityID]?.();
    }
    default:
      return undefined;
  }
}
