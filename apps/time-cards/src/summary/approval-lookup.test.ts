import { expect, test, vi } from 'vitest';
import { ApprovalLookup, type ApprovalsSought, type UserIdsByApproval } from './approval-lookup';
import { everybodyFilter, type SummaryQuery } from './summary-query';

const approvals: UserIdsByApproval = {
  EmployeeApprovals: { ApprovedIds: [1, 2], PartApprovedIds: [3], NotApprovedIds: [4] },
  ManagerApprovals: { ApprovedIds: [3], PartApprovedIds: [], NotApprovedIds: [1, 2, 4] },
};
const query: SummaryQuery = {
  ...everybodyFilter,
  FromDate: '2026-03-02T00:00:00',
  ToDate: '2026-03-15T23:59:59',
};

test.each<{ who: string; sought: ApprovalsSought; ids: readonly number[] | undefined }>([
  { who: 'everybody', sought: { own: [], manager: [] }, ids: [] },
  {
    who: 'those who have approved their hours',
    sought: { own: ['approved'], manager: [] },
    ids: [1, 2],
  },
  {
    who: 'those who have approved their hours, but no manager has',
    sought: { own: ['approved'], manager: ['none'] },
    ids: [1, 2],
  },
  {
    who: 'nobody if no employee matches both filters',
    sought: { own: ['approved'], manager: ['approved'] },
    ids: undefined,
  },
  {
    who: 'nobody if no employee has this status',
    sought: { own: [], manager: ['partly'] },
    ids: undefined,
  },
])('The approval filter limits the list and totals to $who', async ({ sought, ids }) => {
  const lookup = new ApprovalLookup(async () => approvals);
  const found = await lookup.withApprovalFilter(query, sought);
  expect(found?.IncludedEmployeesUserIds).toEqual(ids);
});

test('Approvals are loaded once for the same employees, and again after an approval', async () => {
  const load = vi.fn(async () => approvals);
  const lookup = new ApprovalLookup(load);
  const sought: ApprovalsSought = { own: [], manager: ['none'] };
  await Promise.all([lookup.withApprovalFilter(query, sought), lookup.read({ ...query })]);
  expect(load).toHaveBeenCalledTimes(1);
  expect(await lookup.hasNobodyLeft(query, sought)).toBe(false);
  lookup.forget();
  const allApproved = { ApprovedIds: [1, 2, 3, 4], PartApprovedIds: [], NotApprovedIds: [] };
  load.mockResolvedValue({ ...approvals, ManagerApprovals: allApproved });
  expect(await lookup.hasNobodyLeft(query, sought)).toBe(true);
  expect(load).toHaveBeenCalledTimes(2);
});

test('If approvals fail to load, no one is listed and the next attempt loads them again', async () => {
  const load = vi.fn(async () => approvals);
  load.mockRejectedValueOnce(new Error('The service is away.'));
  const lookup = new ApprovalLookup(load);
  const sought: ApprovalsSought = { own: ['none'], manager: [] };
  await expect(lookup.withApprovalFilter(query, sought)).rejects.toThrow();
  expect(lookup.isAvailable).toBe(false);

  const found = await lookup.withApprovalFilter(query, sought);
  expect(found?.IncludedEmployeesUserIds).toEqual([4]);
  expect(lookup.isAvailable).toBe(true);
});
