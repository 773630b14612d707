import { BigDecimal } from '@vandrel/framework/big-decimal';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { PayrollPayee, Totals } from '../model/payroll-payee';

const isNothing = (figure: Totals['amount']) => figure?.equals(BigDecimal.ZERO) === true;

/** Not every service tells who has only a bonus. Then their hours do, or that they get less than their salary. */
function seemsUnpaid({ workerPayType, worker, totals: { amount, hours } }: PayrollPayee): boolean {
  if (workerPayType === 'HOURLY') return isNothing(hours);
  const salary = workerPayType === 'SALARY' && bigDecimalOf(worker?.allPayRates?.AMOUNT);
  return Boolean(salary && amount?.isLessThan(salary));
}

/** They have a check, and so aren’t missed, but no salary or hours on it, such as where somebody has cleared them. */
export function lacksWages(payee: PayrollPayee): boolean {
  const { totals, checks, hasOnlyExtraPay } = payee;
  // What takes back an earlier check leaves nothing, either.
  if (totals.checkCount === 0 || checks?.some((check) => check.getIsVoid())) return hasOnlyExtraPay === true;
  return isNothing(totals.amount) || (hasOnlyExtraPay ?? seemsUnpaid(payee));
}
