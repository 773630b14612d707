import { BigDecimal } from '@vandrel/framework/big-decimal';
import { figureOf } from '@vandrel/payroll/figures';
import type { ChecksItem, Totals } from '../model/checks-item';

const isNothing = (figure: Totals['amount']) => figure?.equals(BigDecimal.ZERO) === true;

/** Not every service tells who has only a bonus. Then their hours do, or that they get less than their salary. */
function seemsUnpaid({ workerPayType, worker, totals: { amount, hours } }: ChecksItem): boolean {
  if (workerPayType === 'HOURLY') return isNothing(hours);
  const salary = workerPayType === 'SALARY' && figureOf(worker?.allPayRates?.AMOUNT);
  return Boolean(salary && amount?.isLessThan(salary));
}

/** They have a check, and so aren’t missed, but no salary or hours on it, such as where somebody has cleared them. */
export function lacksWages(payee: ChecksItem): boolean {
  const { totals, checks, hasOnlyExtraPay } = payee;
  // What takes back an earlier check leaves nothing, either.
  if (totals.checkCount === 0 || checks?.some((check) => check.getIsVoid())) return hasOnlyExtraPay === true;
  return isNothing(totals.amount) || (hasOnlyExtraPay ?? seemsUnpaid(payee));
}
