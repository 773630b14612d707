import { expect, test } from 'vitest';
import { isDoubtfulPay } from './pay';

test.each([
  ['2.13', 'HOUR', false],
  ['24.50', 'HOUR', false],
  ['2450', 'HOUR', true],
  ['52000', 'HOUR', true],
  ['52000', 'YEAR', false],
  ['52', 'YEAR', true],
  ['17.50', 'MONTH', true],
  ['180', 'DAY', false],
] as const)('pay that is likely meant for another period, or without its point: %s, %s', (amount, per, isDoubtful) => {
  expect(isDoubtfulPay(amount, per)).toBe(isDoubtful);
});
