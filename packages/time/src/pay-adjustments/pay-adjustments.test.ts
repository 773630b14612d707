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

test.each<
  [
    entered: string,
    changes: Partial<PayAdjustmentType>,
    override: number,
    amount: string | undefined,
  ]
>([
  ['2.5', {}, 0, '30.00'],
  ['2.5', { OperatorType: rateOperators.PLUS }, 0, '14.50'],
  ['2.5', { OperatorType: rateOperators.MINUS }, 0, '-9.50'],
  ['3', { PayPerUnit: 10, IsDeduction: true }, 0, '-30.00'],
  ['0.00005', { PayPerUnit: 10_000 }, 0, '1.00'],
  // Floating point numbers would round this to 1.00.
  ['1.005', { PayPerUnit: 1 }, 0, '1.01'],
  ['2', withOwnRate, 0, '49.00'],
  ['2', withOwnRate, 26.35, '52.70'],
  ['2', {}, 26.35, '24.00'],
  ['2', { ...withOwnRate, EmpPayRate: null }, 0, undefined],
  ['2', { ...withOwnRate, EmpPayRate: null }, 26.35, '52.70'],
  ['$1,250.50', withoutFormula, 0, '1250.50'],
  ['25', { ...withoutFormula, IsDeduction: true }, 0, '-25.00'],
])(
  'Entering %s for a type with %o and a custom rate of %d gives %s',
  (entered, changes, override, amount) => {
    const changedType = { ...type, ...changes };
    const units = unitsIn(entered, changedType)!;
    expect(dollarAmountOf(changedType, units, override)?.toString(2)).toBe(amount);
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
