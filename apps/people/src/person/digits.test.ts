import { expect, test } from 'vitest';
import { digitsOfPhone, tenDigits } from './digits';

test.each([
  ['(216) 555-0199', true],
  [' +1 (216) 555-0199 ', true],
  ['1-216-555-0199', true],
  ['216-555-019', false],
  ['216-555-0199 x12', false],
])('"%s" is a phone number: %s', (typed, isOne) => {
  expect(new RegExp(`^(?:${tenDigits})$`, 'v').test(typed)).toBe(isOne);
  if (isOne) expect(digitsOfPhone(typed)).toBe('2165550199');
});
