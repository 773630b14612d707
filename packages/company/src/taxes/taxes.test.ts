import { expect, test } from 'vitest';
import { keysIn } from './taxes';

test.each([
  [' US-1, ,US-2 ', ['US-1', 'US-2']],
  [['US-1'], ['US-1']],
  [undefined, []],
])('the keys of the federal taxes: %j', (keys, expected) => {
  expect(keysIn(keys)).toEqual(expected);
});
