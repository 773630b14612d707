import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import { partition } from 'es-toolkit';
import type { CheckChanges, CheckRecord, PayComponentRecord } from '../src/records/records';
import { decimalOf, isZero, orZero, sumOf, zero } from './amounts';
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
  return hours.isGreaterThan(decimalOf(most))
    ? { id: 'PAYENTRY407', args: [`${hours}`, `${most}`] }
    : undefined;
}

/**
 * Returns the earnings with entered hours or units that have no effect, because an amount replaces
 * them.
 */
export function linesWithIgnoredQuantity(
  check: CheckRecord,
  { payComponents }: CheckChanges,
): PayComponentRecord[] {
  const changedLines = payComponents.map((sent) => ({
    changes: sent.changes,
    line: check.payComponents.find(
      ({ id, correlationId }) =>
        (sent.id !== null && id === sent.id) || correlationId === sent.correlationId,
    ),
  }));
  return changedLines.flatMap(({ changes: { hours, units }, line }) => {
    const isQuantityEntered = [hours, units].some((figure) => !isZero(orZero(figure)));
    const isIgnored = line && line.overrideAmount !== null && !line.memoOnly;
    return isQuantityEntered && isIgnored ? [line] : [];
  });
}

const isOvertime = ({ overtimeFactor }: PayComponentRecord) =>
  orZero(overtimeFactor).isGreaterThan(decimalOf(1));
/** Returns a text that is the same for all lines with the same assignments. */
const assignmentKeyOf = ({ organization, job, laborAssignment }: PayComponentRecord) =>
  [organization, job, laborAssignment].map((assignment) => assignment?.id).join();

/**
 * Refuses an overtime rate below the regular rate. Users who raise the regular rate on a check may
 * forget to raise the other.
 */
function lowOvertimeRefusal(paidByHour: readonly PayComponentRecord[]): Refusal | undefined {
  const [overtimeLines, regularLines] = partition(paidByHour, isOvertime);
  for (const overtime of overtimeLines) {
    const higherPaid = regularLines.find(
      (regular) =>
        assignmentKeyOf(regular) === assignmentKeyOf(overtime) &&
        rateOf(overtime).isLessThan(rateOf(regular)),
    );
    if (higherPaid)
      return { id: 'RATE103', args: [rateText(rateOf(overtime)), rateText(rateOf(higherPaid))] };
  }
  return undefined;
}

/** Refuses hours without a rate, and rates below the minimum wage. */
function rateRefusal(check: CheckRecord, state: string): Refusal | undefined {
  const leastRate = minimumWage(state);
  const paidByHour = check.payComponents.filter(
    (line) =>
      line.payRateTypeId === 'HOUR' &&
      !line.blocked &&
      !line.memoOnly &&
      line.overrideAmount === null &&
      orZero(line.hours).isGreaterThan(zero),
  );
  const tooLow = paidByHour.find((line) => rateOf(line).isLessThan(leastRate));
  if (!tooLow) return lowOvertimeRefusal(paidByHour);
  if (isZero(rateOf(tooLow))) return { id: 'RATE110' };
  return { id: 'RATE102', args: [rateText(rateOf(tooLow)), rateText(leastRate)] };
}

/** Refuses a calculated check. `wantedNetPay` is set if it was calculated from its net pay. */
export function refusalOf(
  check: CheckRecord,
  payee: Payee,
  wantedNetPay: BigDecimal | undefined,
): Refusal | undefined {
  const netPay = orZero(check.netPayAmount);
  if (wantedNetPay) {
    if (!grossUpLineOf(check)) return { id: 'GROSS108' };
    if (!wantedNetPay.equals(netPay))
      return { id: 'GROSS109', args: [qelBigDecimalToCurrency(wantedNetPay)] };
  }
  if (check.checkType.value === 'MANUAL') {
    const calculatedNetPay = orZero(check.grossAmount)
      .minus(orZero(check.taxAmount))
      .minus(orZero(check.deductionAmount));
    if (!netPay.equals(calculatedNetPay))
      return { id: 'NETPAY103', args: [calculatedNetPay, netPay].map(qelBigDecimalToCurrency) };
  }
  const refusal = payee.state && rateRefusal(check, payee.state);
  if (refusal) return refusal;
  return netPay.isLessThan(zero)
    ? { id: 'NETPAY101', args: [qelBigDecimalToCurrency(zero.minus(netPay))] }
    : undefined;
}
