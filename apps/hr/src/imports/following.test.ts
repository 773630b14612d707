import { RestOperationError } from '@vandrel/framework/errors';
import { beforeEach, expect, test, vi } from 'vitest';
import type { ImportFile } from '../data/assessments';
import { followImport, importOutcomeTextOf, knownStatusOf } from './following';
import { imports } from './imports-service';

const file = (id: number, status: ImportFile['status']): ImportFile => ({
  id,
  name: 'reviews.csv',
  status,
  validRecordCount: 0,
  errorRecordCount: 0,
  errorRecords: [],
});
const offline = new RestOperationError('Offline');

beforeEach(() => void vi.useFakeTimers());

test('An import’s status is checked every five seconds, with one request for everyone who waits', async () => {
  const status = vi
    .spyOn(imports, 'status')
    .mockImplementation(async (_, id) => file(id, id === 1 ? 'PendingApproval' : 'Validating'));
  const first = followImport('A1', 1);
  const again = followImport('A1', 1);
  const other = vi.fn();
  void followImport('A1', 2).then(other);
  await vi.advanceTimersByTimeAsync(4999);
  expect(status).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(await Promise.all([first, again])).toEqual([
    file(1, 'PendingApproval'),
    file(1, 'PendingApproval'),
  ]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(status.mock.calls.map(([, id]) => id)).toEqual([1, 2, 2]);
  expect(other).not.toHaveBeenCalled();
});

test('An import whose status can’t be loaded shows an error and can be checked again', async () => {
  const status = vi.spyOn(imports, 'status').mockRejectedValue(offline);
  const failed = expect(followImport('A1', 3)).rejects.toBe(offline);
  await vi.advanceTimersByTimeAsync(60_000);
  await failed;
  status.mockResolvedValue(file(3, 'Completed'));
  const following = followImport('A1', 3);
  await vi.advanceTimersByTimeAsync(5000);
  expect((await following).status).toBe('Completed');
});

test.each([
  ['PendingApproval', 'PendingApproval'],
  ['Posting', 'Posting'],
  ['Posted', 'Completed'],
  ['ErrorPosting', 'ErrorValidating'],
  ['Cancelled', 'ErrorValidating'],
])('Shows the import status “%s” as “%s”', (status, shown) => {
  expect(knownStatusOf({ status })).toBe(shown);
});

test.each([
  ['Completed', 2, 'imports.complete'],
  ['PendingApproval', 2, 'imports.checked'],
  ['PendingApproval', 0, 'imports.hasErrors'],
  ['ErrorValidating', 0, 'imports.hasErrors'],
] as const)(
  'A file with the status “%s” and %i valid rows gets the message %s',
  (status, validRecordCount, message) => {
    expect(importOutcomeTextOf({ status, validRecordCount })).toBe(message);
  },
);
