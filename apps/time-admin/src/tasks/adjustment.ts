import { amountOf, type Formula, unitsIn } from '@vandrel/time/pay-adjustments';
import type { AdjustmentToReview } from '@vandrel/time/tasks';

/**
 * How its amount follows from what is entered. The service tells a rate, whoever’s it is, and not whether the amount is taken off: that
 * shows in the amount which there is.
 */
export function formulaOf({ Unit, Amount, PayPerUnit, UseFormula, UnitLabel, OperatorType }: AdjustmentToReview): Formula {
  const formula = { UseFormula, UnitLabel, OperatorType, PayPerUnit, UseEmpPayRate: false, EmpPayRate: null, IsDeduction: false };
  const units = Unit == null ? undefined : unitsIn(`${Unit}`, formula);
  const amount = units && amountOf(formula, units);
  const IsDeduction = amount !== undefined && Amount != null && Amount !== 0 && amount.asNumber() === -Amount;
  return { ...formula, IsDeduction };
}

/** Whether what is entered can be seen: without a formula that is the amount itself. */
export const showsUnits = ({ UseFormula, Unit, Amount }: AdjustmentToReview): boolean => Unit != null && (UseFormula || Amount != null);
