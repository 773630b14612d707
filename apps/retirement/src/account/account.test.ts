import { expect, test } from 'vitest';
import type { AccountFund } from '../shared/account-records';
import { balanceOf, percentText } from './account';

test('Amounts and percentages that are sent as text are read as numbers', () => {
  const funds = [
    { currentBalance: '100.10' },
    { currentBalance: 20 },
    {},
  ] as unknown as AccountFund[];
  expect(balanceOf({ funds })).toBe(120.1);
  expect(percentText('4.250')).toBe('4.25%');
});
