import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { type TimeCardDay, wholeTimeCard } from '../../src/admin-time-card/admin-time-card';
import { approvalRoles, employeeFilterTypes, serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { ApprovalLists, ApprovalRequest } from '../../src/operations/operations';
import { dayIn } from '../wall-clock';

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
  const approvals = async () => {
    const { EmployeeApprovals, ManagerApprovals } = await account.call(
      'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS',
      everybody,
    );
    return { byEmployees: EmployeeApprovals!, byManagers: ManagerApprovals! };
  };
  const cardOf = async (UserID: number) => {
    const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', { UserID, ...range });
    return wholeTimeCard(TimeCard!, { from: '2026-03-02', to: '2026-03-15' });
  };
  const dayOf = async (UserID: number, date: string) => {
    const { Days } = await cardOf(UserID);
    return Days.find(({ ApplyToDate }) => ApplyToDate === date)!;
  };
  const changeApproval = async (
    action: 'APPROVE_TIMECARD' | 'UNAPPROVE_TIMECARD',
    UserID: number,
    day: TimeCardDay,
    managerApprovalRole: number = ADMIN,
  ) => {
    const date: ApprovalRequest['fromDateNoTZ'] = `${dayIn(day.ApplyToDate)}T00:00:00.000Z`;
    const { UserStatuses } = await account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', {
      managerApprovalRole,
      approveActions: [action, 'DAY_LEVEL'],
      empIdAndHashDict: { [UserID]: day.HashCode },
      timeSlicePostsToProcess: day.TimeCardShiftDetails.map(
        ({ TimeSlicePostID }) => TimeSlicePostID,
      ),
      fromDateNoTZ: date,
      toDateNoTZ: date,
    });
    return UserStatuses![UserID];
  };
  return { ...page, account, approvals, cardOf, dayOf, changeApproval };
}
/** Returns the names of the lists that the employee is in. */
const listsWith = (lists: ApprovalLists, id: number) =>
  (Object.keys(lists) as (keyof ApprovalLists)[]).filter((name) => lists[name]!.includes(id));

test('Time cards are approved day by day, and a colleague’s change blocks only its own day', async () => {
  const { account, approvals, cardOf, dayOf, changeApproval } = open();
  const { byManagers } = await approvals();
  const cards = await Promise.all(byManagers.NotApprovedIds!.map(cardOf));
  const { UserID, Days } = cards.find(({ GrandTotals }) => !GrandTotals.HasMissingPunch)!;
  const [firstDay, secondDay] = Days.filter((day) => day.TimeCardShiftDetails.length > 0);
  const approvalLists = async () => {
    const currentApprovals = await approvals();
    return listsWith(currentApprovals.byManagers, UserID);
  };

  const [entry] = firstDay!.TimeCardShiftDetails;
  await account.call('ADMIN.TIMECARD.SAVE_MODIFIERS', {
    UserID,
    HashCode: entry!.HashCode,
    TimeSlicePostID: entry!.TimeSlicePostID,
    Modifiers: [{ ModifierID: 1, OverridenPayRate: '30' }],
  });
  expect(await changeApproval('APPROVE_TIMECARD', UserID, firstDay!)).toBe('FAILED_HASH_CHECK');
  expect(await changeApproval('APPROVE_TIMECARD', UserID, secondDay!)).toBe('COMPLETE');
  expect(await approvalLists()).toEqual(['PartApprovedIds']);
  // The day was loaded before it was approved, so its hash is out of date.
  expect(await changeApproval('UNAPPROVE_TIMECARD', UserID, secondDay!)).toBe('FAILED_HASH_CHECK');
  const approvedDay = await dayOf(UserID, secondDay!.ApplyToDate);
  expect(approvedDay.ManagerApprovalStatus).toBe('APPROVED');
  expect(await changeApproval('UNAPPROVE_TIMECARD', UserID, approvedDay)).toBe('COMPLETE');
  expect(await approvalLists()).toEqual(['NotApprovedIds']);
});

test('The approval lists include all time cards with entries and match the filter for unapproved ones', async () => {
  const { account, approvals } = open();
  const findEmployees = async (filter: 'WITHDATA' | 'UNAPPROVED') => {
    const { Employees } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
      ...everybody,
      EmployeeFilterTypes: [employeeFilterTypes[filter]],
      ItemsPerPage: 100,
      PageNumber: 1,
      SortAscending: true,
      CustomLayoutID: -1,
      IncludedEmployeesUserIds: [],
    });
    return Employees!.map(({ UserID }) => UserID).sort();
  };
  const { byEmployees, byManagers } = await approvals();
  const idsWithEntries = Object.values(byEmployees).flat();
  expect(idsWithEntries.sort()).toEqual(await findEmployees('WITHDATA'));
  const unapprovedIds = [...byManagers.PartApprovedIds!, ...byManagers.NotApprovedIds!];
  expect(unapprovedIds.sort()).toEqual(await findEmployees('UNAPPROVED'));
  const approvalsOfHaas = await account.call('ADMIN.TIMECARD.GET_TIMECARD_APPROVALS', {
    ...everybody,
    UserSearchString: 'Haas',
  });
  expect(Object.values(approvalsOfHaas.ManagerApprovals!).flat()).toHaveLength(1);
});

test('With several approval levels, an administrator can approve only in the role that they chose', async () => {
  const { account, approvals, cardOf, dayOf, changeApproval } = open('group', 'A10140');
  const chooseRole = (Role: number) =>
    account.call('ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE', { Role });
  await expect(chooseRole(7)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  expect(await chooseRole(MANAGER2)).toMatchObject({
    ManagerApprovalRole: MANAGER2,
    GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted: 2,
  });
  const { byManagers } = await approvals();
  const userId = byManagers.PartApprovedIds![0]!;
  const { Days } = await cardOf(userId);
  const day = Days.find(
    (one) => one.MissingPunchCount === 0 && one.ManagerApprovalStatus === 'PENDING_REVIEW',
  )!;
  await expect(changeApproval('APPROVE_TIMECARD', userId, day, ADMIN)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
  expect(await changeApproval('APPROVE_TIMECARD', userId, day, MANAGER2)).toBe('COMPLETE');
  const approvedDay = await dayOf(userId, day.ApplyToDate);
  const [entry] = approvedDay.TimeCardShiftDetails;
  expect(entry!.ManagerApprovals![0]).toMatchObject({
    Mgr2Approved: 1,
    Mgr2ApprovedBy: 'Ruth Amsel',
    AdminApproved: -1,
  });

  // The bakery has only one approval level.
  const { account: bakeryAccount } = open('admin');
  await expect(
    bakeryAccount.call('ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE', { Role: 0 }),
  ).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
});

test('A supervisor can send a time card reminder only to her own employees', async () => {
  const { world, account, approvals } = open('supervisor');
  const { byEmployees } = await approvals();
  const [ownEmployee] = Object.values(byEmployees).flat();
  const otherEmployee = 1004;
  const remind = (UserID: number) =>
    account.call('ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION', { UserID });
  await remind(ownEmployee!);
  await expect(remind(otherEmployee)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.USER_NOT_FOUND,
  });
  expect(world.outbox.map(({ subject }) => subject)).toEqual(['Please check your time card']);
});
