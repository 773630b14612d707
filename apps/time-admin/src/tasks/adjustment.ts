import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, endOf, startOf } from '@vandrel/time/clock';
import { type AdjustmentFormula, amountOf, unitsIn } from '@vandrel/time/pay-adjustments';
import type { UserId } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import type { AdjustmentToReview } from '@vandrel/time/tasks';
import type { TaskData } from './task-context';

export async function readAdjustment(account: TimeAccount, task: TaskData, step?: MeasuredStep): Promise<AdjustmentToReview> {
  const { affectedUserID: userId = 0, payAdjustmentDataID: PayAdjustmentDataID = 0 } = task.TaskTypeObject;
  const asked = { userId, payAdjustmentDataID: PayAdjustmentDataID, customerId: task.CustomerID, assumedId: 'assumedId' };
  const found = await account.record('ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA', asked, step);
  const day = dayIn(found.PayAdjustmentDate);
  const Amount = figureIn(found.Amount);
  return {
    ...found,
    PayAdjustmentDataID,
    HashCode: found.HashCode ?? (day ? await hashOf(account, userId, PayAdjustmentDataID, day) : ''),
    PayPerUnit: figureIn(found.PayPerUnit),
    Amount,
    // Without a formula the amount is what was entered. Taken off, it is below 0.
    Unit: found.UseFormula || Amount === undefined ? figureIn(found.Unit) : Math.abs(Amount),
  };
}
/** An empty text stands for 0. */
const figureIn = (figure: number | null | undefined) => (figure == null ? undefined : Number(figure));

/** Some services tell it only in the list of the person. */
async function hashOf(account: TimeAccount, EmployeeID: UserId, id: number, day: string): Promise<string> {
  const order = { SortAscending: true, SortedColumn: 'date' } as const;
  const asked = { EmployeeID, FromDate: startOf(day), ToDate: endOf(day), ...order };
  const { PayAdjustments = [] } = await account.call('GETPAYADJUSTMENTSBYUSER', asked);
  return PayAdjustments.find(({ PayAdjustmentDataID }) => PayAdjustmentDataID === id)?.HashCode ?? '';
}

/**
 * How its amount follows from what is entered. The service tells a rate, whoever’s it is, and not whether the amount is taken off: that
 * shows in the amount which there is.
 */
export function formulaOf({ Unit, Amount, PayPerUnit, UseFormula, UnitLabel, OperatorType }: AdjustmentToReview): AdjustmentFormula {
  const formula = { UseFormula, UnitLabel, OperatorType, PayPerUnit, UseEmpPayRate: false, EmpPayRate: null, IsDeduction: false };
  const units = Unit == null ? undefined : unitsIn(`${Unit}`, formula);
  const amount = units && amountOf(formula, units);
  const IsDeduction = amount !== undefined && Amount != null && Amount !== 0 && amount.asNumber() === -Amount;
  return { ...formula, IsDeduction };
}

/** Whether what is entered can be seen: without a formula that is the amount itself. */
export const hasVisibleUnits = ({ UseFormula, Unit, Amount }: AdjustmentToReview): boolean =>
  Unit != null && (UseFormula || Amount != null);
