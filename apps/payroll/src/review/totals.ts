import { BigDecimal } from '@vandrel/framework/big-decimal';
import { bigDecimalOf, isNonZero, sum } from '@vandrel/payroll/figures';
import type { PayrollTotalsRecord } from '@vandrel/payroll/records';
import { compact, isNil } from 'es-toolkit';

/** The name of the line with the total of unpaid hours. */
const PAYROLL_QUICK_TOTALS_IS_MEMO_VALUE = 'payroll.review.totals.memoHours';

export interface ReviewTotals {
  totalCheckCount: number;
  hours: readonly {
    payComponentName?: string | null;
    hours: BigDecimal | undefined;
    isMemoHours?: boolean | null;
  }[];
  totalHours: BigDecimal | undefined;
  /**
   * The pay for all hours together. Null if the user may not see it. This applies to all amounts
   * below.
   */
  payForHours: BigDecimal | null;
  miscellaneous: readonly { payComponentName?: string | null; amount: BigDecimal | null }[];
  /** The pay of workers. The pay of vendors is below. */
  earnings: BigDecimal | null;
  vendors: BigDecimal | null;
  hasVendors: boolean;
  totalEarningsAmount: BigDecimal | null;
}

/**
 * Returns a text that changes whenever the pay changes. The order of the earnings doesn't matter,
 * because the service may change it.
 */
export const payHashOf = ({
  totalCheckCount,
  totalHours,
  totalEarningsAmount,
  hours,
  miscellaneous,
}: ReviewTotals): string => {
  const earnings = [
    ...hours.map((line) => `${line.payComponentName} ${line.hours}`),
    ...miscellaneous.map((line) => `${line.payComponentName} ${line.amount}`),
  ];
  return [totalCheckCount, totalHours, totalEarningsAmount, ...earnings.sort()].join();
};

/**
 * Returns the totals for the page. If the user may not see the pay of workers or vendors, all
 * amounts are hidden.
 */
export function reviewTotalsOf({
  checkTotals,
  payrollTotal,
  hasVendors,
  vendorTotalDecimal,
}: PayrollTotalsRecord): ReviewTotals {
  const miscellaneous = checkTotals.miscellaneous ?? [];
  const hours = (checkTotals.hours ?? []).map((line) => ({
    ...line,
    hours: bigDecimalOf(line.hours),
  }));
  const memoLines = hours.filter((line) => line.isMemoHours);
  const memoHours = sum(compact(memoLines.map((line) => line.hours)));
  const totalHours = bigDecimalOf(checkTotals.totalHours);
  const earnings = bigDecimalOf(payrollTotal?.earningsDecimal);
  const vendors = bigDecimalOf(vendorTotalDecimal);
  // A missing amount means hidden and not zero. Without vendors, however, a service may send null
  // for their total.
  const isHidden = (payrollTotal && !earnings) || (hasVendors === true && !vendors);
  const nullIfHidden = (amount: BigDecimal | undefined) => (isHidden ? null : (amount ?? null));
  const isMiscHidden = miscellaneous.length > 0 && isNil(checkTotals.totalMiscellaneous);
  const areEarningsHidden = isNil(checkTotals.totalEarnings) && isNonZero(totalHours);
  // Some services include only the pay for hours in `totalEarnings`.
  const allEarnings = earnings ?? bigDecimalOf(checkTotals.totalEarnings);
  const totalMiscellaneous = bigDecimalOf(checkTotals.totalMiscellaneous) ?? BigDecimal.ZERO;
  const payForHours = allEarnings?.minus(totalMiscellaneous);
  const totalPay = earnings ? sum(compact([earnings, hasVendors && vendors])) : BigDecimal.ZERO;
  return {
    totalCheckCount: checkTotals.totalChecks ?? 0,
    hours: memoHours.isGreaterThan(BigDecimal.ZERO)
      ? [...hours, { payComponentName: PAYROLL_QUICK_TOTALS_IS_MEMO_VALUE, hours: memoHours }]
      : hours,
    totalHours,
    payForHours: isMiscHidden || areEarningsHidden ? null : nullIfHidden(payForHours),
    miscellaneous: miscellaneous.map(({ payComponentName, amount }) => ({
      payComponentName,
      amount: isMiscHidden ? null : nullIfHidden(bigDecimalOf(amount)),
    })),
    earnings: areEarningsHidden ? null : nullIfHidden(earnings),
    vendors: nullIfHidden(vendors),
    hasVendors: hasVendors === true,
    totalEarningsAmount: nullIfHidden(totalPay),
  };
}
