import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import type { TimeModifier } from '../../src/admin-time-card/admin-time-card';
import { employeeFilterTypes, punchSources, punchTypes, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { SummaryEmployee, SummaryQuery } from '../../src/operations/time-card-summary';
import { timeCardRangeOf } from '../../src/time-cards/time-cards';
import { userIdOf } from '../schedules/usual';
import { lastSecond, midnight } from '../wall-clock';
import { appliedTo, apply } from './modifiers';

/** The bakery's last pay period, which ended on Sunday. */
const from = '2026-03-02';
const to = '2026-03-15';
const days = { fromDateNoTZ: `${from}T00:00:00.000Z`, toDateNoTZ: `${to}T00:00:00.000Z` };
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
  const load = async (more: Partial<SummaryQuery> = {}) =>
    (await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', { ...query, ...more }))
      .Employees;
  const approve = async (people: readonly SummaryEmployee[], managerApprovalRole = 2) => {
    const empIdAndHashDict = Object.fromEntries(
      people.map(({ UserID, HashCode }) => [UserID, HashCode]),
    );
    const request = {
      managerApprovalRole,
      approveActions: ['APPROVE_TIMECARD'] as const,
      empIdAndHashDict,
      ...days,
    };
    return Object.values(
      (await account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', request)).UserStatuses!,
    );
  };
  return { ...page, account, load, approve };
}

test('Approving skips time cards that have changed since they were loaded or lack a punch', async () => {
  const { world, company, load, approve } = open();
  const [whole, changed] = (await load({ EmployeeFilterTypes: [UNAPPROVED] }))!.filter(
    (one) => one.MissingPunchCount === 0,
  );
  const [lacking] = (await load({ EmployeeFilterTypes: [EMPLOYEESWITHMISSINGPUNCHES] }))!;
  const book = world.book('time', company.caid);
  const person = book.people.find((one) => userIdOf(one) === changed!.UserID)!;
  const shift = book.shiftsOf(person, '2026-03-04')[0]!;
  const note = {
    ...shift.punches[0]!,
    at: shift.punches[0]!.at + 60_000,
    type: punchTypes.TRANSFER,
    source: punchSources.EMPLOYEE_STAGE,
  };
  book.addForgottenPunch(person, shift, note);

  expect((await approve([whole!, changed!, lacking!])).sort()).toEqual([
    'COMPLETE',
    'FAILED_HASH_CHECK',
    'MISSINGPUNCHES',
  ]);
  const left = (await load({ EmployeeFilterTypes: [UNAPPROVED] }))!.map(({ UserID }) => UserID);
  expect([whole, changed, lacking].map((one) => left.includes(one!.UserID))).toEqual([
    false,
    true,
    true,
  ]);
});

test('The summary shows the same hours and approval as the employee’s own time card', async () => {
  const { load, approve } = open();
  const person = (await load())!.find(({ FirstName }) => FirstName === 'Marisol')!;
  await approve([person]);

  const { world, company } = signIn('employee');
  world.setClock('2026-03-16T15:00:00-04:00');
  const range = {
    StartDate: query.FromDate,
    EndDate: query.ToDate,
    DateNavigation: 0 as const,
    DefaultPeriodType: 1 as const,
  };
  const rules = {
    PayrollPolicyID: 1,
    PayPeriodType: 2,
    WorkWeekStartDay: 0,
    PayrollPolicyStartDate: '',
    PayrollPolicyEndDate: '',
  };
  const own = timeCardRangeOf(
    await timeAccount(company).call('EMPLOYEE.TIMECARD.GET_TIMECARDS', { ...rules, ...range }),
  );
  expect(person.SumShiftRegSecs).toEqual(own.totals.work);
  expect(person.SumShiftOTSecs).toEqual(own.totals.ot);
});

test('An advisor can view but not approve time cards, and employees can’t view those of others', async () => {
  const { load, approve } = open('advisor');
  const people = await load({ CustomLayoutID: 501 });
  const amounts = people!.flatMap((one) => one.CustomLayoutPayAdjustmentTypeColumn ?? []);
  expect(amounts.length).toBeGreaterThan(0);
  expect(amounts.every((one) => one.Amount === undefined && one.PAAmountContainMasking)).toBe(true);
  await expect(approve(people!)).rejects.toMatchObject({ statusCode: statusCodes.ACCESS_DENIED });
  await expect(open('employee').load()).rejects.toMatchObject({
    statusCode: statusCodes.ACCESS_DENIED,
  });
});

test.each([
  ['admin', '34.50'],
  ['advisor', undefined],
])(
  'User %s sees an entry’s special pay rate as %s, and other changes to the entry keep it',
  async (username, told) => {
    const { world, company, account, load } = open(username);
    const book = world.book('time', company.caid);
    const [{ UserID }] = (await load({ UserSearchString: 'Chowdhury' })) as [SummaryEmployee];
    const entryNow = async () => {
      const range = { FromDate: midnight(from), ToDate: lastSecond(to) };
      const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', { UserID, ...range });
      return TimeCard!.Days!.flatMap((day) => day.TimeCardShiftDetails ?? [])[0]!;
    };
    const { TimeSlicePostID } = await entryNow();
    apply(book, TimeSlicePostID, [{ ModifierID: 1, OverridenPayRate: '34.50' }]);
    const { HashCode, Modifiers } = await entryNow();
    expect(Modifiers).toEqual([expect.objectContaining({ ModifierID: 1 })]);
    const [{ OverridenPayRate }] = Modifiers as [TimeModifier];
    expect(OverridenPayRate).toBe(told);
    const sent = [{ ModifierID: 1, OverridenPayRate }, { ModifierID: 3 }];
    await account.call('ADMIN.TIMECARD.SAVE_MODIFIERS', {
      UserID,
      HashCode,
      TimeSlicePostID,
      Modifiers: sent,
    });
    expect(appliedTo(book, TimeSlicePostID)).toEqual([
      { ModifierID: 1, OverridenPayRate: '34.50' },
      { ModifierID: 3 },
    ]);
  },
);

test('A different pay rate for an entry changes the employee’s earnings', async () => {
  const { account, load } = open();
  const earned = (one: SummaryEmployee | undefined) =>
    one!.CustomLayoutMiscTypeColumn![1]!.TotalEarnings!;
  const [before] = (await load({ UserSearchString: 'Haas', CustomLayoutID: 501 }))!;
  const UserID = before!.UserID;
  const range = { FromDate: midnight(from), ToDate: lastSecond(to) };
  const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', { UserID, ...range });
  const { HashCode, TimeSlicePostID, DurationSecs } = TimeCard!.Days!.flatMap(
    (day) => day.TimeCardShiftDetails ?? [],
  )[0]!;
  const entry = { UserID, HashCode, TimeSlicePostID };
  const save = (OverridenPayRate: string) =>
    account.call('ADMIN.TIMECARD.SAVE_MODIFIERS', {
      ...entry,
      Modifiers: [{ ModifierID: 1, OverridenPayRate }],
    });
  await expect(save('')).rejects.toMatchObject({ statusCode: statusCodes.INVALID_REQUEST });
  await save('1000');
  const [after] = (await load({ UserSearchString: 'Haas', CustomLayoutID: 501 }))!;
  const more = ((earned(after) - earned(before)) / DurationSecs!) * 3600;
  expect(more).toBeGreaterThan(900);
  expect(more).toBeLessThan(1000);
});
