import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import {
  approvalRoles,
  employeeFilterTypes,
  punchSources,
  punchTypes,
  serviceStatusCodes,
} from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { SummaryEmployee, SummaryQuery } from '../../src/operations/time-card-summary';
import { timeCardRangeOf } from '../../src/time-cards/time-cards';
import { userIdOf } from '../schedules/usual';
import { lastSecondWallClock, midnightWallClock } from '../wall-clock';
import { appliedModifiersOf, applyModifiers } from './modifiers';

/** The bakery's last pay period, which ended on Sunday. */
const from = '2026-03-02';
const to = '2026-03-15';
const query: SummaryQuery = {
  FromDate: `${from}T00:00:00.000`,
  ToDate: `${to}T23:59:59.999`,
  UserSearchString: '',
  ItemsPerPage: 100,
  PageNumber: 1,
  SortAscending: true,
  CustomLayoutID: -1,
  EmployeeFilterTypes: [],
  EmployeeCustomFilterId: 0,
  SelectedOrgFilterIds: [],
  SelectedEmployeeStatusFilterIds: [],
  IncludedEmployeesUserIds: [],
};
const { UNAPPROVED, EMPLOYEESWITHMISSINGPUNCHES } = employeeFilterTypes;

function open(username = 'admin') {
  const page = signIn(username);
  page.world.setClock('2026-03-16T15:00:00-04:00');
  const account = timeAccount(page.company);
  const loadEmployees = async (filter: Partial<SummaryQuery> = {}) => {
    const { Employees } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
      ...query,
      ...filter,
    });
    return Employees!;
  };
  const firstEntryOf = async (UserID: number) => {
    const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', {
      UserID,
      FromDate: midnightWallClock(from),
      ToDate: lastSecondWallClock(to),
    });
    const entries = TimeCard!.Days!.flatMap((day) => day.TimeCardShiftDetails ?? []);
    return entries[0]!;
  };
  const approve = async (people: readonly SummaryEmployee[]) => {
    const { UserStatuses } = await account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', {
      managerApprovalRole: approvalRoles.ADMIN,
      approveActions: ['APPROVE_TIMECARD'],
      empIdAndHashDict: Object.fromEntries(
        people.map(({ UserID, HashCode }) => [UserID, HashCode]),
      ),
      fromDateNoTZ: `${from}T00:00:00.000Z`,
      toDateNoTZ: `${to}T00:00:00.000Z`,
    });
    return UserStatuses!;
  };
  return { ...page, account, loadEmployees, firstEntryOf, approve };
}

test('Approving skips time cards that have changed since they were loaded or lack a punch', async () => {
  const { world, company, loadEmployees, approve } = open();
  const unapprovedCards = await loadEmployees({ EmployeeFilterTypes: [UNAPPROVED] });
  const [completeCard, changedCard] = unapprovedCards.filter((one) => one.MissingPunchCount === 0);
  const [incompleteCard] = await loadEmployees({
    EmployeeFilterTypes: [EMPLOYEESWITHMISSINGPUNCHES],
  });
  const book = world.book('time', company.caid);
  const person = book.people.find((one) => userIdOf(one) === changedCard!.UserID)!;
  const [shift] = book.shiftsOf(person, '2026-03-04');
  const [clockIn] = shift!.punches;
  book.addForgottenPunch(person, shift!, {
    ...clockIn!,
    at: clockIn!.at + 60_000,
    type: punchTypes.TRANSFER,
    source: punchSources.EMPLOYEE_STAGE,
  });

  expect(await approve([completeCard!, changedCard!, incompleteCard!])).toEqual({
    [completeCard!.UserID]: 'COMPLETE',
    [changedCard!.UserID]: 'FAILED_HASH_CHECK',
    [incompleteCard!.UserID]: 'MISSINGPUNCHES',
  });
  const stillUnapproved = await loadEmployees({ EmployeeFilterTypes: [UNAPPROVED] });
  const ids = stillUnapproved.map(({ UserID }) => UserID);
  expect(ids).not.toContain(completeCard!.UserID);
  expect(ids).toContain(changedCard!.UserID);
  expect(ids).toContain(incompleteCard!.UserID);
});

test('The summary shows the same hours and approval as the employee’s own time card', async () => {
  const { loadEmployees, approve } = open();
  const employees = await loadEmployees();
  const marisol = employees.find(({ FirstName }) => FirstName === 'Marisol')!;
  await approve([marisol]);

  const { world, company } = signIn('employee');
  world.setClock('2026-03-16T15:00:00-04:00');
  const ownCards = await timeAccount(company).call('EMPLOYEE.TIMECARD.GET_TIMECARDS', {
    StartDate: query.FromDate,
    EndDate: query.ToDate,
    DateNavigation: 0,
    DefaultPeriodType: 1,
    PayrollPolicyID: 1,
    PayPeriodType: 2,
    WorkWeekStartDay: 0,
    PayrollPolicyStartDate: '',
    PayrollPolicyEndDate: '',
  });
  const { totals } = timeCardRangeOf(ownCards);
  expect(marisol.SumShiftRegSecs).toEqual(totals.work);
  expect(marisol.SumShiftOTSecs).toEqual(totals.ot);
});

test('An advisor can view but not approve time cards, and employees can’t view those of others', async () => {
  const { loadEmployees, approve } = open('advisor');
  const people = await loadEmployees({ CustomLayoutID: 501 });
  const amounts = people.flatMap((one) => one.CustomLayoutPayAdjustmentTypeColumn ?? []);
  expect(amounts.length).toBeGreaterThan(0);
  expect(amounts.every((one) => one.Amount === undefined && one.PAAmountContainMasking)).toBe(true);
  await expect(approve(people)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
  const employee = open('employee');
  await expect(employee.loadEmployees()).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
});

test.each([
  { username: 'admin', visibleRate: '34.50' },
  { username: 'advisor', visibleRate: undefined },
])(
  'User $username sees an entry’s special pay rate as $visibleRate, and other changes to the entry keep it',
  async ({ username, visibleRate }) => {
    const { world, company, account, loadEmployees, firstEntryOf } = open(username);
    const book = world.book('time', company.caid);
    const [employee] = await loadEmployees({ UserSearchString: 'Chowdhury' });
    const { UserID } = employee!;
    const { TimeSlicePostID } = await firstEntryOf(UserID);
    applyModifiers(book, TimeSlicePostID, [{ ModifierID: 1, OverridenPayRate: '34.50' }]);
    const { HashCode, Modifiers = [] } = await firstEntryOf(UserID);
    expect(Modifiers).toHaveLength(1);
    const { ModifierID, OverridenPayRate } = Modifiers[0]!;
    expect(ModifierID).toBe(1);
    expect(OverridenPayRate).toBe(visibleRate);
    await account.call('ADMIN.TIMECARD.SAVE_MODIFIERS', {
      UserID,
      HashCode,
      TimeSlicePostID,
      Modifiers: [{ ModifierID: 1, OverridenPayRate }, { ModifierID: 3 }],
    });
    expect(appliedModifiersOf(book, TimeSlicePostID)).toEqual([
      { ModifierID: 1, OverridenPayRate: '34.50' },
      { ModifierID: 3 },
    ]);
  },
);

test('A different pay rate for an entry changes the employee’s earnings', async () => {
  const { account, loadEmployees, firstEntryOf } = open();
  const loadHaas = async () => {
    const [haas] = await loadEmployees({ UserSearchString: 'Haas', CustomLayoutID: 501 });
    return { UserID: haas!.UserID, earnings: haas!.CustomLayoutMiscTypeColumn![1]!.TotalEarnings! };
  };
  const payBefore = await loadHaas();
  const { HashCode, TimeSlicePostID, DurationSecs } = await firstEntryOf(payBefore.UserID);
  const saveRate = (OverridenPayRate: string) =>
    account.call('ADMIN.TIMECARD.SAVE_MODIFIERS', {
      UserID: payBefore.UserID,
      HashCode,
      TimeSlicePostID,
      Modifiers: [{ ModifierID: 1, OverridenPayRate }],
    });
  await expect(saveRate('')).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  await saveRate('1000');
  const payAfter = await loadHaas();
  const hours = DurationSecs! / 3600;
  const additionalPayPerHour = (payAfter.earnings - payBefore.earnings) / hours;
  expect(additionalPayPerHour).toBeGreaterThan(900);
  expect(additionalPayPerHour).toBeLessThan(1000);
});
