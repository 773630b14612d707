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
  ['240', 'HOUR', true, { amount: '26.50', per: 'HOUR' }],
  ['2.40', 'HOUR', true, { amount: '26.50', per: 'HOUR' }],
  ['52000', 'YEAR', false, { amount: '26.50', per: 'HOUR' }],
  ['24.50', 'HOUR', false, { amount: '', per: 'HOUR' }],
] as const)('pay that is likely meant for another period, or without its point: %s, %s', (amount, per, isDoubtful, usual?) => {
  expect(isDoubtfulPay(amount, per, usual)).toBe(isDoubtful);
});
