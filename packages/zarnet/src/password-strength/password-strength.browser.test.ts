/*
 * Checks each strength, including the empty password and characters outside ASCII.
 */
import { expect, test } from 'vitest';
import { getPasswordStrength } from './password-strength';

// "bakery12345" has 11 × log2(26 + 10) ≈ 57 bits, which is between 40 and 60, so its strength is
// 2.
test.each([
  ['', 0],
  ['a', 1],
  ['bakery', 1],
  ['bakery12345', 2],
  ['Bakery-12345', 3],
  ['correct horse battery staple', 4],
  ['€'.repeat(500), 4],
])('The password %s has the strength %i', (password, strength) => {
  expect(getPasswordStrength(password)).toBe(strength);
});
