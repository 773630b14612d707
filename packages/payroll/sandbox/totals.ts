import { groupBy, mapValues, partition } from 'es-toolkit';
import type { CheckRecord, PayrollTotalsRecord } from '../src/records/records';
import { figureToSend, isZero, orZero, sumOf } from './amounts';
import type { PayrollBook } from './book';
import { earnedAmountOf, grossOf, hoursOf, isVoid } from './calculate';
import { hiddenFigure } from './other-forms';
import type { KeptPayPeriod } from './pay-periods';

export function totalsOf(book: PayrollBook, payPeriod: KeptPayPeriod): PayrollTotalsRecord {
  const [workers, vendors] = partition(
    book.payeesOf(payPeriod),
    ({ worker }) => worker !== undefined,
  );
  const checksOf = (payees: typeof workers) =>
    book.allChecks(payPeriod, payees).map(({ check }) => check);
  const workerChecks = checksOf(workers);
  const vendorChecks = checksOf(vendors);
  const allChecks = [...workerChecks, ...vendorChecks];
  const earnings = figureToSend(sumOf(workerChecks.map(grossOf)));
  return {
    checkTotals: {
      // Voiding checks pay nobody, so they don't count. But if there are no others, they do,
      // because the payroll can still be submitted.
      totalChecks: allChecks.filter((check) => !isVoid(check)).length || allChecks.length,
      totalHours: figureToSend(sumOf(workerChecks.map(hoursOf))),
      totalEarnings: earnings,
      ...componentsOf(workerChecks),
    },
    payrollTotal: { earningsDecimal: earnings },
    hasVendors: vendors.length > 0,
    vendorTotalDecimal: figureToSend(sumOf(vendorChecks.map(grossOf))),
  };
}

/**
 * Returns the money that the company needs in its account: all pay that isn't paid yet, and the
 * employer's half of Social Security and Medicare. Deducted amounts stay in the account until the
 * company sends them on.
 */
export function cashBreakdownFor(book: PayrollBook, payPeriod: KeptPayPeriod) {
  const checksWithPayees = book.allChecks(payPeriod);
  const checks = checksWithPayees.map(({ check }) => check);
  const taxesToMatch = checks
    .flatMap(({ checkWithholdings }) => checkWithholdings?.federalWithholdings ?? [])
    .filter(({ isSocialSecurity, isMedicare }) => isSocialSecurity || isMedicare);
  const manualChecks = checksWithPayees.filter(
    (one) => book.paidCheckOf(one).checkType.value === 'MANUAL',
  );
  const pay = sumOf(checks.map(grossOf));
  const companyTaxes = sumOf(taxesToMatch.map(({ taxAmount }) => taxAmount));
  const alreadyPaid = sumOf(manualChecks.map(({ check }) => check.netPayAmount));
  const deducted = sumOf(checks.map(({ deductionAmount }) => deductionAmount));
  return {
    pay,
    alreadyPaid,
    deducted,
    companyTaxes,
    total: pay.minus(alreadyPaid).minus(deducted).plus(companyTaxes),
  };
}

function componentsOf(checks: readonly CheckRecord[]) {
  const earnings = checks
    .flatMap((check) => check.payComponents)
    .filter((line) => line.kind === 'earning' && !line.blocked);
  const [linesWithHours, otherLines] = partition(earnings, ({ hours }) => !isZero(orZero(hours)));
  const hoursByName = groupBy(linesWithHours, ({ name, memoOnly }) => `${name} ${memoOnly}`);
  const hours = Object.values(hoursByName).map((sameName) => ({
    payComponentName: sameName[0]!.name,
    hours: figureToSend(sumOf(sameName.map((line) => line.hours))),
    isMemoHours: sameName[0]!.memoOnly,
  }));
  const amountsByName = mapValues(
    groupBy(otherLines, ({ name }) => name),
    (sameName) => sumOf(sameName.map(earnedAmountOf)),
  );
  const miscellaneous = Object.entries(amountsByName)
    .filter(([, amount]) => !isZero(amount))
    .map(([payComponentName, amount]) => ({ payComponentName, amount: figureToSend(amount) }));
  const totalMiscellaneous = figureToSend(sumOf(Object.values(amountsByName)));
  return { hours, miscellaneous, totalMiscellaneous };
}

/** Returns the totals without amounts, for users who may not see pay. */
export function withoutAmounts({
  checkTotals,
  ...totals
}: PayrollTotalsRecord): PayrollTotalsRecord {
  const {
    totalEarnings: _earnings,
    totalMiscellaneous: _total,
    miscellaneous,
    ...shown
  } = checkTotals;
  return {
    ...totals,
    checkTotals: {
      ...shown,
      miscellaneous: miscellaneous?.map((one) => ({ ...one, amount: hiddenFigure })),
    },
    payrollTotal: { earningsDecimal: hiddenFigure },
    vendorTotalDecimal: hiddenFigure,
  };
}
