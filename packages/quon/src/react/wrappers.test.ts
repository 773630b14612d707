import { expect, test } from 'vitest';
import { missingWrappers } from '../../../zarnet/scripts/wrappers.mjs';

test('every element has its React wrapper (node packages/zarnet/scripts/wrappers.mjs writes what is missing)', () => {
  expect([...missingWrappers('quon').keys()]).toEqual([]);
});
