/*
 * Checks which typed texts match the phone pattern, and that the matches reduce to the same ten
 * digits.
 */
import { expect, test } from 'vitest';
import { phoneDigits, phonePattern } from './phone';

test.each([
  ['(216) 555-0199', true],
  [' +1 (216) 555-0199 ', true],
  ['1-216-555-0199', true],
  ['216-555-019', false],
  ['216-555-0199 x12', false],
])('"%s" is a valid phone number: %s', (typed, isOne) => {
  // Must match the whole text, as browsers require for `pattern`.
  expect(new RegExp(`^(?:${phonePattern})$`, 'v').test(typed)).toBe(isOne);
  if (isOne) expect(phoneDigits(typed)).toBe('2165550199');
});
