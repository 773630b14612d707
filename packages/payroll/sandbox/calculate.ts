import type { BigDecimal } from '@vandrel/framework/big-decimal';
import type { CheckRecord, PayComponentRecord } from '../src/records/records';
import { atLeastZero, exact, orZero, percentOf, smaller, sumOf, wire, zero } from './amounts';
import { beforeTaxes } from './catalogue';
import type { Payee } from './sample';
import { type Taxed, withhold } from './taxes';

const counts = (one: PayComponentRecord) => !one.deleted && !one.blocked;

export const rateOf = (one: PayComponentRecord) => orZero(one.overrideRate ?? one.rate).plus(orZero(one.additionalRate));

export function earned(one: PayComponentRecord): BigDecimal {
  if (!counts(one) || one.memoOnly) return zero;
  const quantity = orZero(one.payRateTypeId === 'HOUR' ? one.hours : one.units);
  const isByQuantity = one.overrideAmount === null && one.payRateTypeId !== 'AMOUNT' && !quantity.equals(zero) && !rateOf(one).equals(zero);
  const amount = isByQuantity ? quantity.times(rateOf(one)) : orZero(one.overrideAmount ?? one.amount);
  const additional = orZero(one.additionalAmountOverride ?? one.additionalAmount);
  return (one.calcAdjTypeId === 'SUBTRACT' ? amount.minus(additional) : amount.plus(additional)).round(2);
}

/** A recurring deduction is taken as far as the pay allows; one that was entered on the check, as it was entered. */
function take(one: PayComponentRecord, payee: Payee, gross: BigDecimal, available: BigDecimal): BigDecimal {
  if (one.overrideAmount !== null) return exact(one.overrideAmount);
  const wanted = one.percent === null ? orZero(payee.recurring[one.clientPayCompId]) : percentOf(gross, one.percent);
  const taken = smaller(wanted, atLeastZero(available));
  one.amount = wire(taken);
  return taken;
}

export const grossOf = (check: CheckRecord): BigDecimal =>
  check.checkType.value === 'VENDOR'
    ? orZero(check.amount)
    : sumOf(check.payComponents.filter(({ kind }) => kind === 'earning').map(earned));

export const hoursOf = (check: CheckRecord): BigDecimal =>
  sumOf(check.payComponents.filter((one) => one.kind === 'earning' && counts(one) && !one.memoOnly).map(({ hours }) => hours));

/** From gross to net, written into the check. */
export function calculate(check: CheckRecord, payee: Payee, year: Pick<Taxed, 'yearToDate' | 'periods'>): void {
  const gross = grossOf(check);
  const deductions = check.payComponents.filter((one) => one.kind === 'deduction' && counts(one));
  const [before, after] = [true, false].map((isBefore) => deductions.filter((one) => one.clientPayCompId in beforeTaxes === isBefore));

  let [wages, income, left] = [gross, gross, gross];
  for (const one of before!) {
    const taken = take(one, payee, gross, left);
    left = left.minus(taken);
    income = income.minus(taken);
    if (beforeTaxes[one.clientPayCompId] === 'all') wages = wages.minus(taken);
  }
  const taxes = check.checkWithholdings
    ? withhold(check.checkWithholdings, { wages: atLeastZero(wages), income: atLeastZero(income), ...year })
    : zero;
  left = left.minus(taxes);
  for (const one of after!) left = left.minus(take(one, payee, gross, left));

  check.grossAmount = wire(gross);
  check.taxAmount = wire(taxes);
  check.deductionAmount = wire(gross.minus(taxes).minus(left));
  check.netPayAmount = wire(left);
}
