import { expect, test } from 'vitest';
import { nextNotices } from './file-notices';

test('Files that fail together share one notice, and a later failure gets a new one', () => {
  const allFailed = (...ids: string[]) => ({ fileIds: ids, failedIds: ids });
  const first = nextNotices([], allFailed('a', 'b', 'c'));
  expect(first).toEqual([{ ids: ['a', 'b', 'c'] }]);
  expect(nextNotices(first, allFailed('b', 'c'))).toBe(first);

  const dismissed = [{ ...first[0]!, isDismissed: true }];
  expect(nextNotices(dismissed, allFailed('c', 'd'))).toEqual([...dismissed, { ids: ['d'] }]);

  expect(nextNotices(first, { fileIds: ['d'], failedIds: [] })).toEqual([]);
});
