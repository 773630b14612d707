import { expect, test } from 'vitest';
import { taxIdsIn } from './taxes';

test.each([
  [' US-1, ,US-2 ', ['US-1', 'US-2']],
  [['US-1'], ['US-1']],
  [undefined, []],
])('Reads the federal tax IDs from %j', (keys, expected) => {
  expect(taxIdsIn(keys)).toEqual(expected);
});
