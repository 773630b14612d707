import { expect, test } from 'vitest';
import { taxIdsIn } from './taxes';

test.each([
  [' US-1, ,US-2 ', ['US-1', 'US-2']],
  [['US-1'], ['US-1']],
  [undefined, []],
])('the keys of the federal taxes: %j', (keys, expected) => {
  expect(taxIdsIn(keys)).toEqual(expected);
});
