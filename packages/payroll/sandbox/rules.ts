import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import { partition } from 'es-toolkit';
import type { CheckChanges, CheckRecord, PayComponentRecord } from '../src/records/records';
import { exact, isZero, orZero, sumOf, zero } from './amounts';
import { grossUpLineOf, hoursOf, rateOf } from './calculate';
import type { Payee } from './companies/payees';
import type { Refusal } from './messages';
import type { KeptPayPeriod } from './pay-periods';
import { maxHoursIn } from './pay-periods';
import { minimumWage } from './taxes';

/** Refuses checks if a worker has more hours than possible. All their checks count together. */
export function excessHoursRefusal(
  checks: readonly CheckRecord[],
  payPeriod: KeptPayPeriod,
): Refusal | undefined {
  const hours = sumOf(checks.map(hoursOf));
  const most = maxHoursIn(payPeriod);
  return hours.isGreaterThan(exact(most))
    ? { id: 'PAYENTRY407', args: [`${hours}`, `${most}`] }
    : undefined;
}

/**
 * Returns the earnings with entered hours or units that have no effect, because an amount replaces
 * them.
 */
export const linesWithIgnoredQuantity = (
  check: CheckRecord,
  { payComponents }: CheckChanges,
): PayComponentRecord[] =>
  payComponents.flatMap(({ id, correlationId, changes: { hours, units } }) => {
    const line = check.payComponents.find(
      (one) => (id !== null && one.id === id) || one.correlationId === correlationId,
    );
    const isEntered = [hours, units].some((figure) => !isZero(orZero(figure)));
    return line && isEntered && line.overrideAmount !== null && !line.memoOnly ? [line] : [];
  });

const isOvertime = ({ overtimeFactor }: PayComponentRecord) =>
  orZero(overtimeFactor).isGreaterThan(exact(1));
const chargedTo = ({ organization, job, laborAssignment }: PayComponentRecord) =>
  [organization, job, laborAssignment].map((one) => one?.id).join();

/**
 * Refuses an overtime rate below the regular rate. Users who raise the regular rate on a check may
 * forget to raise the other.
 */
function lowOvertime(paidByHour: readonly PayComponentRecord[]): Refusal | undefined {
  const [overtime, regular] = partition(paidByHour, isOvertime);
  for (const one of overtime) {
    const more = regular.find(
      (other) => chargedTo(other) === chargedTo(one) && rateOf(one).isLessThan(rateOf(other)),
    );
    if (more) return { id: 'RATE103', args: [rateText(rateOf(one)), rateText(rateOf(more))] };
  }
  return undefined;
}

export function refusalOf(
  check: CheckRecord,
  payee: Payee,
  wish: BigDecimal | undefined,
): Refusal | undefined {
  if (wish) {
    if (!grossUpLineOf(check)) return { id: 'GROSS108' };
    if (!wish.equals(orZero(check.netPayAmount)))
      return { id: 'GROSS109', args: [qelBigDecimalToCurrency(wish)] };
  }
  if (check.checkType.value === 'MANUAL') {
    const left = orZero(check.grossAmount)
      .minus(orZero(check.taxAmount))
      .minus(orZero(check.deductionAmount));
    const written = orZero(check.netPayAmount);
    if (!written.equals(left))
      return { id: 'NETPAY103', args: [left, written].map(qelBigDecimalToCurrency) };
  }
  if (payee.state) {
    const least = minimumWage(payee.state);
    const paidByHour = check.payComponents.filter(
      (one) =>
        one.payRateTypeId === 'HOUR' &&
        !one.blocked &&
        !one.memoOnly &&
        one.overrideAmount === null &&
        orZero(one.hours).isGreaterThan(zero),
    );
    const tooLow = paidByHour.find((one) => rateOf(one).isLessThan(least));
    if (tooLow && isZero(rateOf(tooLow))) return { id: 'RATE110' };
    if (tooLow) return { id: 'RATE102', args: [rateText(rateOf(tooLow)), rateText(least)] };
    const refusal = lowOvertime(paidByHour);
    if (refusal) return refusal;
  }
  const net = orZero(check.netPayAmount);
  return net.isLessThan(zero)
    ? { id: 'NETPAY101', args: [qelBigDecimalToCurrency(zero.minus(net))] }
    : undefined;
}
