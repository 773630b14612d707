import { expect, test } from 'vitest';
import { BigDecimal } from '../big-decimal/big-decimal';
import { countText, qelBigDecimalToCurrency, qelCurrency, rateText, typedFigure } from './money';

test.each([
  ['25', '25.00', '$25.00'],
  ['1500', '1,500.00', '$1,500.00'],
  ['-1234567.895', '-1,234,567.90', '-$1,234,567.90'],
  ['999999', '999,999.00', '$999,999.00'],
  ['-0.001', '0.00', '$0.00'],
])('Formats %s as money', (figure, plain, withSign) => {
  expect(qelCurrency(figure)).toEqual(plain);
  expect(qelBigDecimalToCurrency(new BigDecimal(figure))).toEqual(withSign);
});

test('Accepts an amount with commas, and shows nothing for an invalid one', () => {
  expect(qelCurrency('1,500')).toBe('1,500.00');
  expect(qelCurrency('')).toBe('');
  expect(qelCurrency('abc')).toBe('');
  expect(qelBigDecimalToCurrency(undefined)).toBe('');
});

test('An hourly rate keeps up to four decimals', () => {
  expect(['25', '21.505', 50_000 / 2080, -0.5].map(rateText)).toEqual([
    '$25.00',
    '$21.505',
    '$24.0385',
    '-$0.50',
  ]);
});

test('Formats counts with thousands separators', () => {
  expect([0, 999, 5003, 1234567].map(countText)).toEqual(['0', '999', '5,003', '1,234,567']);
});

test.each([
  ['7.5', '7.5'],
  [' .25 ', '.25'],
  ['1,234,567.89', '1234567.89'],
  ['$2,500.00', '2500.00'],
  ['−$ 5', '-5'],
  ['5$', undefined],
  ['', undefined],
  // Some users write seven and a half like this. It must not be read as 75.
  ['7,5', undefined],
  ['12,5', undefined],
  ['0,500', undefined],
  ['1,23,456', undefined],
  ['1e3', undefined],
  ['-', undefined],
])('Typing "%s" is read as %s', (text, figure) => {
  expect(typedFigure(text, 2, false)).toBe(figure);
});

test.each([
  ['7,5', 4, '7.5'],
  [',125', 4, '.125'],
  ['1250,50', 2, '1250.50'],
  ['1,250', 2, '1250'],
  ['1,250', 4, undefined],
  ['0,125', 4, '0.125'],
  ['7,3333', 4, '7.3333'],
  ['1,250.50', 2, '1250.50'],
  ['1,2,3', 2, undefined],
])(
  'Where the decimal separator is a comma, "%s" with up to %d decimals is read as %s',
  (text, places, figure) => {
    expect(typedFigure(text, places, true)).toBe(figure);
  },
);
