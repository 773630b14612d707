import { expect, test } from 'vitest';
import { BigDecimal } from '../big-decimal/big-decimal';
import { countText, qelBigDecimalToCurrency, qelCurrency } from './money';

test.each([
  ['25', '25.00', '$25.00'],
  ['1500', '1,500.00', '$1,500.00'],
  ['-1234567.895', '-1,234,567.90', '-$1,234,567.90'],
  ['999999', '999,999.00', '$999,999.00'],
  ['-0.001', '0.00', '$0.00'],
])('%s as money', (figure, plain, withSign) => {
  expect([qelCurrency(figure), qelBigDecimalToCurrency(new BigDecimal(figure))]).toEqual([plain, withSign]);
});

test('what was typed with commas is an amount, and what is none shows nothing', () => {
  expect([qelCurrency('1,500'), qelCurrency(''), qelCurrency('abc'), qelBigDecimalToCurrency(undefined)]).toEqual(['1,500.00', '', '', '']);
});

test('how many there are', () => {
  expect([0, 999, 5003, 1234567].map(countText)).toEqual(['0', '999', '5,003', '1,234,567']);
});
