import { addDays } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { type PunchType, serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { type AdminTask, taskTypes } from '../../src/tasks/tasks';
import { adjustmentsOf } from '../pay-adjustments/own';
import { dayIn, midnightWallClock } from '../wall-clock';

/** Opens the tasks of the bakery, on a Thursday. */
function open(username: string, caid = 'A10071') {
  const page = signIn(username, caid);
  page.world.setClock('2026-03-12T12:00:00-04:00');
  const account = timeAccount(page.company);
  const listTasks = async (): Promise<AdminTask[]> => {
    const params = { ueid: '', take: 1000 };
    const approvals = await account.call('ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER', params);
    const actions = await account.call('ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER', params);
    return [...approvals.taskList!, ...actions.taskList!];
  };
  return { ...page, account, book: page.world.book('time', caid), listTasks };
}

const customerId = 10071;
const alreadyDecided = { statusCode: serviceStatusCodes.INVALID_REQUEST };

test('The task list has pending tasks of all types, and none from another company', async () => {
  const { account, listTasks } = open('admin');
  const tasks = await listTasks();
  const types = new Set(tasks.map(({ taskType }) => taskType));
  expect(types).toEqual(new Set(Object.values(taskTypes)));
  const companies = new Set(tasks.map(({ customerID }) => customerID));
  expect(companies).toEqual(new Set([customerId]));

  const requestIds = tasks
    .filter(({ taskType }) => taskType === taskTypes.TIME_OFF)
    .map((task) => task.timeOffRequestData!.timeOffRequestID!);
  const requests = await Promise.all(
    requestIds.map((timeOffRequestID) =>
      account.call('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID, customerId }),
    ),
  );
  const decidedRequests = requests.filter(
    ({ RequestStatus }) => !/Requested$/.test(RequestStatus!),
  );
  expect(decidedRequests).toEqual([]);
  const [timeOffRequestID = 0] = requestIds;
  await expect(
    account.call('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID, customerId: 10088 }),
  ).rejects.toMatchObject({
    statusCode: serviceStatusCodes.CUSTOMER_NOT_FOUND,
  });
});

test('Tasks that affect pay are due before the payroll runs', async () => {
  const { world, listTasks } = open('admin');
  world.setClock('2026-03-16T12:00:00-04:00');
  const { MISSING_PUNCH, TIMECARD_EXCEPTION, PAY_ADJUSTMENT } = taskTypes;
  const typesThatAffectPay: unknown[] = [MISSING_PUNCH, TIMECARD_EXCEPTION, PAY_ADJUSTMENT];
  const tasks = await listTasks();
  const dueDates = tasks
    .filter(({ taskType }) => typesThatAffectPay.includes(taskType))
    .map(({ expirationDate }) => expirationDate);
  expect(dueDates.length).toBeGreaterThan(3);
  const lastDueDate = dueDates.sort().at(-1);
  expect(lastDueDate).toBe('2026-03-16T00:00:00');
});

test('Each day of a time-off request is decided separately and only once, and the employee is notified', async () => {
  const { account, listTasks, book, world } = open('admin');
  const person = book.people[0]!;
  const tasks = await listTasks();
  const task = tasks.findLast(
    (one) => one.timeOffRequestData?.affectedUserID === book.nameOf(person).UserID,
  )!;
  const timeOffRequestID = task.timeOffRequestData!.timeOffRequestID!;
  const { TimeOffRequestDetails: days } = await account.call('ADMIN.TIMEOFF.GET_REQUEST', {
    timeOffRequestID,
    customerId,
  });
  const denyFirstDay = () =>
    account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', {
      TimeOffRequestID: timeOffRequestID,
      Days: days!.map(({ TimeOffRequestDetailID }, index) => ({
        TimeOffRequestDetailID,
        IsApproved: index > 0,
      })),
      MgrNotes: 'We need you on Saturday.',
    });
  const [firstResult, secondResult] = await Promise.allSettled([denyFirstDay(), denyFirstDay()]);
  expect(firstResult.status).toBe('fulfilled');
  expect(secondResult).toMatchObject({ reason: alreadyDecided });

  expect(world.outbox).toHaveLength(1);
  const [message] = world.outbox;
  expect(message!.to).toEqual(person.email);
  expect(message!.text!.split('\n')).toEqual([
    expect.stringMatching(/^[A-Z][a-z]+day, .*: Denied$/),
    expect.stringMatching(/: Approved$/),
    'We need you on Saturday.',
  ]);

  const tasksLeft = await listTasks();
  const requestsLeft = tasksLeft.map((task) => task.timeOffRequestData?.timeOffRequestID);
  expect(requestsLeft).not.toContain(timeOffRequestID);
  const daysAway = days!.map(({ StartDateTime }) =>
    book.timeOff.isAway(person, dayIn(StartDateTime)),
  );
  expect(daysAway).toEqual([false, true]);
  const request = book.timeOff.requestsOf(person).find(({ id }) => id === timeOffRequestID)!;
  expect(request.days.map(({ status }) => status)).toEqual(['Denied', 'Approved']);
});

test.each([
  ['time off', 'Requested', true],
  ['the cancellation of time off', 'CancellationRequested', false],
] as const)(
  'Approving %s after its days doesn’t change the hours worked on them',
  async (_, status, hasWorked) => {
    const { account, book, world } = open('admin');
    const hourlyPeople = book.people.filter(({ pay }) => pay.type === 'hourly');
    const request = book.timeOff
      .pendingRequests()
      .find(
        ({ isBuyout, weid }) => !isBuyout && hourlyPeople.some((person) => person.weid === weid),
      )!;
    const person = book.people.find(({ weid }) => weid === request.weid)!;
    const { id, day } = request.days.find(
      (one) => !hasWorked || book.roster.expectedShifts(person, one.day).length > 0,
    )!;
    for (const one of request.days) one.status = status;
    world.setClock(`${addDays(day, 2)}T23:30:00-04:00`);
    const hasShifts = () => book.shiftsOf(person, day).length > 0;
    expect(hasShifts()).toBe(hasWorked);
    await account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', {
      TimeOffRequestID: request.id,
      Days: [{ TimeOffRequestDetailID: id, IsApproved: true }],
      MgrNotes: '',
    });
    expect(book.timeOff.isAway(person, day)).toEqual(hasWorked);
    expect(hasShifts()).toEqual(hasWorked);
  },
);

test('Approving a time-off payout adds it to the employee’s pay', async () => {
  const { account, listTasks, book } = open('admin');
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
  const tasksLeft = await listTasks();
  expect(tasksLeft.map(({ taskType }) => taskType)).not.toContain(taskTypes.BUYOUT);
  const { adjustments } = book.approvedPay(person, book.today, book.today)!;
  expect(adjustments).toMatchObject([{ Unit: 8, Amount: 8 * Number(person.pay.rate) }]);
});

test('A shift can’t go to an employee who has left, and the other candidates remain', async () => {
  const { account, listTasks, world } = open('admin');
  const tasks = await listTasks();
  const task = tasks.find(({ taskType }) => taskType === taskTypes.SCHEDULE_SWAP_PICK)!;
  const swap = {
    requestId: task.scheduleSwapPickRequestData!.scheduleAvailabilityID!,
    taskType: taskTypes.SCHEDULE_SWAP_PICK,
  };
  const listCandidates = async () => {
    const params = { ...swap, customerId };
    const shift = await account.call('ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST', params);
    return shift.Requesters!;
  };
  const [leaver, ...others] = await listCandidates();
  const company = world.company('A10071')!;
  company.people = company.people.filter(({ lastName }) => lastName !== leaver!.LastName);
  await expect(
    account.call('ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST', {
      ...swap,
      isApprove: true,
      ShiftSwapRequestIDs: [leaver!.ShiftSwapRequestID],
      mgrNote: '',
    }),
  ).rejects.toMatchObject({ statusCode: serviceStatusCodes.FAILED_HASH_CHECK });
  const candidatesLeft = await listCandidates();
  expect(candidatesLeft.map(({ UserID }) => UserID)).toEqual(others.map(({ UserID }) => UserID));
});

test('A shift that three employees want goes only to the chosen one, and its former owner is notified', async () => {
  const { account, listTasks, book, world } = open('admin');
  const findTask = async () => {
    const tasks = await listTasks();
    return tasks.find(({ taskType }) => taskType === taskTypes.SCHEDULE_SWAP_PICK);
  };
  const task = await findTask();
  const swap = {
    requestId: task!.scheduleSwapPickRequestData!.scheduleAvailabilityID!,
    taskType: taskTypes.SCHEDULE_SWAP_PICK,
  };
  const shift = await account.call('ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST', {
    ...swap,
    customerId,
  });
  expect(shift.Requesters!.map(({ HasConflict }) => HasConflict)).toEqual([false, false, true]);
  const giveShiftTo = (...ShiftSwapRequestIDs: number[]) =>
    account.call('ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST', {
      ...swap,
      isApprove: true,
      ShiftSwapRequestIDs,
      mgrNote: '',
    });
  const [rejected, chosen] = shift.Requesters!;
  await expect(
    giveShiftTo(rejected!.ShiftSwapRequestID, chosen!.ShiftSwapRequestID),
  ).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: expect.any(String) }] },
  });
  await giveShiftTo(chosen!.ShiftSwapRequestID);
  await expect(giveShiftTo(rejected!.ShiftSwapRequestID)).rejects.toMatchObject(alreadyDecided);

  const hasShift = ({ UserID }: { UserID: number }) => {
    const person = book.roster.personBy(UserID)!;
    const shifts = book.roster.shiftsOn(person, dayIn(shift.StartDateTime));
    return shifts.some(({ start }) => start === shift.StartDateTime);
  };
  expect(hasShift(shift.Poster!)).toBe(false);
  expect(hasShift(rejected!)).toBe(false);
  expect(hasShift(chosen!)).toBe(true);
  const formerOwner = book.roster.personBy(shift.Poster!.UserID)!;
  const messages = world.outbox.filter(({ to }) => to === formerOwner.email);
  expect(messages.map(({ subject }) => subject)).toEqual(['Someone else works your shift now']);
  expect(await findTask()).toBeUndefined();
});

test('Adding the suggested missing punches completes their task', async () => {
  const { account, listTasks } = open('admin');
  const findTaskOfHaas = async () => {
    const tasks = await listTasks();
    return tasks.find((one) => one.missingPunchData?.affectedUserName?.startsWith('Haas'));
  };
  const task = await findTaskOfHaas();
  const { affectedUserID, applyToDate } = task!.missingPunchData!;
  const day = { UserID: affectedUserID!, ApplyToDate: applyToDate! };
  const { Shifts } = await account.call('ADMIN.TASKS.GET_MISSING_PUNCHES', { ...day, customerId });
  const { SuggestedDateTimeOut, MissingPunchTypeOut } = Shifts!.find(
    (shift) => shift.MissingPunchTypeOut! > 0,
  )!;
  const Punches = [
    {
      TransactionLocalDateTime: SuggestedDateTimeOut!,
      TransactionType: (MissingPunchTypeOut! + 1) as PunchType,
      MgrNote: '',
    },
  ];
  await account.call('ADMIN.TASKS.ADD_MISSING_PUNCHES', { ...day, Punches });
  expect(await findTaskOfHaas()).toBeUndefined();
});

test('The planned end of a shift is suggested for a missing punch, until the employee says when they left', async () => {
  const { account, book, fetch, world } = open('admin');
  const person = book.people[0]!;
  const day = ['2026-03-02', '2026-03-03', '2026-03-04'].find((one) =>
    book.shiftsOf(person, one).some(({ punches }) => punches.length % 2),
  )!;
  const lastShift = async () => {
    const { Shifts } = await account.call('ADMIN.TASKS.GET_MISSING_PUNCHES', {
      UserID: book.nameOf(person).UserID,
      ApplyToDate: midnightWallClock(day),
      customerId,
    });
    return Shifts!.at(-1);
  };
  expect(await lastShift()).toMatchObject({ SuggestedDateTimeOut: `${day}T12:30:00` });

  const session = world.sessions.get('admin')!;
  const admin = session.user;
  session.user = world.users.find(({ username }) => username === 'employee')!;
  const punch = {
    TransactionLocalDateTime: `${day}T13:15:00`,
    TransactionType: '3',
    EmployeeNote: 'We had to clean the ovens.',
  };
  await fetch('/time-insights-rem/saveEmployeeMissingTimePunch', {
    method: 'POST',
    body: JSON.stringify({
      caid: 'A10071',
      insightId: `${person.weid}-${day}`,
      punches: [punch],
    }),
  });
  session.user = admin;
  expect(await lastShift()).toMatchObject({
    SuggestedDateTimeOut: `${day}T13:15:00`,
    EmployeeNoteOut: 'We had to clean the ovens.',
  });
});

test('A corrected pay adjustment is saved, and a user who may not see its amount can’t change it', async () => {
  const openFirstAdjustment = async ({ account, listTasks, book }: ReturnType<typeof open>) => {
    const tasks = await listTasks();
    const task = tasks.find((one) => one.payAdjustmentRequestData)!;
    const { affectedUserID: userId = 0, payAdjustmentDataID = 0 } = task.payAdjustmentRequestData!;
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
    const storedAmount = () => {
      const adjustments = adjustmentsOf(book.roster.personBy(userId)!, book);
      return adjustments.find((one) => one.PayAdjustmentDataID === payAdjustmentDataID)!.Amount;
    };
    return { read, save, storedAmount };
  };
  const forAdmin = await openFirstAdjustment(open('admin'));
  const adjustmentBefore = await forAdmin.read();
  await forAdmin.save(adjustmentBefore.HashCode, { Unit: 42.5 });
  expect(await forAdmin.read()).toMatchObject({
    Unit: 42.5,
    Amount: 42.5,
    Notes: adjustmentBefore.Notes,
  });

  // Advisors may not see pay.
  const forAdvisor = await openFirstAdjustment(open('advisor'));
  const { HashCode, Amount } = await forAdvisor.read();
  expect(Amount).toBeUndefined();
  const amountBefore = forAdvisor.storedAmount();
  await expect(forAdvisor.save(HashCode, { Unit: 1 })).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
  await forAdvisor.save(HashCode, { Notes: 'Receipt is here.' });
  expect(forAdvisor.storedAmount()).toEqual(amountBefore);
});

test('The large company has about 600 tasks', async () => {
  const { listTasks } = open('staff', 'A10120');
  const tasks = await listTasks();
  expect(tasks.length).toBeGreaterThan(550);
});
