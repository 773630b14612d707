import { BigDecimal } from '@vandrel/framework/big-decimal';
import { bigDecimalOf, isNonZero, sum } from '@vandrel/payroll/figures';
import type { PayrollTotalsRecord } from '@vandrel/payroll/records';
import { compact, isNil } from 'es-toolkit';

/** The name of the line that adds up the hours that are noted, not paid. */
const PAYROLL_QUICK_TOTALS_IS_MEMO_VALUE = 'payroll.review.totals.memoHours';

export interface ReviewTotals {
  totalCheckCount: number;
  hours: readonly { payComponentName?: string | null; hours: BigDecimal | undefined; isMemoHours?: boolean | null }[];
  totalHours: BigDecimal | undefined;
  /** What all hours together are paid with. Null where the user may not see it, as all amounts below. */
  payForHours: BigDecimal | null;
  miscellaneous: readonly { payComponentName?: string | null; amount: BigDecimal | null }[];
  /** What workers get, and below it vendors. */
  earnings: BigDecimal | null;
  vendors: BigDecimal | null;
  hasVendors: boolean;
  totalEarningsAmount: BigDecimal | null;
}

/** What is paid, kind by kind: another text once that has changed. A service may list the kinds in another order each time. */
export const payHashOf = ({ totalCheckCount, totalHours, totalEarningsAmount, hours, miscellaneous }: ReviewTotals): string => {
  const kinds = [
    ...hours.map((one) => `${one.payComponentName} ${one.hours}`),
    ...miscellaneous.map((one) => `${one.payComponentName} ${one.amount}`),
  ];
  return [totalCheckCount, totalHours, totalEarningsAmount, ...kinds.sort()].join();
};

/** The totals as the page shows them. Once the user may not see what workers or vendors get, all amounts are hidden. */
export function reviewTotalsOf({ checkTotals, payrollTotal, hasVendors, vendorTotalDecimal }: PayrollTotalsRecord): ReviewTotals {
  const miscellaneous = checkTotals.miscellaneous ?? [];
  const hours = (checkTotals.hours ?? []).map((one) => ({ ...one, hours: bigDecimalOf(one.hours) }));
  const memoHours = sum(compact(hours.filter((one) => one.isMemoHours).map((one) => one.hours)));
  const totalHours = bigDecimalOf(checkTotals.totalHours);
  const earnings = bigDecimalOf(payrollTotal?.earningsDecimal);
  const vendors = bigDecimalOf(vendorTotalDecimal);
  // What is left out is not zero either, unless there are no vendors: a service may write null for what they get.
  const isHidden = (payrollTotal && !earnings) || (hasVendors === true && !vendors);
  const shown = (amount: BigDecimal | undefined) => (isHidden ? null : (amount ?? null));
  const isMiscHidden = miscellaneous.length > 0 && isNil(checkTotals.totalMiscellaneous);
  const areEarningsHidden = isNil(checkTotals.totalEarnings) && isNonZero(totalHours);
  // Some services count only what hours are paid with as `totalEarnings`.
  const allEarnings = earnings ?? bigDecimalOf(checkTotals.totalEarnings);
  return {
    totalCheckCount: checkTotals.totalChecks ?? 0,
    hours: memoHours.isGreaterThan(BigDecimal.ZERO)
      ? [...hours, { payComponentName: PAYROLL_QUICK_TOTALS_IS_MEMO_VALUE, hours: memoHours }]
      : hours,
    totalHours,
    payForHours:
      isMiscHidden || areEarningsHidden ? null : shown(allEarnings?.minus(bigDecimalOf(checkTotals.totalMiscellaneous) ?? BigDecimal.ZERO)),
    miscellaneous: miscellaneous.map(({ payComponentName, amount }) => ({
      payComponentName,
      amount: isMiscHidden ? null : shown(bigDecimalOf(amount)),
    })),
    earnings: areEarningsHidden ? null : shown(earnings),
    vendors: shown(vendors),
    hasVendors: hasVendors === true,
    totalEarningsAmount: shown(earnings ? sum(compact([earnings, hasVendors && vendors])) : BigDecimal.ZERO),
  };
}
