import type { TimeAccount } from '@vandrel/time/account';
import { dayEndWallClock, dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { type AdjustmentFormula, dollarAmountOf, unitsIn } from '@vandrel/time/pay-adjustments';
import type { UserId } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import type { AdjustmentToReview } from '@vandrel/time/tasks';
import type { TaskData } from './task-context';

export async function readAdjustment(
  account: TimeAccount,
  task: TaskData,
  step?: MeasuredStep,
): Promise<AdjustmentToReview> {
  const { affectedUserID: userId = 0, payAdjustmentDataID: PayAdjustmentDataID = 0 } =
    task.TaskTypeObject;
  const params = {
    userId,
    payAdjustmentDataID: PayAdjustmentDataID,
    customerId: task.CustomerID,
    assumedId: 'assumedId',
  };
  const adjustment = await account.record(
    'ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA',
    params,
    step,
  );
  const HashCode =
    adjustment.HashCode ??
    (await loadHashCode(account, userId, PayAdjustmentDataID, dayIn(adjustment.PayAdjustmentDate)));
  const Amount = figureIn(adjustment.Amount);
  // Without a formula, the amount is what the employee entered. For deductions, the service sends it
  // as a negative number.
  const isAmountEntered = !adjustment.UseFormula && Amount !== undefined;
  return {
    ...adjustment,
    PayAdjustmentDataID,
    HashCode,
    PayPerUnit: figureIn(adjustment.PayPerUnit),
    Amount,
    Unit: isAmountEntered ? Math.abs(Amount) : figureIn(adjustment.Unit),
  };
}
/** Converts a figure. Some are sent as text, where an empty text means 0. */
const figureIn = (figure: number | null | undefined) =>
  figure == null ? undefined : Number(figure);

/**
 * Some versions of the service send the hash code only in the list of all the employee's
 * adjustments.
 */
async function loadHashCode(
  account: TimeAccount,
  EmployeeID: UserId,
  id: number,
  day: string,
): Promise<string> {
  if (!day) return '';
  const order = { SortAscending: true, SortedColumn: 'date' } as const;
  const params = {
    EmployeeID,
    FromDate: dayStartWallClock(day),
    ToDate: dayEndWallClock(day),
    ...order,
  };
  const { PayAdjustments = [] } = await account.call('GETPAYADJUSTMENTSBYUSER', params);
  const adjustment = PayAdjustments.find(({ PayAdjustmentDataID }) => PayAdjustmentDataID === id);
  return adjustment?.HashCode ?? '';
}

/**
 * Returns how the amount is calculated from what the employee entered. The service doesn't say
 * whether it is a deduction, so this is found out from the sign of the amount.
 */
export function formulaOf({
  Unit,
  Amount,
  PayPerUnit,
  UseFormula,
  UnitLabel,
  OperatorType,
}: AdjustmentToReview): AdjustmentFormula {
  const formula = {
    UseFormula,
    UnitLabel,
    OperatorType,
    PayPerUnit,
    UseEmpPayRate: false,
    EmpPayRate: null,
    IsDeduction: false,
  };
  const units = Unit == null ? undefined : unitsIn(`${Unit}`, formula);
  const amount = units && dollarAmountOf(formula, units);
  const IsDeduction =
    amount !== undefined && Amount != null && Amount !== 0 && amount.asNumber() === -Amount;
  return { ...formula, IsDeduction };
}

/**
 * True if the user may see what the employee entered. Without a formula this is the amount itself,
 * which may be hidden.
 */
export const hasVisibleUnits = ({ UseFormula, Unit, Amount }: AdjustmentToReview): boolean =>
  Unit != null && (UseFormula || Amount != null);
