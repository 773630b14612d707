import { BigDecimal } from '@vandrel/framework/big-decimal';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { PayrollPayee, Totals } from '../model/payroll-payee';

const isZero = (figure: Totals['amount']) => figure?.equals(BigDecimal.ZERO) === true;

/**
 * Guesses whether a payee has only a bonus, because some services don't tell. True if they have no
 * hours, or less than their salary.
 */
function seemsUnpaid({ workerPayType, worker, totals: { amount, hours } }: PayrollPayee): boolean {
  if (workerPayType === 'HOURLY') return isZero(hours);
  const salary = workerPayType === 'SALARY' && bigDecimalOf(worker?.allPayRates?.AMOUNT);
  return Boolean(salary && amount?.isLessThan(salary));
}

/**
 * True for payees with a check that has no salary or hours, for example because somebody removed
 * them. The alert for missing checks doesn't include them.
 */
export function lacksWages(payee: PayrollPayee): boolean {
  const { totals, checks, hasOnlyExtraPay } = payee;
  // A check that voids another one doesn't pay wages either.
  const hasVoidingCheck = checks?.some((check) => check.getIsVoid()) ?? false;
  if (totals.checkCount === 0 || hasVoidingCheck) return hasOnlyExtraPay === true;
  return isZero(totals.amount) || (hasOnlyExtraPay ?? seemsUnpaid(payee));
}
