import { expect, test } from 'vitest';
import { missingWrappers } from '../../../zarnet/scripts/wrappers.mjs';

test('Every element has a React wrapper (node packages/zarnet/scripts/wrappers.mjs creates missing ones)', () => {
  expect([...missingWrappers('quon').keys()]).toEqual([]);
});
