import { expect, test } from 'vitest';
import { nextNotices } from './file-notices';

test('Files that fail together share one notice, and a later failure gets a new one', () => {
  const first = nextNotices([], ['a', 'b', 'c'], ['a', 'b', 'c']);
  expect(first).toEqual([{ ids: ['a', 'b', 'c'] }]);
  expect(nextNotices(first, ['b', 'c'], ['b', 'c'])).toBe(first);
  const dismissed = [{ ...first[0]!, isDismissed: true }];
  expect(nextNotices(dismissed, ['c', 'd'], ['c', 'd'])).toEqual([...dismissed, { ids: ['d'] }]);
  expect(nextNotices(first, ['d'], [])).toEqual([]);
});
