/*
 * Checks how the four rows of a tile are divided when two lists compete for them.
 */
import { expect, test } from 'vitest';
import { visibleRowCounts } from './visible-row-counts';

test.each([
  [3, 1, [3, 1]],
  [3, 2, [2, 2]],
  [6, 0, [4, 0]],
  [0, 9, [0, 4]],
  [1, 9, [1, 3]],
  [9, 1, [3, 1]],
])('With %i and %i rows in its two lists, a tile shows %o', (first, second, shown) =>
  expect(visibleRowCounts(first, second)).toEqual(shown),
);
