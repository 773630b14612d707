import { addDays, type Day } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { payTypes, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { unlimitedBalance } from '../../src/time-off/time-off';
import { adjustmentsOf, buyoutTypeId } from '../pay-adjustments/own';
import { userIdOf } from '../schedules/usual';

const { VACATION, SICK } = payTypes;
const hour = 3600;

function open(username = 'admin', caid = 'A10071') {
  const page = signIn(username, caid);
  page.world.setClock('2026-03-12T12:00:00-04:00');
  const account = timeAccount(page.company);
  const call = account.call.bind(account);
  const book = page.world.book('time', caid);
  const named = (name: string) => book.person(name);
  const of = (name: string) => ({ TLRUserID: userIdOf(named(name)) });
  const days = (FromDate: Day, ToDate: Day) => ({
    FromDate: `${FromDate}T00:00:00.000Z`,
    ToDate: `${ToDate}T23:59:59.000Z`,
  });
  const on = async (name: string, AsOfDate: Day, PayTypeID: number = VACATION) =>
    (
      await call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES', {
        ...of(name),
        PayTypeID,
        AsOfDate,
      })
    ).ProjectedBalance;
  const ledger = async (name: string, PayTypeID: number = VACATION) =>
    (
      await call('ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA', {
        ...of(name),
        PayTypeID,
        TimeOffAccrualTypes: [],
      })
    ).TimeOffAccruals;
  return { ...page, call, book, named, of, days, on, ledger };
}

test('Requests in every status look the same in the list, the calendar and the tasks', async () => {
  const { call, days } = open();
  const year = days('2025-09-01', '2026-09-01');
  const { Requests } = await call('ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS', {
    ...year,
    Pagination: null,
  });
  expect([...new Set(Requests!.map(({ StatusType }) => StatusType))].sort()).toEqual([
    'Approved',
    'CancellationApproved',
    'CancellationDenied',
    'CancellationPartiallyApproved',
    'CancellationRequested',
    'Denied',
    'PartiallyApproved',
    'Requested',
  ]);
  const calendar = await call('ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA', year);
  const shown = calendar.TimeOffRequests!.flatMap(({ PayTypeRequests }) =>
    PayTypeRequests!.flatMap((group) => group.Requests!),
  );
  expect(new Set(shown.map(({ StatusType }) => StatusType))).toEqual(
    new Set(['Approved', 'CancellationDenied', 'CancellationRequested', 'NonWork', 'Requested']),
  );
  const { PendingTORs } = await call(
    'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST',
    { ...year, Filter: null },
  );
  const told = (all: typeof PendingTORs) => all!.map((one) => ({ EmpNotes: '', ...one }));
  expect(told(PendingTORs)).toEqual(
    told(Requests).filter(({ StatusType }) => /Requested$/.test(StatusType!)),
  );
});

test('A time-off decision updates the calendar, list, schedule and projected balance at once', async () => {
  const { call, days, on, named, book } = open();
  const year = days('2026-03-12', '2026-12-31');
  const [asked] = (
    await call('ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST', year)
  ).PendingTORs!.filter(
    ({ StatusType, IsBuyoutRequest }) => StatusType === 'Requested' && !IsBuyoutRequest,
  );
  const { TimeOffRequestID, LastName } = asked!;
  const { TimeOffRequestDetails } = await call('ADMIN.TIMEOFF.GET_REQUEST', {
    timeOffRequestID: TimeOffRequestID,
    customerId: 0,
  });
  const last = TimeOffRequestDetails!.at(-1)!.StartDateTime!.slice(0, 10);
  const now = async () => {
    const { Requests } = await call('ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS', {
      ...year,
      Pagination: null,
    });
    const { TimeOffRequests } = await call(
      'ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA',
      days(last, last),
    );
    return {
      inList: Requests!.find((one) => one.TimeOffRequestID === TimeOffRequestID)!.StatusType,
      inCalendar: TimeOffRequests!
        .flatMap(({ PayTypeRequests }) => PayTypeRequests!.flatMap((group) => group.Requests!))
        .find((one) => one.TimeOffRequestID === TimeOffRequestID)!.StatusType,
      shifts: book.roster.shiftsOn(named(LastName!), last).length,
      balances: [await on(LastName!, book.today), await on(LastName!, last)],
    };
  };
  const before = await now();
  expect(before).toMatchObject({ inList: 'Requested', inCalendar: 'Requested', shifts: 1 });
  await call('ADMIN.TIMEOFF.DECIDE_REQUEST', {
    TimeOffRequestID,
    Days: TimeOffRequestDetails!.map(({ TimeOffRequestDetailID }) => ({
      TimeOffRequestDetailID,
      IsApproved: true,
    })),
    MgrNotes: '',
  });
  const [today, then] = before.balances as [number, number];
  const balances = [today, then - TimeOffRequestDetails!.length * 8 * hour];
  expect(await now()).toEqual({ inList: 'Approved', inCalendar: 'Approved', shifts: 0, balances });
});

test('The note about a changed request stays when the request is approved without a new note', async () => {
  const { call, days, book, named } = open();
  const { PendingTORs } = await call(
    'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST',
    days('2026-03-12', '2026-12-31'),
  );
  const { TimeOffRequestID, LastName } = PendingTORs!.find(
    ({ StatusType }) => StatusType === 'Requested',
  )!;
  const kept = () =>
    book.timeOff.requestsOf(named(LastName!)).find(({ id }) => id === TimeOffRequestID)!;
  const { day } = kept().days[0]!;
  const change = {
    TimeOffRequestID,
    PayTypeID: VACATION,
    FromDate: day,
    ToDate: day,
    HoursPerDay: 6,
    MgrNotes: 'We need you later.',
  };
  await call('ADMIN.TIMEOFF.EDIT_REQUEST', change);
  const Days = kept().days.map(({ id }) => ({ TimeOffRequestDetailID: id, IsApproved: true }));
  await call('ADMIN.TIMEOFF.DECIDE_REQUEST', { TimeOffRequestID, Days, MgrNotes: '' });
  expect(kept().days).toMatchObject([{ status: 'Approved', managerNote: 'We need you later.' }]);
});

test('A request that would overdraw the balance too far can’t be approved, but can be denied', async () => {
  const { call, days } = open();
  const { PendingTORs } = await call(
    'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST',
    days('2026-03-12', '2026-12-31'),
  );
  const { TimeOffRequestID, UserID: TLRUserID } = PendingTORs!.find(
    ({ StatusType }) => StatusType === 'Requested',
  )!;
  const spent = {
    PayTypeID: VACATION,
    ApplyToDate: '2026-03-12',
    DurationSecs: -200 * hour,
    IsAnchorPoint: false,
    Notes: '',
  };
  await call('ADMIN.TIMEOFF.SAVE_ADJUSTMENTS', {
    TLRUserID,
    Adjustments: [{ ...spent, ActionType: 'INSERT', TimeOffDataID: 0 }],
  });
  const { TimeOffRequestDetails } = await call('ADMIN.TIMEOFF.GET_REQUEST', {
    timeOffRequestID: TimeOffRequestID,
    customerId: 0,
  });
  const decide = (IsApproved: boolean) => {
    const Days = TimeOffRequestDetails!.map(({ TimeOffRequestDetailID }) => ({
      TimeOffRequestDetailID,
      IsApproved,
    }));
    return call('ADMIN.TIMEOFF.DECIDE_REQUEST', { TimeOffRequestID, Days, MgrNotes: '' });
  };
  await expect(decide(true)).rejects.toMatchObject({
    statusCode: statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE,
  });
  await decide(false);
});

test('Every time-off balance equals the sum of the ledger since the last anchor point', async () => {
  const { call, of, on, ledger, book, world } = open();
  const sumOf = async (name: string, PayTypeID: number, until: Day) => {
    const entries = (await ledger(name, PayTypeID))!.filter(
      ({ ApplyToDateTime }) => ApplyToDateTime!.slice(0, 10) <= until,
    );
    const anchor = entries.findIndex(({ ActionType }) => ActionType === 'ANCHORPOINT');
    return entries.slice(0, anchor + 1).reduce((sum, { DurationSecs }) => sum + DurationSecs!, 0);
  };
  for (const name of ["O'Keeffe", 'Pellegrini', 'Chowdhury'])
    for (const type of [VACATION, SICK])
      for (const day of [book.today, addDays(book.today, 30)])
        expect(await sumOf(name, type, day)).toBe(await on(name, day, type));

  const { CurrentBalance, ...totals } = await call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS',
    {
      ...of("O'Keeffe"),
      PayTypeID: VACATION,
    },
  );
  expect(
    totals.TotalAccrued! + totals.TotalGranted! + totals.TotalAdjusted! - totals.TotalUsed!,
  ).toBe(CurrentBalance);

  // After the end of a year, the history has every kind of line.
  const kinds = new Set((await ledger("O'Keeffe"))!.map(({ ActionType }) => ActionType));
  world.setClock('2026-12-20T12:00:00-05:00');
  for (const type of [VACATION, payTypes.PERSONAL, SICK])
    for (const { ActionType } of (await ledger("O'Keeffe", type))!) kinds.add(ActionType);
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
  const { call, of, on, ledger } = open();
  const now = await on('Zhang', '2026-03-12');
  const later = await on('Zhang', '2026-06-30');
  const added = {
    ActionType: 'INSERT',
    TimeOffDataID: 0,
    PayTypeID: VACATION,
    IsAnchorPoint: false,
    Notes: 'Inventory',
  } as const;
  const save = (
    ...Adjustments: Parameters<typeof call<'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS'>>[1]['Adjustments']
  ) => call('ADMIN.TIMEOFF.SAVE_ADJUSTMENTS', { ...of('Zhang'), Adjustments });
  const adjustment = { ...added, ApplyToDate: '2026-03-10', DurationSecs: 4 * hour };
  await expect(
    save(adjustment, { ...adjustment, TimeOffDataID: 1, ActionType: 'UPDATE' }),
  ).rejects.toMatchObject({
    statusCode: statusCodes.INVALID_REQUEST,
  });
  expect(await on('Zhang', '2026-03-12')).toBe(now);
  await save(adjustment);
  expect(await on('Zhang', '2026-03-12')).toEqual(now! + 4 * hour);
  expect(await on('Zhang', '2026-06-30')).toEqual(later! + 4 * hour);
  const stored = (await ledger('Zhang'))!.find(({ Notes }) => Notes === 'Inventory')!;
  await save({ ...adjustment, ActionType: 'DELETE', TimeOffDataID: stored.TimeOffDataID });

  const pause = {
    TimeOffPausedUserID: 0,
    PayTypeID: VACATION,
    FromDate: '2026-03-13',
    ToDate: '2026-12-31',
    IsRemoved: false,
  };
  await call('ADMIN.TIMEOFF.SAVE_PAUSES', { ...of('Zhang'), Pauses: [pause] });
  const paused = (await ledger('Zhang'))!.find(({ ActionType }) => ActionType === 'PAUSE')!;
  // The hours that were earned before the pause are still added at the end of the pay period.
  expect((await on('Zhang', '2026-06-30'))! - now!).toBeLessThan(3.08 * hour);
  const removed = { ...pause, TimeOffPausedUserID: paused.TimeOffPausedUserID, IsRemoved: true };
  await call('ADMIN.TIMEOFF.SAVE_PAUSES', { ...of('Zhang'), Pauses: [removed] });
  expect(await on('Zhang', '2026-06-30')).toBe(later);
});

test('Assigning a policy before a later one requires a decision about the later one', async () => {
  const { call, of, on } = open();
  const asked = { ...of('Chowdhury'), TimeOffPolicyID: 3, EffectiveDate: '2026-04-01' };
  const validation = await call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN',
    asked,
  );
  expect(validation).toMatchObject({
    IsFuturePolicyAssignmentExist: true,
    RetainAssignmentData: { length: 3 },
    RemoveAssignmentData: { length: 2 },
  });
  const assign = (KeepFutureAssignFlag?: boolean) =>
    call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY', {
      ...asked,
      ...(KeepFutureAssignFlag !== undefined && { KeepFutureAssignFlag }),
    });
  expect(await assign()).toMatchObject({ assignStatus: 'TimeOffPolicyOverlapValidationFailure' });
  expect(await on('Chowdhury', '2026-04-01')).not.toBe(unlimitedBalance);
  await assign(true);
  const before = await on('Chowdhury', '2026-03-31');
  const since = await on('Chowdhury', '2026-04-01');
  const again = await on('Chowdhury', '2027-03-01');
  expect(before!).toBeLessThan(unlimitedBalance);
  expect(since).toEqual(unlimitedBalance);
  expect(again).toBe(0);
});

test('Time off is scheduled only on the chosen days, and the employee is notified of changes', async () => {
  const { call, of, named, book, world } = open();
  const { TLRUserID: TLRUserId } = of('Zhang');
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
  await expect(schedule()).rejects.toMatchObject({ statusCode: statusCodes.INVALID_REQUEST });
  expect((await schedule('2026-03-24', '2026-03-25', '2026-03-26')).Messages).toEqual([]);
  const away = () =>
    ['2026-03-24', '2026-03-26', '2026-03-27', '2026-03-29'].map((day) =>
      book.timeOff.isAway(named('Zhang'), day),
    );
  expect(away()).toEqual([true, true, false, false]);

  const { id } = book.timeOff.requestsOf(named('Zhang')).at(-1)!;
  // She doesn't work on Sundays, so that day isn't added.
  const change = {
    PayTypeID: VACATION,
    FromDate: '2026-03-26',
    ToDate: '2026-03-29',
    HoursPerDay: 8,
    MgrNotes: 'Moved.',
  };
  await call('ADMIN.TIMEOFF.EDIT_REQUEST', { ...change, TimeOffRequestID: id });
  expect(away()).toEqual([false, true, true, false]);
  expect(world.outbox.map(({ to, text }) => [to, text])).toEqual([
    [named('Zhang').email, 'Thursday, March 26\nFriday, March 27\nSaturday, March 28\nMoved.'],
  ]);
});

test('A salaried employee gets the quoted rate for paid-out time off, and no hours are paid out twice', async () => {
  const { call, of, book, named } = open();
  const offer = async () => {
    const { HourlyPayRate, PayTypes } = await call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT',
      of('Bennett'),
    );
    return { rate: HourlyPayRate!, ...PayTypes!.find(({ PayTypeID }) => PayTypeID === VACATION)! };
  };
  const { rate, MaxHoursBuyout: most = 0, ...type } = await offer();
  const { ToDate } = await call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_PAY_PERIOD_DATE_RANGE_FOR_BUYOUT',
    {
      ...of('Bennett'),
      ReferenceDate: '2026-03-12T00:00:00.000Z',
    },
  );
  await call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST', {
    TLRUserId: of('Bennett').TLRUserID,
    PayTypeID: VACATION,
    MgrNotes: '',
    TimeOffPolicyDetailID: type.TimeOffPolicyDetailID,
    PayAdjustmentID: type.PayAdjustmentID,
    BuyoutEffectiveDate: ToDate!,
    BuyoutHours: 10,
  });
  expect((await offer()).MaxHoursBuyout).toBeCloseTo(most - 10);
  const paid = adjustmentsOf(named('Bennett'), book).filter(
    ({ PayAdjustmentID }) => PayAdjustmentID === buyoutTypeId,
  );
  expect(paid.map(({ Amount }) => Amount)).toEqual([10 * rate]);
});
