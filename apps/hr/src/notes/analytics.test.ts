/*
 * Checks how filters and search texts are worded for analytics. Each table row gives the inputs
 * and the expected text. dateKind receives a fixed current day, so its results don't depend on the
 * clock.
 */
import { characterTypeOf } from '@vandrel/framework/analytics';
import { expect, test } from 'vitest';
import { dateKind, filterCriteria } from './analytics';

const yesterday = '2026-03-04';
const now = '2026-03-05';
const tomorrow = '2026-03-06';

test.each([
  ['', '', 'None'],
  [now, '', 'Current Date Only'],
  [now, now, 'Current Date Only'],
  [now, tomorrow, 'Current and Future Dates'],
  [yesterday, now, 'Current and Past Dates'],
  [yesterday, tomorrow, 'Past and Future Dates'],
  [tomorrow, tomorrow, 'Future Dates Only'],
  [yesterday, yesterday, 'Past Dates Only'],
])('Reports a date filter from "%s" to "%s" as “%s”', (from, to, kind) =>
  expect(dateKind({ from, to }, now)).toBe(kind),
);

// The first row lists its tags unsorted to prove that the output sorts them. The last shows that a
// lone day counts as no criterion.
test.each([
  [['Training', 'Career'], now, now, 'Career, Training, Single Date'],
  [['Career'], yesterday, now, 'Career, Multi Date'],
  [[], now, '', 'None'],
] as const)('%j from "%s" to "%s": %s', (tags, from, to, criteria) =>
  expect(filterCriteria({ tags, from, to })).toBe(criteria),
);

test.each([
  ['abc', 'Alpha'],
  ['123', 'Numeric'],
  ['a1', 'Alphanumeric'],
  ['-', null],
])('Reports the characters of the search text "%s" as %s', (text, type) =>
  expect(characterTypeOf(text)).toBe(type),
);
