import { expect, test } from 'vitest';
import type { AccountFund } from '../shared/account-records';
import { balanceOf, percentText } from './account';

test('a figure that comes as a text is one', () => {
  const funds = [{ currentBalance: '100.10' }, { currentBalance: 20 }, {}] as unknown as AccountFund[];
  expect(balanceOf({ funds })).toBe(120.1);
  expect(percentText('4.250')).toBe('4.25%');
});
