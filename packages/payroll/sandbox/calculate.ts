import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { partition } from 'es-toolkit';
import { periodsPerYear } from '../src/pay-schedule/pay-schedule';
import type {
  CheckRecord,
  NumberOrText,
  PayComponentRecord,
  WithholdingRecord,
} from '../src/records/records';
import {
  atLeastZero,
  decimalOf,
  figureToSend,
  orZero,
  percentOf,
  smaller,
  sumOf,
  zero,
} from './amounts';
import { mileageId, taxesReducedBy } from './companies/catalogue';
import type { Payee } from './companies/payees';
import { type TaxablePay, withhold } from './taxes';

/** What is paid and deducted automatically on each check. */
type Recurring = Pick<Payee, 'recurringFigures' | 'arrears'>;

/** False for lines that were deleted or skipped. */
const isActive = (line: PayComponentRecord) => !line.deleted && !line.blocked;

const ownRateOf = ({ rate, overtimeFactor, overrideOvertimeFactor }: PayComponentRecord) =>
  rate !== null && overtimeFactor !== null && overrideOvertimeFactor !== null
    ? decimalOf(rate)
        .dividedBy(decimalOf(overtimeFactor))
        .times(decimalOf(overrideOvertimeFactor))
        .round(4)
    : rate;
/** True for a check that voids another one. It pays nobody. */
export const isVoid = ({ checkType }: CheckRecord) => checkType.value === 'VOID';
export const isRegular = ({ checkType }: CheckRecord) => checkType.value === 'REGULAR';

/**
 * Returns what a shift adds to the rate. It belongs to the regular rate, so by law overtime pays a
 * multiple of it.
 */
function shiftPayOf(
  { shiftDifferential, overtimeFactor, overrideOvertimeFactor }: PayComponentRecord,
  rate: BigDecimal,
): BigDecimal {
  const { diffAmount = null, diffPercentage = null } = shiftDifferential ?? {};
  const added =
    diffAmount === null
      ? rate.times(orZero(diffPercentage)).dividedBy(decimalOf(100))
      : decimalOf(diffAmount).times(decimalOf(overrideOvertimeFactor ?? overtimeFactor ?? 1));
  return added.round(4);
}

export function rateOf(line: PayComponentRecord): BigDecimal {
  const rate = orZero(line.overrideRate ?? ownRateOf(line));
  return rate.plus(orZero(line.additionalRate)).plus(shiftPayOf(line, rate));
}

/** Applies the additional amount of a line. */
function withAdditionalAmount(amount: BigDecimal, line: PayComponentRecord): BigDecimal {
  const additional = orZero(line.additionalAmountOverride ?? line.additionalAmount);
  if (additional.equals(zero)) return amount.round(2);
  const adjustments = {
    ADD: () => amount.plus(additional),
    SUBTRACT: () => amount.minus(additional),
    MULTIPLY: () => amount.times(additional),
    DIVIDE: () => amount.dividedBy(additional),
  };
  const adjust = adjustments[line.calcAdjTypeId ?? 'ADD'];
  return adjust().round(2);
}

export function earnedAmountOf(line: PayComponentRecord): BigDecimal {
  if (!isActive(line) || line.memoOnly) return zero;
  const quantity = orZero(line.payRateTypeId === 'HOUR' ? line.hours : line.units);
  const rate = rateOf(line);
  const isPaidByQuantity =
    line.overrideAmount === null &&
    line.payRateTypeId !== 'AMOUNT' &&
    !quantity.equals(zero) &&
    !rate.equals(zero);
  return isPaidByQuantity ? withAdditionalAmount(quantity.times(rate), line) : ownAmountOf(line);
}

const ownAmountOf = (line: PayComponentRecord) =>
  withAdditionalAmount(orZero(line.overrideAmount ?? line.amount), line);
/** Returns the amount of a deduction, including collected arrears. */
function deductedAmountOf(line: PayComponentRecord): BigDecimal {
  if (!isActive(line)) return zero;
  const arrears = line.blockArrearsCollectionIndicator ? null : line.shortfallCollectionAmount;
  return ownAmountOf(line).plus(orZero(arrears));
}

/** Returns what each deduction has taken. If the pay was too low, the last ones get less. */
export function deductedAmountsByLine({
  payComponents,
  deductionAmount,
}: CheckRecord): Map<PayComponentRecord, BigDecimal> {
  const deductions = payComponents.filter(({ kind }) => kind === 'deduction');
  const amounts = new Map(deductions.map((line) => [line, deductedAmountOf(line)]));
  let missing = sumOf([...amounts.values()]).minus(orZero(deductionAmount));
  for (const [line, amount] of [...amounts].toReversed()) {
    const reduction = smaller(atLeastZero(missing), atLeastZero(amount));
    amounts.set(line, amount.minus(reduction));
    missing = missing.minus(reduction);
  }
  return amounts;
}

/**
 * Returns how much of a deduction's arrears the check has collected. Its regular amount is taken
 * first.
 */
export function collectedBy(check: CheckRecord, payComponentId: string): BigDecimal {
  const deductions = [...deductedAmountsByLine(check)].filter(
    ([line]) => line.clientPayCompId === payComponentId,
  );
  return sumOf(deductions.map(([line, amount]) => atLeastZero(amount.minus(ownAmountOf(line)))));
}

/**
 * Calculates a deduction, and returns its amount. A recurring deduction is limited by the available
 * pay. One that was entered on the check is not.
 */
function calculateDeduction(
  line: PayComponentRecord,
  payee: Recurring,
  gross: BigDecimal,
  available: BigDecimal,
): BigDecimal {
  if (line.arrearsBalance !== null) {
    // Another payroll may have collected some arrears since this check was started.
    const owed = orZero(payee.arrears?.[line.clientPayCompId]);
    line.arrearsBalance = figureToSend(owed);
    line.shortfallCollectionAmount = figureToSend(
      smaller(owed, orZero(line.shortfallCollectionAmount)),
    );
  }
  if (line.overrideAmount !== null) return deductedAmountOf(line);
  const usual = payee.recurringFigures[line.clientPayCompId];
  // An empty percentage is replaced by the usual one, like an amount.
  if (line.calcTypeId === 'PERCENTAGE') line.percent ??= usual ?? null;
  const wanted = line.percent === null ? orZero(usual) : percentOf(gross, line.percent);
  line.amount = figureToSend(smaller(wanted, atLeastZero(available)));
  return smaller(deductedAmountOf(line), atLeastZero(available));
}

export function grossOf(check: CheckRecord): BigDecimal {
  // A voiding check has the figures of the voided one.
  if (isVoid(check)) return orZero(check.grossAmount);
  if (check.checkType.value === 'VENDOR') return orZero(check.amount);
  return sumOf(check.payComponents.filter(({ kind }) => kind === 'earning').map(earnedAmountOf));
}

export const hoursOf = (check: CheckRecord): BigDecimal =>
  sumOf(
    check.payComponents
      .filter((line) => line.kind === 'earning' && isActive(line) && !line.memoOnly)
      .map(({ hours }) => hours),
  );

const periodsPerYearByFrequency: Record<string, number> = { DAILY: 260, ...periodsPerYear };

/** What taxes depend on, besides the check itself. */
type TaxYear = Pick<TaxablePay, 'yearToDate' | 'periodsPerYear'>;

/**
 * Calculates a check, and stores the results on it. For a net-to-gross check, it finds the earning
 * that leads to the wanted net pay.
 */
export function calculate(
  check: CheckRecord,
  payee: Recurring,
  { yearToDate, periodsPerYear }: TaxYear,
): void {
  const { taxFrequency = '', checkEntryMethod } = check.checkParameters;
  const year = {
    yearToDate,
    periodsPerYear: periodsPerYearByFrequency[taxFrequency] ?? periodsPerYear,
  };
  const { netPayAmount: enteredNetPay } = check;
  if (checkEntryMethod === 'NTOG') calculateGross(check, payee, year);
  else calculateNet(check, payee, year);
  // The net pay of a manual check is fixed, because it was paid already.
  if (check.checkType.value === 'MANUAL' && enteredNetPay !== null)
    check.netPayAmount = enteredNetPay;
}

export const grossUpLineOf = ({ payComponents }: CheckRecord) =>
  payComponents.find((line) => line.grossUpToEarningIndicator && isActive(line));
const highestPayInCents = 999_999_999;

/**
 * Finds the gross pay for the entered net pay by binary search, in whole cents. This works because
 * more gross pay never means less net pay.
 */
function calculateGross(check: CheckRecord, payee: Recurring, year: TaxYear): void {
  const earning = grossUpLineOf(check);
  const wantedNetPay = decimalOf(check.netPayAmount ?? 0);
  if (!earning) {
    calculateNet(check, payee, year);
    return;
  }
  const calculateWith = (cents: number) => {
    earning.amount = figureToSend(decimalOf(cents).times(decimalOf('0.01')));
    calculateNet(check, payee, year);
    return decimalOf(check.netPayAmount!);
  };
  let low = 0;
  let high = highestPayInCents;
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    const netPay = calculateWith(middle);
    if (netPay.isLessThan(wantedNetPay)) low = middle + 1;
    else high = middle;
  }
  calculateWith(low);
}

/**
 * Returns the percentage of the pay that a tax applies to. Earnings that are assigned to certain
 * states or local taxes are taxed only there. Undefined if no earning is assigned.
 */
function taxedPercentOf(
  check: CheckRecord,
  { id, state, allocation, percentOfEarningsTaxed }: WithholdingRecord,
): NumberOrText | undefined {
  const { localWithholdings = [], stateWithholdings = [] } = check.checkWithholdings ?? {};
  const isLocalTax = localWithholdings.some((tax) => tax.id === id);
  const isStateTax = stateWithholdings.some((tax) => tax.id === id);
  const isAssignedHere = (line: PayComponentRecord): boolean | undefined => {
    if (isLocalTax) return line.localTaxes?.some((tax) => tax.id === id);
    return line.stateWithholdingsOverriddenIndicator && isStateTax
      ? line.stateWithholdingStates?.includes(state!)
      : undefined;
  };
  const usualPercent = decimalOf(allocation ?? percentOfEarningsTaxed ?? 100);
  const percentOf = (line: PayComponentRecord) => {
    const isHere = isAssignedHere(line);
    if (isHere === undefined) return usualPercent;
    return isHere ? decimalOf(100) : zero;
  };
  const earnings = check.payComponents.filter(({ kind }) => kind === 'earning');
  const gross = grossOf(check);
  if (gross.equals(zero) || earnings.every((line) => isAssignedHere(line) === undefined))
    return undefined;
  return sumOf(earnings.map((line) => earnedAmountOf(line).times(percentOf(line))))
    .dividedBy(gross)
    .round(4)
    .toJSON();
}

function calculateNet(check: CheckRecord, payee: Recurring, year: TaxYear): void {
  const gross = grossOf(check);
  const deductions = check.payComponents.filter(
    (line) => line.kind === 'deduction' && isActive(line),
  );
  const [deductedBeforeTaxes, deductedAfterTaxes] = partition(
    deductions,
    ({ clientPayCompId }) => clientPayCompId in taxesReducedBy,
  );

  // Refunded expenses aren't pay.
  const expenses = check.payComponents.filter((line) => line.clientPayCompId === mileageId);
  const pay = gross.minus(sumOf(expenses.map(earnedAmountOf)));
  let wages = pay;
  let income = pay;
  let remaining = gross;
  // Some deductions lower all taxes, and others only the income tax.
  for (const line of deductedBeforeTaxes) {
    const amount = calculateDeduction(line, payee, pay, remaining);
    remaining = remaining.minus(amount);
    income = income.minus(amount);
    if (taxesReducedBy[line.clientPayCompId] === 'all') wages = wages.minus(amount);
  }
  const taxes = check.checkWithholdings
    ? withhold(check.checkWithholdings, {
        wages: atLeastZero(wages),
        income: atLeastZero(income),
        taxedPercentOf: (tax) => taxedPercentOf(check, tax),
        ...year,
      })
    : zero;
  remaining = remaining.minus(taxes);
  for (const line of deductedAfterTaxes)
    remaining = remaining.minus(calculateDeduction(line, payee, pay, remaining));

  check.grossAmount = figureToSend(gross);
  check.taxAmount = figureToSend(taxes);
  check.deductionAmount = figureToSend(gross.minus(taxes).minus(remaining));
  check.netPayAmount = figureToSend(remaining);
}
