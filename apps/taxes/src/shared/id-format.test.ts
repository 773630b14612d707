import { expect, test } from 'vitest';
import { exampleOf, formatIdNumber, isWellFormed, longestOf } from './id-format';

test.each([
  ['12-3456789', ['##-#######'], true],
  ['123456789', ['##-#######', '#########'], true],
  ['12-345678', ['##-#######'], false],
  ['x12-3456789', ['##-#######'], false],
  ['A-123-456789', ['@-###-######'], true],
  ['WTH-12345678-9', ['WTH-########-#'], true],
  ['1234', ['*.#*'], false],
  ['a.1b', ['*.#*'], true],
  ['12-3456789', ['99-9999999', '#########'], true],
  ['anything', [], true],
  ['', [], false],
])('The tax ID %s matches the formats %j: %s', (number, masks, expected) => {
  expect(isWellFormed(number, masks)).toBe(expected);
});

test('The example for a tax ID format matches that format', () => {
  for (const mask of ['##-#######', 'WTH-########-#', '@-*##'])
    expect(isWellFormed(exampleOf(mask), [mask])).toBe(true);
  expect(longestOf(['12345', '1234567'])).toBe(7);
  expect(longestOf([])).toBe(20);
  expect(longestOf()).toBe(20);
});

test.each([
  ['314 486 842', ['#########'], '314486842'],
  [' 12 3456789', ['###', '##-#######'], '12-3456789'],
  ['wth 12345678 9', ['WTH-########-#'], 'WTH-12345678-9'],
  ['a-123-456789', ['@-###-######'], 'A-123-456789'],
  ['314 486 84', ['#########'], '314 486 84'],
  ['12 - 34', undefined, '12 - 34'],
])('The typed tax ID %s in the formats %j becomes %s', (typed, masks, expected) => {
  expect(formatIdNumber(masks, typed)).toBe(expected);
});
