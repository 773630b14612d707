import { expect, test } from 'vitest';
import { rateOperators } from '../codes/codes';
import {
  dollarAmountOf,
  isActiveIn,
  type PayAdjustmentType,
  sumOfAmounts,
  unitsIn,
} from './pay-adjustments';

const type: PayAdjustmentType = {
  PayAdjustmentID: 1,
  PayAdjustmentName: 'Mileage',
  UnitLabel: 'miles',
  StartDateTime: '2026-01-01T00:00:00',
  EndDateTime: '2026-12-31T00:00:00',
  UseFormula: true,
  UseEmpPayRate: false,
  EmpPayRate: 24.5,
  PayPerUnit: 12,
  OperatorType: rateOperators.TIMES,
  IsDeduction: false,
  IsDeleted: false,
};
const withOwnRate = { UseEmpPayRate: true };
const withoutFormula = { UseFormula: false };

test.each<{
  entered: string;
  changes: Partial<PayAdjustmentType>;
  overrideRate?: number;
  amount?: string;
}>([
  { entered: '2.5', changes: {}, amount: '30.00' },
  { entered: '2.5', changes: { OperatorType: rateOperators.PLUS }, amount: '14.50' },
  { entered: '2.5', changes: { OperatorType: rateOperators.MINUS }, amount: '-9.50' },
  { entered: '3', changes: { PayPerUnit: 10, IsDeduction: true }, amount: '-30.00' },
  { entered: '0.00005', changes: { PayPerUnit: 10_000 }, amount: '1.00' },
  // Floating point numbers would round this to 1.00.
  { entered: '1.005', changes: { PayPerUnit: 1 }, amount: '1.01' },
  { entered: '2', changes: withOwnRate, amount: '49.00' },
  { entered: '2', changes: withOwnRate, overrideRate: 26.35, amount: '52.70' },
  { entered: '2', changes: {}, overrideRate: 26.35, amount: '24.00' },
  { entered: '2', changes: { ...withOwnRate, EmpPayRate: null } },
  {
    entered: '2',
    changes: { ...withOwnRate, EmpPayRate: null },
    overrideRate: 26.35,
    amount: '52.70',
  },
  { entered: '$1,250.50', changes: withoutFormula, amount: '1250.50' },
  { entered: '25', changes: { ...withoutFormula, IsDeduction: true }, amount: '-25.00' },
])(
  'Entering $entered for a type with $changes and a custom rate of $overrideRate gives $amount',
  ({ entered, changes, overrideRate = 0, amount }) => {
    const changedType = { ...type, ...changes };
    const units = unitsIn(entered, changedType)!;
    expect(dollarAmountOf(changedType, units, overrideRate)?.toString(2)).toBe(amount);
  },
);

test.each(['', 'abc', '0', '-5', '1e3', '12,5', '.', '1000000000'])(
  '"%s" can’t be saved as an amount',
  (text) => {
    expect(unitsIn(text, type)).toBeUndefined();
  },
);

test('An amount with three decimals is refused, as it could mean thousands', () => {
  expect(unitsIn('1.250', { ...type, ...withoutFormula })).toBeUndefined();
  expect(unitsIn('1.250', type)?.toString()).toBe('1.25');
});

test('A sum of amounts is exact to the cent, and unknown if one of them is hidden', () => {
  const sumOf = (...amounts: (number | null)[]) =>
    sumOfAmounts(amounts.map((Amount) => ({ Amount })))?.toString(2);
  expect(sumOf()).toBe('0.00');
  expect(sumOf(0.1, 0.2, -0.3)).toBe('0.00');
  expect(sumOf(10.005, 0)).toBe('10.01');
  expect(sumOf(5, null)).toBe(undefined);
});

test.each<[start: string, end: string, isActive: boolean]>([
  ['2026-12-28', '2027-01-10', true],
  ['2026-12-31', '2027-01-13', false],
  ['2025-12-19', '2026-01-01', true],
  ['2025-12-18', '2025-12-31', false],
])('A pay adjustment type of 2026 can be entered from %s to %s: %s', (start, end, isActive) => {
  expect(isActiveIn(type, start, end)).toBe(isActive);
});
