import { BigDecimal } from '@vandrel/framework/big-decimal';
import { figureOf, sum } from '@vandrel/payroll/figures';
import type { MiscellaneousTotal, PayrollTotalsRecord } from '@vandrel/payroll/records';
import { compact, isNil } from 'es-toolkit';

/** The name of the line that adds up the hours that are noted, not paid. */
const PAYROLL_QUICK_TOTALS_IS_MEMO_VALUE = 'payroll.review.totals.memoHours';

export interface ReviewTotals {
  totalCheckCount: number;
  hours: readonly { payComponentName?: string | null; hours: BigDecimal | undefined }[];
  totalHours: BigDecimal | undefined;
  /** What all hours together are paid with. Undefined where the user may not see it. */
  payForHours: BigDecimal | undefined;
  miscellaneous: readonly MiscellaneousTotal[];
  isTotalEarningsMasked: boolean;
  isTotalMiscMasked: boolean;
  /** What workers get, and below it vendors. Undefined where the user may not see it. */
  earnings: BigDecimal | undefined;
  vendors: BigDecimal | undefined;
  hasVendors: boolean;
  totalEarningsAmount: BigDecimal;
  isMasked: boolean;
  payrollVersion: string | undefined;
}

/** The totals as the page shows them. What the user may not see is left out of the sum. */
export function reviewTotalsOf({
  checkTotals,
  payrollTotal,
  hasVendors,
  vendorTotalDecimal,
  payrollVersion,
}: PayrollTotalsRecord): ReviewTotals {
  const miscellaneous = checkTotals.miscellaneous ?? [];
  const isTotalMiscMasked = miscellaneous.length > 0 && isNil(checkTotals.totalMiscellaneous);
  const hours = (checkTotals.hours ?? []).map((one) => ({ ...one, hours: figureOf(one.hours) }));
  const memoHours = sum(compact(hours.filter((one) => one.isMemoHours).map((one) => one.hours)));
  const totalHours = figureOf(checkTotals.totalHours);
  const earnings = figureOf(payrollTotal?.earningsDecimal);
  const vendors = figureOf(vendorTotalDecimal);
  return {
    totalCheckCount: checkTotals.totalChecks ?? 0,
    hours: memoHours.isGreaterThan(BigDecimal.ZERO)
      ? [...hours, { payComponentName: PAYROLL_QUICK_TOTALS_IS_MEMO_VALUE, hours: memoHours }]
      : hours,
    totalHours,
    payForHours: isTotalMiscMasked
      ? undefined
      : figureOf(checkTotals.totalEarnings)?.minus(figureOf(checkTotals.totalMiscellaneous) ?? BigDecimal.ZERO),
    miscellaneous,
    isTotalEarningsMasked: isNil(checkTotals.totalEarnings) && (totalHours ?? BigDecimal.ZERO).isGreaterThan(BigDecimal.ZERO),
    isTotalMiscMasked,
    earnings,
    vendors,
    hasVendors: hasVendors === true,
    totalEarningsAmount: earnings ? sum([earnings, ...(hasVendors && vendors ? [vendors] : [])]) : BigDecimal.ZERO,
    // What is left out is not zero either.
    isMasked: (payrollTotal && isNil(payrollTotal.earningsDecimal)) || vendorTotalDecimal === null || (hasVendors === true && !vendors),
    payrollVersion,
  };
}
