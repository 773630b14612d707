import type { EmployeePayAdjustment, PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { expect, test } from 'vitest';
import { aggregateHistory } from './history';

const adjustment = (PayAdjustmentID: number, day: string, Amount: number | null) =>
  ({
    PayAdjustmentID,
    PayAdjustmentDate: `2026-03-${day}T00:00:00`,
    Amount,
    EmpApproved: true,
  }) as EmployeePayAdjustment;

test('Pay adjustments are grouped by type and day, and a day is approved only if all of them are', () => {
  const types = [
    { PayAdjustmentID: 1, PayAdjustmentName: 'Tools' },
    { PayAdjustmentID: 2, PayAdjustmentName: 'Mileage' },
  ] as PayAdjustmentType[];
  const records = [
    adjustment(1, '06', 5),
    adjustment(1, '05', 10.005),
    adjustment(2, '05', null),
    { ...adjustment(1, '05', 0), EmpApproved: false },
    adjustment(9, '05', 1),
  ];
  const summaries = aggregateHistory(records, types).map(({ PayAdjustmentName, amount, Days }) => [
    PayAdjustmentName,
    amount?.toString(2),
    ...Days.map((day) => `${day.day.slice(8)} ${day.amount?.toString(2)} ${day.EmpApproved}`),
  ]);
  expect(summaries).toEqual([
    ['', '1.00', '05 1.00 true'],
    ['Mileage', undefined, '05 undefined true'],
    ['Tools', '15.01', '05 10.01 false', '06 5.00 true'],
  ]);
});
