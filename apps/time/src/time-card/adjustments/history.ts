import type { Day } from '@vandrel/core/day';
import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { dayIn } from '@vandrel/time/clock';
import {
  type EmployeePayAdjustment,
  type PayAdjustmentType,
  sumOfAmounts,
} from '@vandrel/time/pay-adjustments';
import { groupBy, sortBy } from 'es-toolkit';

/** The total of one type of adjustment in a range, with its days. */
export interface PayAdjustmentHistorySummary {
  PayAdjustmentID: number;
  PayAdjustmentName: string;
  amount: BigDecimal | undefined;
  Days: { day: Day; amount: BigDecimal | undefined; EmpApproved: boolean }[];
}

/**
 * Groups the adjustments by type and sorts them by name. Types that no longer exist have no name
 * and come first.
 */
export function aggregateHistory(
  records: readonly EmployeePayAdjustment[],
  types: readonly PayAdjustmentType[],
): PayAdjustmentHistorySummary[] {
  const groups = Object.values(groupBy(records, ({ PayAdjustmentID }) => PayAdjustmentID)).map(
    (ofType) => {
      const { PayAdjustmentID } = ofType[0]!;
      const days = Object.entries(
        groupBy(ofType, ({ PayAdjustmentDate }) => dayIn(PayAdjustmentDate)),
      );
      return {
        PayAdjustmentID,
        PayAdjustmentName:
          types.find((type) => type.PayAdjustmentID === PayAdjustmentID)?.PayAdjustmentName ?? '',
        amount: sumOfAmounts(ofType),
        Days: sortBy(days, [([day]) => day]).map(([day, ofDay]) => ({
          day,
          amount: sumOfAmounts(ofDay),
          EmpApproved: ofDay.every((one) => one.EmpApproved),
        })),
      };
    },
  );
  return groups.sort((a, b) => a.PayAdjustmentName.localeCompare(b.PayAdjustmentName));
}
