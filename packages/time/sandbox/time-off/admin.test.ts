import { addDays, type Day, daysFrom } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { payTypes, serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { unlimitedBalance } from '../../src/time-off/time-off';
import { adjustmentsOf, buyoutTypeId } from '../pay-adjustments/own';
import { userIdOf } from '../schedules/usual';

const { VACATION, SICK } = payTypes;
const hour = 3600;

function open(username = 'admin', caid = 'A10071') {
  const { world, company } = signIn(username, caid);
  world.setClock('2026-03-12T12:00:00-04:00');
  const account = timeAccount(company);
  const call = account.call.bind(account);
  const book = world.book('time', caid);
  const idOf = (name: string) => userIdOf(book.person(name));
  const rangeOf = (from: Day, to: Day) => ({
    FromDate: `${from}T00:00:00.000Z`,
    ToDate: `${to}T23:59:59.000Z`,
  });

  const balanceOn = async (name: string, AsOfDate: Day, PayTypeID: number = VACATION) => {
    const { ProjectedBalance } = await call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES',
      { TLRUserID: idOf(name), PayTypeID, AsOfDate },
    );
    return ProjectedBalance!;
  };
  const ledgerOf = async (name: string, PayTypeID: number = VACATION) => {
    const { TimeOffAccruals = [] } = await call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA',
      { TLRUserID: idOf(name), PayTypeID, TimeOffAccrualTypes: [] },
    );
    return TimeOffAccruals;
  };

  const listRequests = async (from: Day, to: Day) => {
    const { Requests = [] } = await call('ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS', {
      ...rangeOf(from, to),
      Pagination: null,
    });
    return Requests;
  };
  const listPendingRequests = async (from: Day, to: Day) => {
    const { PendingTORs = [] } = await call(
      'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST',
      rangeOf(from, to),
    );
    return PendingTORs;
  };
  const listDaysOff = async (from: Day, to: Day) => {
    const { TimeOffRequests = [] } = await call(
      'ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA',
      rangeOf(from, to),
    );
    const groups = TimeOffRequests.flatMap(({ PayTypeRequests }) => PayTypeRequests!);
    return groups.flatMap(({ Requests }) => Requests!);
  };
  /** Returns a request for days off that an employee has sent, and its days. */
  const findPendingRequest = async () => {
    const pendingRequests = await listPendingRequests('2026-03-12', '2026-12-31');
    const { TimeOffRequestID, UserID } = pendingRequests.find(
      ({ StatusType, IsBuyoutRequest }) => StatusType === 'Requested' && !IsBuyoutRequest,
    )!;
    const person = book.people.find((one) => userIdOf(one) === UserID)!;
    const stored = () => book.timeOff.requestsOf(person).find(({ id }) => id === TimeOffRequestID)!;
    return { TimeOffRequestID, person, stored };
  };
  const decide = (
    TimeOffRequestID: number,
    days: readonly { id: number }[],
    decision: 'approve' | 'deny',
  ) => {
    const IsApproved = decision === 'approve';
    return call('ADMIN.TIMEOFF.DECIDE_REQUEST', {
      TimeOffRequestID,
      Days: days.map(({ id }) => ({ TimeOffRequestDetailID: id, IsApproved })),
      MgrNotes: '',
    });
  };
  return {
    world,
    call,
    book,
    idOf,
    balanceOn,
    ledgerOf,
    listRequests,
    listPendingRequests,
    listDaysOff,
    findPendingRequest,
    decide,
  };
}

test('Requests in every status look the same in the list, the calendar and the tasks', async () => {
  const { listRequests, listPendingRequests, listDaysOff } = open();
  const year = ['2025-09-01', '2026-09-01'] as const;
  const requests = await listRequests(...year);
  const statuses = requests.map(({ StatusType }) => StatusType);
  expect([...new Set(statuses)].sort()).toEqual([
    'Approved',
    'CancellationApproved',
    'CancellationDenied',
    'CancellationPartiallyApproved',
    'CancellationRequested',
    'Denied',
    'PartiallyApproved',
    'Requested',
  ]);

  const daysOff = await listDaysOff(...year);
  expect(new Set(daysOff.map(({ StatusType }) => StatusType))).toEqual(
    new Set(['Approved', 'CancellationDenied', 'CancellationRequested', 'NonWork', 'Requested']),
  );

  const pending = await listPendingRequests(...year);
  // The service may leave out empty notes.
  const withNotes = (all: typeof pending) => all.map((one) => ({ EmpNotes: '', ...one }));
  const requested = requests.filter(({ StatusType }) => /Requested$/.test(StatusType!));
  expect(withNotes(pending)).toEqual(withNotes(requested));
});

test('A time-off decision updates the calendar, list, schedule and projected balance at once', async () => {
  const { book, balanceOn, listRequests, listDaysOff, findPendingRequest, decide } = open();
  const { TimeOffRequestID, person, stored } = await findPendingRequest();
  const { days } = stored();
  const lastDay = days.at(-1)!.day;
  const stateNow = async () => {
    const isIt = (one: { TimeOffRequestID?: number }) => one.TimeOffRequestID === TimeOffRequestID;
    const requests = await listRequests('2026-03-12', '2026-12-31');
    const daysOff = await listDaysOff(lastDay, lastDay);
    return {
      inList: requests.find(isIt)!.StatusType,
      inCalendar: daysOff.find(isIt)!.StatusType,
      shifts: book.roster.shiftsOn(person, lastDay).length,
      balanceToday: await balanceOn(person.lastName, book.today),
      balanceLater: await balanceOn(person.lastName, lastDay),
    };
  };
  const stateBefore = await stateNow();
  expect(stateBefore).toMatchObject({ inList: 'Requested', inCalendar: 'Requested', shifts: 1 });

  await decide(TimeOffRequestID, days, 'approve');
  expect(await stateNow()).toEqual({
    inList: 'Approved',
    inCalendar: 'Approved',
    shifts: 0,
    balanceToday: stateBefore.balanceToday,
    balanceLater: stateBefore.balanceLater - days.length * 8 * hour,
  });
});

test('The note about a changed request stays when the request is approved without a new note', async () => {
  const { call, findPendingRequest, decide } = open();
  const { TimeOffRequestID, stored } = await findPendingRequest();
  const { day } = stored().days[0]!;
  await call('ADMIN.TIMEOFF.EDIT_REQUEST', {
    TimeOffRequestID,
    PayTypeID: VACATION,
    FromDate: day,
    ToDate: day,
    HoursPerDay: 6,
    MgrNotes: 'We need you later.',
  });
  await decide(TimeOffRequestID, stored().days, 'approve');
  expect(stored().days).toMatchObject([{ status: 'Approved', managerNote: 'We need you later.' }]);
});

test('A request that would overdraw the balance too far can’t be approved, but can be denied', async () => {
  const { call, findPendingRequest, decide } = open();
  const { TimeOffRequestID, person, stored } = await findPendingRequest();
  await call('ADMIN.TIMEOFF.SAVE_ADJUSTMENTS', {
    TLRUserID: userIdOf(person),
    Adjustments: [
      {
        ActionType: 'INSERT',
        TimeOffDataID: 0,
        PayTypeID: VACATION,
        ApplyToDate: '2026-03-12',
        DurationSecs: -200 * hour,
        IsAnchorPoint: false,
        Notes: '',
      },
    ],
  });
  await expect(decide(TimeOffRequestID, stored().days, 'approve')).rejects.toMatchObject({
    statusCode: serviceStatusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE,
  });
  await decide(TimeOffRequestID, stored().days, 'deny');
});

test('Every time-off balance equals the sum of the ledger since the last anchor point', async () => {
  const { call, idOf, balanceOn, ledgerOf, book, world } = open();
  const sumOf = async (name: string, PayTypeID: number, until: Day) => {
    const entries = (await ledgerOf(name, PayTypeID))!.filter(
      ({ ApplyToDateTime }) => ApplyToDateTime!.slice(0, 10) <= until,
    );
    const anchor = entries.findIndex(({ ActionType }) => ActionType === 'ANCHORPOINT');
    return entries.slice(0, anchor + 1).reduce((sum, { DurationSecs }) => sum + DurationSecs!, 0);
  };
  for (const name of ["O'Keeffe", 'Pellegrini', 'Chowdhury'])
    for (const type of [VACATION, SICK])
      for (const day of [book.today, addDays(book.today, 30)])
        expect(await sumOf(name, type, day)).toBe(await balanceOn(name, day, type));

  const { CurrentBalance, ...totals } = await call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS',
    {
      TLRUserID: idOf("O'Keeffe"),
      PayTypeID: VACATION,
    },
  );
  expect(
    totals.TotalAccrued! + totals.TotalGranted! + totals.TotalAdjusted! - totals.TotalUsed!,
  ).toBe(CurrentBalance);

  // After the end of a year, the history has every kind of line.
  const kinds = new Set((await ledgerOf("O'Keeffe"))!.map(({ ActionType }) => ActionType));
  world.setClock('2026-12-20T12:00:00-05:00');
  for (const type of [VACATION, payTypes.PERSONAL, SICK])
    for (const { ActionType } of (await ledgerOf("O'Keeffe", type))!) kinds.add(ActionType);
  expect([...kinds].sort()).toEqual([
    'ACCRUAL',
    'ACCRUALCAPREACHED',
    'ADDEDACCRUALS',
    'ADJUSTMENT',
    'ANCHORPOINT',
    'GRANTED',
    'PAUSE',
    'ROLLOVER',
    'ROLLOVERTRANSFERIN',
    'ROLLOVERTRANSFEROUT',
    'USED',
  ]);
});

test('Balance adjustments are saved all together or not at all, and also change later balances', async () => {
  const { call, idOf, balanceOn, ledgerOf } = open();
  const march = '2026-03-12';
  const june = '2026-06-30';
  const marchBalance = await balanceOn('Zhang', march);
  const juneBalance = await balanceOn('Zhang', june);
  const adjustment = {
    ActionType: 'INSERT',
    TimeOffDataID: 0,
    PayTypeID: VACATION,
    ApplyToDate: '2026-03-10',
    DurationSecs: 4 * hour,
    IsAnchorPoint: false,
    Notes: 'Inventory',
  } as const;
  const updateOfMissing = { ...adjustment, TimeOffDataID: 1, ActionType: 'UPDATE' } as const;
  const save = (
    ...Adjustments: Parameters<typeof call<'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS'>>[1]['Adjustments']
  ) => call('ADMIN.TIMEOFF.SAVE_ADJUSTMENTS', { TLRUserID: idOf('Zhang'), Adjustments });
  await expect(save(adjustment, updateOfMissing)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  expect(await balanceOn('Zhang', march)).toBe(marchBalance);
  await save(adjustment);
  expect(await balanceOn('Zhang', march)).toEqual(marchBalance + 4 * hour);
  expect(await balanceOn('Zhang', june)).toEqual(juneBalance + 4 * hour);
  const lines = await ledgerOf('Zhang');
  const storedLine = lines.find(({ Notes }) => Notes === 'Inventory')!;
  await save({ ...adjustment, ActionType: 'DELETE', TimeOffDataID: storedLine.TimeOffDataID });

  const pause = {
    TimeOffPausedUserID: 0,
    PayTypeID: VACATION,
    FromDate: '2026-03-13',
    ToDate: '2026-12-31',
    IsRemoved: false,
  };
  await call('ADMIN.TIMEOFF.SAVE_PAUSES', { TLRUserID: idOf('Zhang'), Pauses: [pause] });
  const linesWithPause = await ledgerOf('Zhang');
  const { TimeOffPausedUserID } = linesWithPause.find(({ ActionType }) => ActionType === 'PAUSE')!;
  const earnedUntilJune = (await balanceOn('Zhang', june)) - marchBalance;
  // The hours that were earned before the pause are still added at the end of the pay period.
  expect(earnedUntilJune).toBeLessThan(3.08 * hour);
  const removedPause = { ...pause, TimeOffPausedUserID, IsRemoved: true };
  await call('ADMIN.TIMEOFF.SAVE_PAUSES', { TLRUserID: idOf('Zhang'), Pauses: [removedPause] });
  expect(await balanceOn('Zhang', june)).toBe(juneBalance);
});

test('Assigning a policy before a later one requires a decision about the later one', async () => {
  const { call, idOf, balanceOn } = open();
  const flexiblePolicy = 3;
  const assignment = {
    TLRUserID: idOf('Chowdhury'),
    TimeOffPolicyID: flexiblePolicy,
    EffectiveDate: '2026-04-01',
  };
  const validation = await call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN',
    assignment,
  );
  expect(validation).toMatchObject({
    IsFuturePolicyAssignmentExist: true,
    RetainAssignmentData: { length: 3 },
    RemoveAssignmentData: { length: 2 },
  });
  const assign = (decision: { KeepFutureAssignFlag?: boolean } = {}) =>
    call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY', {
      ...assignment,
      ...decision,
    });
  expect(await assign()).toMatchObject({ assignStatus: 'TimeOffPolicyOverlapValidationFailure' });
  expect(await balanceOn('Chowdhury', '2026-04-01')).not.toBe(unlimitedBalance);
  await assign({ KeepFutureAssignFlag: true });
  expect(await balanceOn('Chowdhury', '2026-03-31')).toBeLessThan(unlimitedBalance);
  expect(await balanceOn('Chowdhury', '2026-04-01')).toBe(unlimitedBalance);
  // The later policy has taken effect.
  expect(await balanceOn('Chowdhury', '2027-03-01')).toBe(0);
});

test('Time off is scheduled only on the chosen days, and the employee is notified of changes', async () => {
  const { call, idOf, book, world } = open();
  const TLRUserId = idOf('Zhang');
  const schedule = (...days: Day[]) =>
    call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS', {
      TLRUserId,
      PayTypeID: VACATION,
      MgrNotes: '',
      AddTimeOffRequestsItem: days.map((day) => ({
        TimeOffRequestedDate: `${day}T04:00:00.000Z`,
        HoursPerDay: 8,
      })),
    });
  await expect(schedule()).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  const { Messages } = await schedule('2026-03-24', '2026-03-25', '2026-03-26');
  expect(Messages).toEqual([]);
  const person = book.person('Zhang');
  const daysAway = () =>
    daysFrom('2026-03-23', '2026-03-29').filter((day) => book.timeOff.isAway(person, day));
  expect(daysAway()).toEqual(['2026-03-24', '2026-03-25', '2026-03-26']);

  const { id } = book.timeOff.requestsOf(person).at(-1)!;
  // She doesn't work on Sundays, so that day isn't added.
  const change = {
    PayTypeID: VACATION,
    FromDate: '2026-03-26',
    ToDate: '2026-03-29',
    HoursPerDay: 8,
    MgrNotes: 'Moved.',
  };
  await call('ADMIN.TIMEOFF.EDIT_REQUEST', { ...change, TimeOffRequestID: id });
  expect(daysAway()).toEqual(['2026-03-26', '2026-03-27', '2026-03-28']);
  expect(world.outbox).toMatchObject([
    {
      to: person.email,
      text: 'Thursday, March 26\nFriday, March 27\nSaturday, March 28\nMoved.',
    },
  ]);
});

test('A salaried employee gets the quoted rate for paid-out time off, and no hours are paid out twice', async () => {
  const { call, idOf, book } = open();
  const quote = async () => {
    const { HourlyPayRate = 0, PayTypes = [] } = await call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT',
      { TLRUserID: idOf('Bennett') },
    );
    const vacation = PayTypes.find(({ PayTypeID }) => PayTypeID === VACATION)!;
    return { rate: HourlyPayRate, vacation, maxHours: vacation.MaxHoursBuyout ?? 0 };
  };
  const { rate, vacation, maxHours } = await quote();
  const { ToDate } = await call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_PAY_PERIOD_DATE_RANGE_FOR_BUYOUT',
    {
      TLRUserID: idOf('Bennett'),
      ReferenceDate: '2026-03-12T00:00:00.000Z',
    },
  );
  await call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST', {
    TLRUserId: idOf('Bennett'),
    PayTypeID: VACATION,
    MgrNotes: '',
    TimeOffPolicyDetailID: vacation.TimeOffPolicyDetailID,
    PayAdjustmentID: vacation.PayAdjustmentID,
    BuyoutEffectiveDate: ToDate!,
    BuyoutHours: 10,
  });
  const nextQuote = await quote();
  expect(nextQuote.maxHours).toBeCloseTo(maxHours - 10);
  const payouts = adjustmentsOf(book.person('Bennett'), book).filter(
    ({ PayAdjustmentID }) => PayAdjustmentID === buyoutTypeId,
  );
  expect(payouts.map(({ Amount }) => Amount)).toEqual([10 * rate]);
});
