import { expect, test } from 'vitest';
import { accountNumberPattern } from './account-numbers';

test.each([
  ['44001234', '021000021', true],
  ['4400 1234', '', true],
  ['123', '021000021', false],
  ['021000021', '0210 0002-1', false],
  ['0210-0002 1 ', '021000021', false],
  ['0210000214', '021000021', true],
])(
  'Account number %s is possible with the routing number “%s”: %s',
  (typed, routingNumber, isPossible) => {
    const pattern = new RegExp(`^(?:${accountNumberPattern(routingNumber)})$`, 'v');
    expect(pattern.test(typed)).toBe(isPossible);
  },
);
