/*
 * Checks that the match range, cut from the original title, gives the expected text despite case
 * and accents.
 */
import { expect, test } from 'vitest';
import { firstMatchRange } from './search-text';

test.each([
  ['R&D manager', 'm', 'm'],
  ['Banana Stand', 'AN', 'an'],
  ['Pâtissier', 'pat', 'Pât'],
  ['a<b', ' ', undefined],
  ['a<b', 'amp', undefined],
])('In %s, searching for "%s" highlights %s', (title, sought, marked) => {
  const [from, to] = firstMatchRange(title, sought) ?? [];
  expect(from === undefined ? undefined : title.slice(from, to)).toBe(marked);
  // An escaped "&" would contain an earlier "m".
  if (title === 'R&D manager') expect(from).toBe(4);
});
