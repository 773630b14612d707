/*
 * Checks that records merge deeply with later values winning, and that the result shares no plain
 * data with its input.
 */
import { expect, test } from 'vitest';
import { merged } from './merged';

test.each([
  ['later members win, missing ones stay', [{ a: 1, b: { c: 2, d: 3 } }, { b: { c: 4 } }], { a: 1, b: { c: 4, d: 3 } }],
  ['a list replaces a list', [{ tags: ['a', 'b'] }, { tags: ['c'] }], { tags: ['c'] }],
  ['an absent value replaces nothing', [{ a: 1 }, undefined, { a: undefined, b: null }], { a: 1, b: null }],
])('%s', (_, records, expected) => {
  expect(merged(...records)).toEqual(expected);
});

test('plain data is copied, everything else is the same object', () => {
  const given = { rows: [{ hours: 8 }], file: new Blob(['x']), form: new FormData(), done: () => 1 };
  const copy = merged(given);
  // Writes through the copy, so a list or row shared with `given` would fail the next check.
  copy.rows[0]!.hours = 0;
  expect(given.rows).toEqual([{ hours: 8 }]);
  expect([copy.file, copy.form, copy.done]).toEqual([given.file, given.form, given.done]);
  expect(copy.file).toBe(given.file);
});
