import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { type TimeCardDay, wholeTimeCard } from '../../src/admin-time-card/admin-time-card';
import { approvalRoles, employeeFilterTypes, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { ApprovalLists, ApprovalRequest } from '../../src/operations/operations';

const range = { FromDate: '2026-03-02T00:00:00', ToDate: '2026-03-15T23:59:59' };
const everybody = {
  ...range,
  UserSearchString: '',
  EmployeeFilterTypes: [],
  EmployeeCustomFilterId: 0,
  SelectedOrgFilterIds: [],
  SelectedEmployeeStatusFilterIds: [],
};
const { ADMIN, MANAGER2 } = approvalRoles;

function open(username = 'admin', caid?: string) {
  const page = signIn(username, caid);
  page.world.setClock('2026-03-16T15:00:00-04:00');
  const account = timeAccount(page.company);
  const approvals = () => account.call('ADMIN.TIMECARD.GET_TIMECARD_APPROVALS', everybody);
  const cardOf = async (UserID: number) =>
    wholeTimeCard(
      (await account.call('ADMIN.TIMECARD.GET_TIMECARD', { UserID, ...range })).TimeCard!,
      {
        from: '2026-03-02',
        to: '2026-03-15',
      },
    );
  const judge = async (
    verb: 'APPROVE_TIMECARD' | 'UNAPPROVE_TIMECARD',
    UserID: number,
    day: TimeCardDay,
    managerApprovalRole: number = ADMIN,
  ) => {
    const at: ApprovalRequest['fromDateNoTZ'] = `${day.ApplyToDate.slice(0, 10)}T00:00:00.000Z`;
    const { UserStatuses } = await account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', {
      managerApprovalRole,
      approveActions: [verb, 'DAY_LEVEL'],
      empIdAndHashDict: { [UserID]: day.HashCode },
      timeSlicePostsToProcess: day.TimeCardShiftDetails.map(
        ({ TimeSlicePostID }) => TimeSlicePostID,
      ),
      fromDateNoTZ: at,
      toDateNoTZ: at,
    });
    return UserStatuses![UserID];
  };
  return { ...page, account, approvals, cardOf, judge };
}
const stateIn = (lists: ApprovalLists, id: number) =>
  (Object.keys(lists) as (keyof ApprovalLists)[])
    .filter((name) => lists[name]!.includes(id))
    .join();

test('Time cards are approved day by day, and a colleague’s change blocks only its own day', async () => {
  const { account, approvals, cardOf, judge } = open();
  const { NotApprovedIds } = (await approvals()).ManagerApprovals!;
  const cards = await Promise.all(NotApprovedIds!.map(cardOf));
  const { UserID, Days } = cards.find(({ GrandTotals }) => !GrandTotals.HasMissingPunch)!;
  const [first, second] = Days.filter((day) => day.TimeCardShiftDetails.length > 0);
  const state = async () => stateIn((await approvals()).ManagerApprovals!, UserID);

  const [entry] = first!.TimeCardShiftDetails;
  const change = { UserID, HashCode: entry!.HashCode, TimeSlicePostID: entry!.TimeSlicePostID };
  await account.call('ADMIN.TIMECARD.SAVE_MODIFIERS', {
    ...change,
    Modifiers: [{ ModifierID: 1, OverridenPayRate: '30' }],
  });
  expect(await judge('APPROVE_TIMECARD', UserID, first!)).toBe('FAILED_HASH_CHECK');
  expect(await judge('APPROVE_TIMECARD', UserID, second!)).toBe('COMPLETE');
  expect(await state()).toBe('PartApprovedIds');
  // The day was loaded before it was approved, so its hash is out of date.
  expect(await judge('UNAPPROVE_TIMECARD', UserID, second!)).toBe('FAILED_HASH_CHECK');
  const now = (await cardOf(UserID)).Days.find(
    ({ ApplyToDate }) => ApplyToDate === second!.ApplyToDate,
  )!;
  expect(now.ManagerApprovalStatus).toBe('APPROVED');
  expect(await judge('UNAPPROVE_TIMECARD', UserID, now)).toBe('COMPLETE');
  expect(await state()).toBe('NotApprovedIds');
});

test('The approval lists include all time cards with entries and match the filter for unapproved ones', async () => {
  const { account, approvals } = open();
  const query = {
    ...everybody,
    ItemsPerPage: 100,
    PageNumber: 1,
    SortAscending: true,
    CustomLayoutID: -1,
    IncludedEmployeesUserIds: [],
  };
  const found = async (type: 'WITHDATA' | 'UNAPPROVED') => {
    const asked = { ...query, EmployeeFilterTypes: [employeeFilterTypes[type]] };
    const { Employees } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', asked);
    return Employees!.map(({ UserID }) => UserID).sort();
  };
  const { EmployeeApprovals, ManagerApprovals } = await approvals();
  expect(Object.values(EmployeeApprovals!).flat().sort()).toEqual(await found('WITHDATA'));
  expect(
    [...ManagerApprovals!.PartApprovedIds!, ...ManagerApprovals!.NotApprovedIds!].sort(),
  ).toEqual(await found('UNAPPROVED'));
  const few = await account.call('ADMIN.TIMECARD.GET_TIMECARD_APPROVALS', {
    ...everybody,
    UserSearchString: 'Haas',
  });
  expect(Object.values(few.ManagerApprovals!).flat()).toHaveLength(1);
});

test('With several approval levels, an administrator can approve only in the role that they chose', async () => {
  const { account, approvals, cardOf, judge } = open('group', 'A10140');
  const save = (Role: number) =>
    account.call('ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE', { Role });
  await expect(save(7)).rejects.toMatchObject({ statusCode: statusCodes.INVALID_REQUEST });
  expect(await save(MANAGER2)).toMatchObject({
    ManagerApprovalRole: MANAGER2,
    GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted: 2,
  });
  const [id] = (await approvals()).ManagerApprovals!.PartApprovedIds!;
  const day = (await cardOf(id!)).Days.find(
    (one) => one.MissingPunchCount === 0 && one.ManagerApprovalStatus === 'PENDING_REVIEW',
  )!;
  await expect(judge('APPROVE_TIMECARD', id!, day, ADMIN)).rejects.toMatchObject({
    statusCode: statusCodes.ACCESS_DENIED,
  });
  expect(await judge('APPROVE_TIMECARD', id!, day, MANAGER2)).toBe('COMPLETE');
  const [entry] = (await cardOf(id!)).Days.find(
    ({ ApplyToDate }) => ApplyToDate === day.ApplyToDate,
  )!.TimeCardShiftDetails;
  expect(entry!.ManagerApprovals![0]).toMatchObject({
    Mgr2Approved: 1,
    Mgr2ApprovedBy: 'Ruth Amsel',
    AdminApproved: -1,
  });

  const bakery = open('admin').account;
  await expect(
    bakery.call('ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE', { Role: 0 }),
  ).rejects.toMatchObject({
    statusCode: statusCodes.ACCESS_DENIED,
  });
});

test('A supervisor can send a time card reminder only to her own employees', async () => {
  const { world, account, approvals } = open('supervisor');
  const [id] = Object.values((await approvals()).EmployeeApprovals!).flat();
  const remind = (UserID: number) =>
    account.call('ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION', { UserID });
  await remind(id!);
  await expect(remind(1004)).rejects.toMatchObject({ statusCode: statusCodes.USER_NOT_FOUND });
  expect(world.outbox.map(({ subject }) => subject)).toEqual(['Please check your time card']);
});
