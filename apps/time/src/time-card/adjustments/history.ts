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
  const recordsByType = groupBy(records, ({ PayAdjustmentID }) => PayAdjustmentID);
  const summaries = Object.values(recordsByType).map((recordsOfType) => {
    const { PayAdjustmentID } = recordsOfType[0]!;
    const type = types.find((one) => one.PayAdjustmentID === PayAdjustmentID);
    return {
      PayAdjustmentID,
      PayAdjustmentName: type?.PayAdjustmentName ?? '',
      amount: sumOfAmounts(recordsOfType),
      Days: daysOf(recordsOfType),
    };
  });
  return summaries.sort((a, b) => a.PayAdjustmentName.localeCompare(b.PayAdjustmentName));
}

function daysOf(records: readonly EmployeePayAdjustment[]): PayAdjustmentHistorySummary['Days'] {
  const recordsByDay = groupBy(records, ({ PayAdjustmentDate }) => dayIn(PayAdjustmentDate));
  const days = Object.entries(recordsByDay).map(([day, recordsOfDay]) => ({
    day,
    amount: sumOfAmounts(recordsOfDay),
    EmpApproved: recordsOfDay.every((one) => one.EmpApproved),
  }));
  return sortBy(days, ['day']);
}
