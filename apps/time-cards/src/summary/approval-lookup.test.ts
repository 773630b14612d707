import type { ApprovalLists } from '@vandrel/time/operations';
import { expect, test, vi } from 'vitest';
import { ApprovalLookup, type ApprovalsSought, type UserIdsByApproval } from './approval-lookup';
import { everybodyFilter, type SummaryQuery } from './summary-query';

const lists = (
  ApprovedIds: number[],
  PartApprovedIds: number[],
  NotApprovedIds: number[],
): ApprovalLists => ({
  ApprovedIds,
  PartApprovedIds,
  NotApprovedIds,
});
const approvals: UserIdsByApproval = {
  EmployeeApprovals: lists([1, 2], [3], [4]),
  ManagerApprovals: lists([3], [], [1, 2, 4]),
};
const people: SummaryQuery = {
  ...everybodyFilter,
  FromDate: '2026-03-02T00:00:00',
  ToDate: '2026-03-15T23:59:59',
};

test.each<[who: string, sought: ApprovalsSought, ids: readonly number[] | undefined]>([
  ['everybody', { own: [], manager: [] }, []],
  ['those who have approved theirs', { own: ['approved'], manager: [] }, [1, 2]],
  ['of these, whom no manager has approved', { own: ['approved'], manager: ['none'] }, [1, 2]],
  [
    'nobody, where the two have nobody in common',
    { own: ['approved'], manager: ['approved'] },
    undefined,
  ],
  ['nobody, where there is none of it', { own: [], manager: ['partly'] }, undefined],
])('The approval filter limits the list and totals to %s', async (_who, sought, ids) => {
  const found = await new ApprovalLookup(async () => approvals).withApprovalFilter(people, sought);
  expect(found?.IncludedEmployeesUserIds).toEqual(ids);
});

test('Approvals are loaded once for the same employees, and again after an approval', async () => {
  const ask = vi.fn(async () => approvals);
  const filters = new ApprovalLookup(ask);
  const sought: ApprovalsSought = { own: [], manager: ['none'] };
  await Promise.all([filters.withApprovalFilter(people, sought), filters.read({ ...people })]);
  expect(ask.mock.calls).toHaveLength(1);
  expect(await filters.hasNobodyLeft(people, sought)).toBe(false);
  filters.forget();
  ask.mockResolvedValue({ ...approvals, ManagerApprovals: lists([1, 2, 3, 4], [], []) });
  expect(await filters.hasNobodyLeft(people, sought)).toBe(true);
  expect(ask.mock.calls).toHaveLength(2);
});

test('If approvals fail to load, no one is listed and the next attempt loads them again', async () => {
  const ask = vi.fn(async () => approvals);
  ask.mockRejectedValueOnce(new Error('The service is away.'));
  const filters = new ApprovalLookup(ask);
  await expect(
    filters.withApprovalFilter(people, { own: ['none'], manager: [] }),
  ).rejects.toThrow();
  expect(filters.isAvailable).toBe(false);
  expect(
    (await filters.withApprovalFilter(people, { own: ['none'], manager: [] }))
      ?.IncludedEmployeesUserIds,
  ).toEqual([4]);
  expect(filters.isAvailable).toBe(true);
});
