import { addDays } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { type PunchType, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { type AdminTask, taskTypes } from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import { adjustmentsOf } from '../pay-adjustments/own';
import { dayIn, midnight } from '../wall-clock';

/** Opens the tasks of the bakery, on a Thursday. */
function open(username: string, caid = 'A10071') {
  const page = signIn(username, caid);
  page.world.setClock('2026-03-12T12:00:00-04:00');
  const account = timeAccount(page.company);
  const asked = { ueid: '', take: 1000 };
  const tasks = async (): Promise<AdminTask[]> => [
    ...(await account.call('ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER', asked)).taskList!,
    ...(await account.call('ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER', asked)).taskList!,
  ];
  return { ...page, account, book: page.world.book('time', caid), tasks };
}

const customerId = 10071;
const stale = { statusCode: statusCodes.INVALID_REQUEST };

test('The task list has pending tasks of all types, and none from another company', async () => {
  const { account, tasks } = open('admin');
  const all = await tasks();
  expect(new Set(all.map(({ taskType }) => taskType))).toEqual(new Set(Object.values(taskTypes)));

  expect(new Set(all.map((one) => one.customerID))).toEqual(new Set([customerId]));
  const requests = all.flatMap((one) =>
    one.taskType === taskTypes.TIME_OFF ? one.timeOffRequestData!.timeOffRequestID! : [],
  );
  const read = await Promise.all(
    requests.map((timeOffRequestID) =>
      account.call('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID, customerId }),
    ),
  );
  expect(read.filter(({ RequestStatus }) => !/Requested$/.test(RequestStatus!))).toEqual([]);
  const [timeOffRequestID = 0] = requests;
  await expect(
    account.call('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID, customerId: 10088 }),
  ).rejects.toMatchObject({
    statusCode: statusCodes.CUSTOMER_NOT_FOUND,
  });
});

test('Tasks that affect pay are due before the payroll runs', async () => {
  const { world, tasks } = open('admin');
  world.setClock('2026-03-16T12:00:00-04:00');
  const { MISSING_PUNCH, TIMECARD_EXCEPTION, PAY_ADJUSTMENT } = taskTypes;
  const paid = (await tasks()).filter(({ taskType }) =>
    [MISSING_PUNCH, TIMECARD_EXCEPTION, PAY_ADJUSTMENT].includes(taskType as never),
  );
  expect(paid.length).toBeGreaterThan(3);
  expect(
    paid
      .map((one) => one.expirationDate)
      .sort()
      .at(-1),
  ).toBe('2026-03-16T00:00:00');
});

test('Each day of a time-off request is decided separately and only once, and the employee is notified', async () => {
  const { account, tasks, book, world } = open('admin');
  const person = book.people[0]!;
  const task = (await tasks()).findLast(
    (one) => one.timeOffRequestData?.affectedUserID === book.nameOf(person).UserID,
  )!;
  const timeOffRequestID = task.timeOffRequestData!.timeOffRequestID!;
  const { TimeOffRequestDetails: days } = await account.call('ADMIN.TIMEOFF.GET_REQUEST', {
    timeOffRequestID,
    customerId,
  });
  const decide = () =>
    account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', {
      TimeOffRequestID: timeOffRequestID,
      Days: days!.map(({ TimeOffRequestDetailID }, index) => ({
        TimeOffRequestDetailID,
        IsApproved: index > 0,
      })),
      MgrNotes: 'We need you on Saturday.',
    });
  const [first, second] = await Promise.allSettled([decide(), decide()]);
  expect([first.status, second]).toMatchObject(['fulfilled', { reason: stale }]);
  const lines = [
    expect.stringMatching(/^[A-Z][a-z]+day, .*: Denied$/),
    expect.stringMatching(/: Approved$/),
    'We need you on Saturday.',
  ];
  expect(world.outbox.map(({ to, text }) => [to, text!.split('\n')])).toEqual([
    [person.email, lines],
  ]);
  expect(
    (await tasks()).some((one) => one.timeOffRequestData?.timeOffRequestID === timeOffRequestID),
  ).toBe(false);
  expect(
    days!.map(({ StartDateTime }) => book.timeOff.isAway(person, dayIn(StartDateTime))),
  ).toEqual([false, true]);
  expect(
    book.timeOff
      .requestsOf(person)
      .find(({ id }) => id === timeOffRequestID)!
      .days.map(({ status }) => status),
  ).toEqual(['Denied', 'Approved']);
});

test.each([
  ['days off', 'Requested', true],
  ['that they are taken back', 'CancellationRequested', false],
] as const)(
  'whoever approves %s after the days changes nothing of what was worked on them',
  async (_what, status, hasWorked) => {
    const { account, book, world } = open('admin');
    const request = book.timeOff
      .pendingRequests()
      .find(
        ({ isBuyout, weid }) =>
          !isBuyout && book.people.some((one) => one.weid === weid && one.pay.type === 'hourly'),
      )!;
    const person = book.people.find(({ weid }) => weid === request.weid)!;
    const { id, day } = request.days.find(
      (one) =>
        book.roster.expected(person, one.day).length > 0 || status === 'CancellationRequested',
    )!;
    for (const one of request.days) one.status = status;
    world.setClock(`${addDays(day, 2)}T23:30:00-04:00`);
    const worked = () => book.shiftsOf(person, day).length > 0;
    expect(worked()).toBe(hasWorked);
    await account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', {
      TimeOffRequestID: request.id,
      Days: [{ TimeOffRequestDetailID: id, IsApproved: true }],
      MgrNotes: '',
    });
    expect(book.timeOff.isAway(person, day)).toEqual(hasWorked);
    expect(worked()).toEqual(hasWorked);
  },
);

test('Approving a time-off payout adds it to the employee’s pay', async () => {
  const { account, tasks, book } = open('admin');
  const request = book.timeOff.pendingRequests().find(({ isBuyout }) => isBuyout)!;
  const person = book.people.find(({ weid }) => weid === request.weid)!;
  const { TimeOffRequestDetailID } = await account.call('ADMIN.TIMEOFF.GET_BUYOUT_REQUEST', {
    timeOffRequestID: request.id,
    customerId,
  });
  await account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', {
    TimeOffRequestID: request.id,
    Days: [{ TimeOffRequestDetailID: TimeOffRequestDetailID!, IsApproved: true }],
    MgrNotes: '',
  });
  expect((await tasks()).some(({ taskType }) => taskType === taskTypes.BUYOUT)).toBe(false);
  const { adjustments } = book.approvedPay(person, book.today, book.today)!;
  expect(adjustments).toMatchObject([{ Unit: 8, Amount: 8 * Number(person.pay.rate) }]);
});

test('A shift can’t go to an employee who has left, and the other candidates remain', async () => {
  const { account, tasks, world } = open('admin');
  const task = (await tasks()).find(({ taskType }) => taskType === taskTypes.SCHEDULE_SWAP_PICK)!;
  const asked = {
    requestId: task.scheduleSwapPickRequestData!.scheduleAvailabilityID!,
    taskType: taskTypes.SCHEDULE_SWAP_PICK,
  };
  const read = async () =>
    (
      await account.call('ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST', {
        ...asked,
        customerId,
      })
    ).Requesters!;
  const [first, ...others] = await read();
  const company = world.company('A10071')!;
  company.people = company.people.filter(({ lastName }) => lastName !== first!.LastName);
  const chosen = {
    ...asked,
    isApprove: true,
    ShiftSwapRequestIDs: [first!.ShiftSwapRequestID],
    mgrNote: '',
  };
  const decided = account.call('ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST', chosen);
  await expect(decided).rejects.toMatchObject({ statusCode: statusCodes.FAILED_HASH_CHECK });
  expect((await read()).map(({ UserID }) => UserID)).toEqual(others.map(({ UserID }) => UserID));
});

test('A shift that three employees want goes only to the chosen one, and its former owner is notified', async () => {
  const { account, tasks, book, world } = open('admin');
  const find = async () =>
    (await tasks()).find(({ taskType }) => taskType === taskTypes.SCHEDULE_SWAP_PICK);
  const asked = {
    requestId: (await find())!.scheduleSwapPickRequestData!.scheduleAvailabilityID!,
    taskType: taskTypes.SCHEDULE_SWAP_PICK,
  };
  const shift = await account.call('ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST', {
    ...asked,
    customerId,
  });
  expect(shift.Requesters!.map(({ HasConflict }) => HasConflict)).toEqual([false, false, true]);
  const decide = (...ShiftSwapRequestIDs: number[]) =>
    account.call('ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST', {
      ...asked,
      isApprove: true,
      ShiftSwapRequestIDs,
      mgrNote: '',
    });
  const [one, other] = shift.Requesters!;
  await expect(decide(one!.ShiftSwapRequestID, other!.ShiftSwapRequestID)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: expect.any(String) }] },
  });
  await decide(other!.ShiftSwapRequestID);
  await expect(decide(one!.ShiftSwapRequestID)).rejects.toMatchObject(stale);

  const day = dayIn(shift.StartDateTime);
  const works = ({ UserID }: { UserID: number }) =>
    book.roster
      .shiftsOn(book.roster.personBy(UserID)!, day)
      .some(({ start }) => start === shift.StartDateTime);
  expect([shift.Poster!, one!, other!].map(works)).toEqual([false, false, true]);
  const { email } = book.roster.personBy(shift.Poster!.UserID)!;
  expect(world.outbox.filter(({ to }) => to === email).map(({ subject }) => subject)).toEqual([
    'Someone else works your shift now',
  ]);
  expect(await find()).toBeUndefined();
});

test('Adding the suggested missing punches completes their task', async () => {
  const { account, tasks } = open('admin');
  const find = async () =>
    (await tasks()).find((one) => one.missingPunchData?.affectedUserName?.startsWith('Haas'))
      ?.missingPunchData;
  const { affectedUserID, applyToDate } = (await find())!;
  const of = { UserID: affectedUserID!, ApplyToDate: applyToDate! };
  const { Shifts } = await account.call('ADMIN.TASKS.GET_MISSING_PUNCHES', { ...of, customerId });
  const [{ SuggestedDateTimeOut, MissingPunchTypeOut } = {}] = Shifts!.filter(
    (shift) => shift.MissingPunchTypeOut! > 0,
  );
  const Punches = [
    {
      TransactionLocalDateTime: SuggestedDateTimeOut!,
      TransactionType: (MissingPunchTypeOut! + 1) as PunchType,
      MgrNote: '',
    },
  ];
  await account.call('ADMIN.TASKS.ADD_MISSING_PUNCHES', { ...of, Punches });
  expect(await find()).toBeUndefined();
});

test.each([
  ['as planned', [], '12:30:00', undefined],
  [
    'as their employee remembers them',
    ['13:15:00', 'We had to clean the ovens.'],
    '13:15:00',
    'We had to clean the ovens.',
  ],
])(
  'Suggests the times of missing punches %s',
  async (_, [time, EmployeeNote = ''], suggested, note) => {
    const { account, book, fetch, world } = open('admin');
    const person = book.people[0]!;
    const day = ['2026-03-02', '2026-03-03', '2026-03-04'].find((one) =>
      book.shiftsOf(person, one).some(({ punches }) => punches.length % 2),
    )!;
    if (time) {
      const punches = [
        { TransactionLocalDateTime: `${day}T${time}`, TransactionType: '3', EmployeeNote },
      ];
      const body = JSON.stringify({ caid: 'A10071', insightId: `${person.weid}-${day}`, punches });
      const session = world.sessions.get('admin')!;
      const { user } = session;
      session.user = world.users.find(({ username }) => username === 'employee')!;
      await fetch('/time-insights-rem/saveEmployeeMissingTimePunch', { method: 'POST', body });
      session.user = user;
    }
    const asked = { UserID: book.nameOf(person).UserID, ApplyToDate: midnight(day), customerId };
    const { Shifts } = await account.call('ADMIN.TASKS.GET_MISSING_PUNCHES', asked);
    expect(Shifts!.at(-1)).toMatchObject({
      SuggestedDateTimeOut: `${day}T${suggested}`,
      ...(note && { EmployeeNoteOut: note }),
    });
  },
);

test('A corrected pay adjustment is saved, and a user who may not see its amount can’t change it', async () => {
  const find = async ({ account, tasks }: ReturnType<typeof open>) => {
    const { affectedUserID: userId = 0, payAdjustmentDataID = 0 } = (await tasks()).find(
      (one) => one.payAdjustmentRequestData,
    )!.payAdjustmentRequestData!;
    const read = () =>
      account.call('ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA', {
        userId,
        payAdjustmentDataID,
        assumedId: '',
        customerId,
      });
    const save = (HashCode = '', change: { Unit?: number; Notes?: string }) =>
      account.call('ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA', {
        userId,
        payAdjustmentDataID,
        HashCode,
        ...change,
      });
    return {
      read,
      save,
      stored: (book: TimeBook) => adjustmentsOf(book.roster.personBy(userId)!, book),
    };
  };
  const admin = open('admin');
  const seen = await find(admin);
  const before = await seen.read();
  await seen.save(before.HashCode, { Unit: 42.5 });
  expect(await seen.read()).toMatchObject({ Unit: 42.5, Amount: 42.5, Notes: before.Notes });

  const advisor = open('advisor');
  const hidden = await find(advisor);
  const { HashCode, Amount, PayAdjustmentDataID } = await hidden.read();
  const amount = () =>
    hidden.stored(advisor.book).find((one) => one.PayAdjustmentDataID === PayAdjustmentDataID)!
      .Amount;
  const was = amount();
  await expect(hidden.save(HashCode, { Unit: 1 })).rejects.toMatchObject({
    statusCode: statusCodes.ACCESS_DENIED,
  });
  await hidden.save(HashCode, { Notes: 'Receipt is here.' });
  expect(Amount).toBeUndefined();
  expect(amount()).toEqual(was);
});

test('The large company has about 600 tasks', async () => {
  const all = await open('staff', 'A10120').tasks();
  expect(all.length).toBeGreaterThan(550);
});
