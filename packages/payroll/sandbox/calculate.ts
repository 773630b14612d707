import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { periodsPerYear } from '../src/pay-schedule/pay-schedule';
import type {
  CheckRecord,
  NumberOrText,
  PayComponentRecord,
  WithholdingRecord,
} from '../src/records/records';
import {
  atLeastZero,
  exact,
  figureToSend,
  orZero,
  percentOf,
  smaller,
  sumOf,
  zero,
} from './amounts';
import { beforeTaxes, mileageId } from './companies/catalogue';
import type { Payee } from './companies/payees';
import { type TaxablePay, withhold } from './taxes';

/** What is paid and deducted automatically on each check. */
type Recurring = Pick<Payee, 'recurring' | 'arrears'>;

const counts = (one: PayComponentRecord) => !one.deleted && !one.blocked;

const ownRateOf = ({ rate, overtimeFactor, overrideOvertimeFactor }: PayComponentRecord) =>
  rate !== null && overtimeFactor !== null && overrideOvertimeFactor !== null
    ? exact(rate).dividedBy(exact(overtimeFactor)).times(exact(overrideOvertimeFactor)).round(4)
    : rate;
/** True for a check that voids another one. It pays nobody. */
export const isVoid = ({ checkType }: CheckRecord) => checkType.value === 'VOID';
export const isRegular = ({ checkType }: CheckRecord) => checkType.value === 'REGULAR';

/**
 * Returns what a shift adds to the rate. It belongs to the regular rate, so by law overtime pays a
 * multiple of it.
 */
function ofShift(
  { shiftDifferential, overtimeFactor, overrideOvertimeFactor }: PayComponentRecord,
  rate: BigDecimal,
): BigDecimal {
  const { diffAmount = null, diffPercentage = null } = shiftDifferential ?? {};
  const added =
    diffAmount === null
      ? rate.times(orZero(diffPercentage)).dividedBy(exact(100))
      : exact(diffAmount).times(exact(overrideOvertimeFactor ?? overtimeFactor ?? 1));
  return added.round(4);
}

export function rateOf(one: PayComponentRecord): BigDecimal {
  const rate = orZero(one.overrideRate ?? ownRateOf(one));
  return rate.plus(orZero(one.additionalRate)).plus(ofShift(one, rate));
}

/** Applies the additional amount of a line. */
function adjusted(amount: BigDecimal, one: PayComponentRecord): BigDecimal {
  const additional = orZero(one.additionalAmountOverride ?? one.additionalAmount);
  if (additional.equals(zero)) return amount.round(2);
  const by = {
    ADD: () => amount.plus(additional),
    SUBTRACT: () => amount.minus(additional),
    MULTIPLY: () => amount.times(additional),
    DIVIDE: () => amount.dividedBy(additional),
  };
  return by[one.calcAdjTypeId ?? 'ADD']().round(2);
}

export function earned(one: PayComponentRecord): BigDecimal {
  if (!counts(one) || one.memoOnly) return zero;
  const quantity = orZero(one.payRateTypeId === 'HOUR' ? one.hours : one.units);
  const isByQuantity =
    one.overrideAmount === null &&
    one.payRateTypeId !== 'AMOUNT' &&
    !quantity.equals(zero) &&
    !rateOf(one).equals(zero);
  return adjusted(
    isByQuantity ? quantity.times(rateOf(one)) : orZero(one.overrideAmount ?? one.amount),
    one,
  );
}

const ownAmountOf = (one: PayComponentRecord) =>
  adjusted(orZero(one.overrideAmount ?? one.amount), one);
/** Returns the amount of a deduction, including collected arrears. */
function deducted(one: PayComponentRecord): BigDecimal {
  if (!counts(one)) return zero;
  return ownAmountOf(one).plus(
    one.blockArrearsCollectionIndicator ? zero : orZero(one.shortfallCollectionAmount),
  );
}

/** Returns what each deduction has taken. If the pay was too low, the last ones get less. */
export function deductedAmountsByLine({
  payComponents,
  deductionAmount,
}: CheckRecord): Map<PayComponentRecord, BigDecimal> {
  const taken = new Map(
    payComponents.filter(({ kind }) => kind === 'deduction').map((one) => [one, deducted(one)]),
  );
  let missing = sumOf([...taken.values()]).minus(orZero(deductionAmount));
  for (const [one, amount] of [...taken].toReversed()) {
    const less = smaller(atLeastZero(missing), atLeastZero(amount));
    taken.set(one, amount.minus(less));
    missing = missing.minus(less);
  }
  return taken;
}

/**
 * Returns how much of a deduction's arrears the check has collected. Its regular amount is taken
 * first.
 */
export const collectedBy = (check: CheckRecord, id: string): BigDecimal =>
  sumOf(
    Array.from(deductedAmountsByLine(check), ([one, taken]) =>
      one.clientPayCompId === id ? atLeastZero(taken.minus(ownAmountOf(one))) : zero,
    ),
  );

/**
 * Returns the amount to deduct. A recurring deduction is limited by the available pay. One that was
 * entered on the check is not.
 */
function take(
  one: PayComponentRecord,
  payee: Recurring,
  gross: BigDecimal,
  available: BigDecimal,
): BigDecimal {
  if (one.arrearsBalance !== null) {
    // Another payroll may have collected some arrears since this check was started.
    const owed = orZero(payee.arrears?.[one.clientPayCompId]);
    one.arrearsBalance = figureToSend(owed);
    one.shortfallCollectionAmount = figureToSend(
      smaller(owed, orZero(one.shortfallCollectionAmount)),
    );
  }
  if (one.overrideAmount !== null) return deducted(one);
  const usual = payee.recurring[one.clientPayCompId];
  // An empty percentage is replaced by the usual one, like an amount.
  if (one.calcTypeId === 'PERCENTAGE') one.percent ??= usual ?? null;
  const wanted = one.percent === null ? orZero(usual) : percentOf(gross, one.percent);
  one.amount = figureToSend(smaller(wanted, atLeastZero(available)));
  return smaller(deducted(one), atLeastZero(available));
}

export function grossOf(check: CheckRecord): BigDecimal {
  // A voiding check has the figures of the voided one.
  if (isVoid(check)) return orZero(check.grossAmount);
  if (check.checkType.value === 'VENDOR') return orZero(check.amount);
  return sumOf(check.payComponents.filter(({ kind }) => kind === 'earning').map(earned));
}

export const hoursOf = (check: CheckRecord): BigDecimal =>
  sumOf(
    check.payComponents
      .filter((one) => one.kind === 'earning' && counts(one) && !one.memoOnly)
      .map(({ hours }) => hours),
  );

const frequencies: Record<string, number> = { DAILY: 260, ...periodsPerYear };

/**
 * Calculates a check, and stores the results on it. For a net-to-gross check, it finds the earning
 * that leads to the wanted net pay.
 */
export function calculate(
  check: CheckRecord,
  payee: Recurring,
  { yearToDate, periodsPerYear }: Pick<TaxablePay, 'yearToDate' | 'periodsPerYear'>,
): void {
  const year = {
    yearToDate,
    periodsPerYear: frequencies[check.checkParameters.taxFrequency ?? ''] ?? periodsPerYear,
  };
  const { netPayAmount: wish } = check;
  if (check.checkParameters.checkEntryMethod === 'NTOG') grossUp(check, payee, year);
  else toNet(check, payee, year);
  // The net pay of a manual check is fixed, because it was paid already.
  if (check.checkType.value === 'MANUAL' && wish !== null) check.netPayAmount = wish;
}

export const grossUpLineOf = ({ payComponents }: CheckRecord) =>
  payComponents.find((one) => one.grossUpToEarningIndicator && counts(one));
const mostEarned = 999_999_999;

/**
 * Finds the amount by binary search, in whole cents. This works because more gross pay never means
 * less net pay.
 */
function grossUp(
  check: CheckRecord,
  payee: Recurring,
  year: Pick<TaxablePay, 'yearToDate' | 'periodsPerYear'>,
) {
  const earning = grossUpLineOf(check);
  const wish = exact(check.netPayAmount ?? 0);
  if (!earning) return toNet(check, payee, year);
  const netOf = (cents: number) => {
    earning.amount = figureToSend(exact(cents).times(exact('0.01')));
    toNet(check, payee, year);
    return exact(check.netPayAmount!);
  };
  let low = 0;
  let high = mostEarned;
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (netOf(middle).isLessThan(wish)) low = middle + 1;
    else high = middle;
  }
  netOf(low);
}

/**
 * Returns the earnings that a tax applies to. Earnings that are assigned to certain states or local
 * taxes are taxed only there.
 */
function partOf(
  check: CheckRecord,
  { id, state, allocation, percentOfEarningsTaxed }: WithholdingRecord,
): NumberOrText | undefined {
  const { localWithholdings = [], stateWithholdings = [] } = check.checkWithholdings ?? {};
  const isTaxedHere = (line: PayComponentRecord): boolean | undefined => {
    if (localWithholdings.some((tax) => tax.id === id))
      return line.localTaxes?.some((tax) => tax.id === id);
    const isChosen =
      line.stateWithholdingsOverriddenIndicator && stateWithholdings.some((tax) => tax.id === id);
    return isChosen ? line.stateWithholdingStates?.includes(state!) : undefined;
  };
  const earnings = check.payComponents.filter(({ kind }) => kind === 'earning');
  const gross = grossOf(check);
  if (gross.equals(zero) || earnings.every((line) => isTaxedHere(line) === undefined))
    return undefined;
  const usual = allocation ?? percentOfEarningsTaxed ?? 100;
  const taxed = earnings.map((line) => {
    const isHere = isTaxedHere(line);
    return earned(line).times(exact(isHere === undefined ? usual : isHere ? 100 : 0));
  });
  return sumOf(taxed).dividedBy(gross).round(4).toJSON();
}

function toNet(
  check: CheckRecord,
  payee: Recurring,
  year: Pick<TaxablePay, 'yearToDate' | 'periodsPerYear'>,
): void {
  const gross = grossOf(check);
  const deductions = check.payComponents.filter((one) => one.kind === 'deduction' && counts(one));
  const [before, after] = [true, false].map((isBefore) =>
    deductions.filter((one) => one.clientPayCompId in beforeTaxes === isBefore),
  );

  // Refunded expenses aren't pay.
  const pay = gross.minus(
    sumOf(check.payComponents.filter((one) => one.clientPayCompId === mileageId).map(earned)),
  );
  let wages = pay;
  let income = pay;
  let left = gross;
  for (const one of before!) {
    const taken = take(one, payee, pay, left);
    left = left.minus(taken);
    income = income.minus(taken);
    if (beforeTaxes[one.clientPayCompId] === 'all') wages = wages.minus(taken);
  }
  const taxes = check.checkWithholdings
    ? withhold(check.checkWithholdings, {
        wages: atLeastZero(wages),
        income: atLeastZero(income),
        taxedPercentOf: (tax) => partOf(check, tax),
        ...year,
      })
    : zero;
  left = left.minus(taxes);
  for (const one of after!) left = left.minus(take(one, payee, pay, left));

  check.grossAmount = figureToSend(gross);
  check.taxAmount = figureToSend(taxes);
  check.deductionAmount = figureToSend(gross.minus(taxes).minus(left));
  check.netPayAmount = figureToSend(left);
}
