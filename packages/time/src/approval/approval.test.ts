import { dayOf } from '@vandrel/core/day';
import { mapValues } from 'es-toolkit';
import { expect, test } from 'vitest';
import { timeAccount } from '../account/account';
import { signIn } from '../for-tests/for-tests';
import type { ApprovalAnswer, ApprovalRequest } from '../operations/operations';
import { Approver } from './approval';

const fullAccess = {
  HasFullAccess: true,
  FeatureAccessTemplateDetails: [],
  FeatureAccessTemplateDetailSettings: [],
};
const people = [1, 2, 3, 4].map((UserID) => ({ UserID, HashCode: `${UserID}` }));

test.each<[what: string, answer: ApprovalAnswer, outcome: object]>([
  ['everybody at once', { Success: true }, { COMPLETE: [1, 2, 3, 4] }],
  [
    'everybody, with a number for each person',
    { Success: true, UserStatuses: { 1: 0, 2: 1 } },
    { COMPLETE: [1, 2, 3, 4] },
  ],
  [
    'some people, with a status for each',
    { UserStatuses: { 1: 'COMPLETE', 2: 'MISSINGPUNCHES', 3: 'FAILED_HASH_CHECK' } },
    { COMPLETE: [1], MISSINGPUNCHES: [2], FAILED_HASH_CHECK: [3], FAILED: [4] },
  ],
  [
    'everybody except a person with an unknown status',
    { Success: true, UserStatuses: { 1: 'NOT_ALLOWED' as 'FAILED' } },
    { FAILED: [1], COMPLETE: [2, 3, 4] },
  ],
  [
    'nobody, even if a person has a status',
    { Success: false, UserStatuses: { 1: 'COMPLETE' } },
    { FAILED: [1, 2, 3, 4] },
  ],
])('Reads from the response that the service approved %s', async (_what, answer, expected) => {
  const { company } = signIn('admin');
  const approver = new Approver(timeAccount(company), fullAccess, async () => answer);
  const outcome = await approver.approve(people, { from: '2026-03-02', to: '2026-03-15' });
  const userIdsByStatus = mapValues(outcome, (cards) => cards!.map(({ UserID }) => UserID));
  expect(userIdsByStatus).toEqual(expected);
});

test('The approved days are the same in UTC and in the company’s time zone', async () => {
  const { company } = signIn('admin');
  const requests: ApprovalRequest[] = [];
  const approver = new Approver(timeAccount(company), fullAccess, async (request) => {
    requests.push(request);
    return { Success: true };
  });
  await approver.approve(people, { from: '2026-03-02', to: '2026-03-15' });
  const days = requests.flatMap(({ fromDateNoTZ, toDateNoTZ }) => [fromDateNoTZ, toDateNoTZ]);
  for (const zone of ['UTC', 'America/New_York'])
    expect(days.map((day) => dayOf(day, zone))).toEqual(['2026-03-02', '2026-03-15']);
});

test('A user who can approve time cards does so in their role, and others can only view', async () => {
  const approverOf = async (username: string) => {
    const { company, conditions } = signIn(username);
    const account = timeAccount(company);
    const approver = new Approver(account, await account.access());
    await approver.role.clearAndLoad();
    return { approver, conditions };
  };
  const { approver, conditions } = await approverOf('admin');
  const role = approver.roleCode;
  expect(role).toBeGreaterThanOrEqual(0);

  // Without this operation, the role comes from the insights.
  conditions.add({ address: 'GET_MANAGER_APPROVAL_ROLE', status: 404 });
  await approver.role.reload();
  expect(approver.roleCode).toEqual(role);
  expect(approver.canApprove).toBe(true);

  conditions.add({ address: 'GET_TIMECARD_SUMMARY_INSIGHTS_DATA', status: 404 });
  await approver.role.reload();
  expect(approver.canOnlyView).toBe(true);

  const { approver: advisor } = await approverOf('advisor');
  expect(advisor.canOnlyView).toBe(true);
});

test('After the approval role was changed elsewhere, one approval fails and the next uses the new role', async () => {
  const { company } = signIn('group', 'A10120');
  const account = timeAccount(company);
  const approver = new Approver(account, fullAccess);
  await approver.role.clearAndLoad();
  await account.call('ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE', { Role: 0 });
  const unknownCard = { UserID: 0, HashCode: '' };
  const approve = () => approver.approve([unknownCard], { from: '2026-03-02', to: '2026-03-15' });
  await expect(approve()).rejects.toThrow();
  await expect.poll(approve).toEqual({ FAILED: [unknownCard] });
});

test('Approving is no longer offered if the service doesn’t support it', async () => {
  const { company, conditions } = signIn('admin');
  const approver = new Approver(timeAccount(company), fullAccess);
  await approver.role.clearAndLoad();
  expect(approver.canApprove).toBe(true);
  conditions.add({ address: 'TIMECARD.APPROVE', status: 404 });
  await expect(
    approver.approve(people, { from: '2026-03-02', to: '2026-03-15' }),
  ).rejects.toThrow();
  expect(approver.canOnlyView).toBe(true);
});
