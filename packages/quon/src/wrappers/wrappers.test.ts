/*
 * Compares the generated wrappers with the files on disk.
 */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { wrappersOf } from '../../../zarnet/scripts/wrappers.mjs';

test('every element has its React wrapper (node packages/zarnet/scripts/wrappers.mjs quon writes what is missing)', () => {
  // Checks existence first, because reading a missing file would throw instead of listing it.
  const stale = [...wrappersOf('quon')].filter(([file, text]) => !existsSync(file) || readFileSync(file, 'utf8') !== text);
  expect(stale.map(([file]) => file)).toEqual([]);
});
