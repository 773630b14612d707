import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import {
  employmentStatuses,
  payTypes,
  punchTypes,
  serviceStatusCodes,
  statusTypes,
} from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { MealOrBreakChange, TransferChange } from '../../src/schedule/schedule';
import { rangeParamsOf } from '../../src/schedule/schedule-client';
import { dayIn, lastSecondWallClock, midnightWallClock, timeOfDay } from '../wall-clock';
import { userIdOf } from './usual';

const hour = 3600;
const home = { SelectedLLDetailID: 0, SelectedJCDetailID: 0, SelectedLDDetailID: 0 };
const newSegment = {
  ...home,
  ID: 0,
  ScheduleDetailID: 0,
  ScheduleDetailDraftID: 0,
  IsDeleted: false,
};
const deliveries = 112;
const ovenOfOtherShop = 121;

/** Opens the bakery on a Wednesday in March. On Sunday, the clocks change. */
function open(username = 'admin', at = '2026-03-04T03:00:00-05:00') {
  const { world, company } = signIn(username);
  world.setClock(at);
  const account = timeAccount(company);
  const book = world.book('time', 'A10071');
  const idOf = (name: string) => userIdOf(book.person(name));
  const shiftsBetween = async (from: string, to: string, UserID: number) => {
    const { WorkerScheduleList } = await account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
      { ...rangeParamsOf({ from, to }), EmployeeUserIDList: [UserID] },
    );
    return WorkerScheduleList!;
  };
  const shiftsOn = (day: string, name: string) => shiftsBetween(day, day, idOf(name));
  const notify = (from: string, to: string, ...names: string[]) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS', {
      ...rangeParamsOf({ from, to }),
      EmployeeUserIDList: names.map(idOf),
    });
  const viewSchedule = (from: string, to: string, ...names: string[]) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO', {
      DateRangeStart: midnightWallClock(from),
      DateRangeEnd: lastSecondWallClock(to),
      SelectedUserIDs: names.map(idOf),
    });
  const add = (
    name: string,
    start: string,
    end: string,
    more: {
      MealsOrBreaks?: MealOrBreakChange[];
      Transfers?: TransferChange[];
      SelectedLLDetailID?: number;
    } = {},
  ) =>
    account.call('ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT', {
      ...home,
      EmployeeUserId: idOf(name),
      ShiftStartDateTime: start,
      ShiftEndDateTime: end,
      MealsOrBreaks: [],
      Transfers: [],
      Note: '',
      IsPublished: true,
      ...more,
    });
  const move = (ScheduleId: number, name: string, NewShiftStart: string, NewShiftEnd: string) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT', {
      ScheduleId,
      UserId: idOf(name),
      NewShiftStart,
      NewShiftEnd,
    });
  return {
    world,
    account,
    book,
    idOf,
    shiftsBetween,
    shiftsOn,
    notify,
    viewSchedule,
    add,
    move,
  };
}

test('An employee who starts next week can be scheduled now, from their first day on', async () => {
  const { world, account, book, shiftsBetween, shiftsOn } = open();
  const { unit, pay, job } = book.person('Dubois');
  const rosa = book.company.add({
    firstName: 'Rosa',
    lastName: 'Vega',
    email: 'rosa@example.com',
    job,
    unit,
    pay,
    firstDay: '2026-03-11',
  });
  const UserID = userIdOf(rosa);
  const { EmployeeList } = await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST', {
    SelectedTemplateIDs: [],
    SelectedEmploymentStatuses: [employmentStatuses.ACTIVE],
    SelectedOrganizationIDs: [],
  } as never);
  expect(EmployeeList!.map((one) => one.UserID)).toContain(UserID);

  const scheduledDays = async () => {
    const shifts = await shiftsBetween('2026-03-09', '2026-03-15', UserID);
    return shifts.map(({ StartDateTime }) => dayIn(StartDateTime!));
  };
  const usualDays = ['2026-03-11', '2026-03-12', '2026-03-13', '2026-03-14'];
  expect(await scheduledDays()).toEqual(usualDays);
  const addMorningShift = (day: string) =>
    account.call('ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT', {
      ...home,
      MealsOrBreaks: [],
      Transfers: [],
      Note: '',
      IsPublished: true,
      EmployeeUserId: UserID,
      ShiftStartDateTime: `${day}T08:00:00`,
      ShiftEndDateTime: `${day}T12:00:00`,
    });
  await addMorningShift('2026-03-15');
  const dayBeforeFirst = '2026-03-10';
  await expect(addMorningShift(dayBeforeFirst)).rejects.toThrow();
  const [shiftOfDubois] = await shiftsOn('2026-03-11', 'Dubois');
  await expect(
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT', {
      ScheduleId: shiftOfDubois!.ScheduleID,
      DestinationUserIDs: [UserID],
      DestinationDates: [midnightWallClock(dayBeforeFirst)],
    }),
  ).rejects.toThrow();
  expect(await scheduledDays()).toEqual([...usualDays, '2026-03-15']);
  // Her schedule stays the same after her first day.
  world.setClock('2026-03-11T12:00:00-04:00');
  expect(await scheduledDays()).toEqual([...usualDays, '2026-03-15']);
  expect(book.people).toContain(rosa);
});

test('The meal of a night shift moves with the whole shift, but not when only its end changes', async () => {
  const { shiftsOn, add, move } = open();
  await add('Whitlock', '2026-03-07T22:00:00', '2026-03-08T06:00:00', {
    MealsOrBreaks: [
      {
        ...newSegment,
        IsBreak: false,
        StartDateTime: '2026-03-08T01:00:00',
        EndDateTime: '2026-03-08T01:30:00',
        OverrideLaborLevel: false,
      },
    ],
    Transfers: [
      { ...newSegment, TransferStartTime: '2026-03-08T04:00:00', SelectedLLDetailID: deliveries },
    ],
  });
  const findNightShift = async (day: string) => {
    const shifts = await shiftsOn(day, 'Whitlock');
    return shifts.find(({ StartDateTime }) => StartDateTime === `${day}T22:00:00`);
  };
  const shift = await findNightShift('2026-03-07');
  expect(shift!.ShiftSeconds).toEqual(7 * hour);
  expect(shift!.UnpaidSeconds).toEqual(hour / 2);
  expect(shift!.WorkerScheduleDetailList).toMatchObject([
    { PayTypeID: payTypes.MEAL, EndDateTime: '2026-03-08T01:30:00', LLDetailID: 0 },
    { PayTypeID: payTypes.TRANSFER, EndDateTime: '2026-03-08T04:00:00', LLDetailID: deliveries },
  ]);

  await move(shift!.ScheduleID, 'Whitlock', '2026-03-08T22:00:00', '2026-03-09T06:00:00');
  await move(shift!.ScheduleID, 'Whitlock', '2026-03-08T22:00:00', '2026-03-09T07:00:00');
  const movedShift = await findNightShift('2026-03-08');
  expect(movedShift!.ShiftSeconds).toEqual(9 * hour);
  expect(movedShift!.WorkerScheduleDetailList![0]!.StartDateTime).toBe('2026-03-09T01:00:00');
  expect(await findNightShift('2026-03-07')).toBeUndefined();
});

test('Two shifts on the same day count separately in the calendar and on the status board', async () => {
  const { world, account, book, shiftsOn, add, move } = open('cbennett');
  await add('Bennett', '2026-03-04T18:00:00', '2026-03-04T21:00:00');
  const ownShifts = await account.rows('EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE', {
    StartDate: '2026-03-04T00:00:00',
    EndDate: '2026-03-04T23:59:59',
  });
  const times = ownShifts.map(
    ({ StartDateTime, EndDateTime }) => `${timeOfDay(StartDateTime)}–${timeOfDay(EndDateTime)}`,
  );
  expect(times).toEqual(['09:00–17:30', '18:00–21:00']);

  await add('Alvarez', '2026-03-04T18:00:00', '2026-03-04T21:00:00');
  const [firstShift] = await shiftsOn('2026-03-04', 'Alvarez');
  await move(firstShift!.ScheduleID, 'Alvarez', '2026-03-04T06:00:00', '2026-03-04T14:30:00');
  const alvarez = book.person('Alvarez');
  const statusAt = (time: string) => {
    world.setClock(`2026-03-04T${time}:00-05:00`);
    return book.punchStatusOf(alvarez).status;
  };
  const { OUT, ABSENT } = statusTypes;
  expect(statusAt('04:30')).toBe(OUT);
  expect(statusAt('06:30')).toBe(ABSENT);
  expect(statusAt('15:00')).toBe(OUT);
  expect(statusAt('18:30')).toBe(ABSENT);
  // She worked longer in the first shift. This must not count as clocking in for the second one.
  const workDetails = {
    LaborLevelDetailID: 0,
    JobCostingDetailID: 0,
    LaborDistributionDetailID: 0,
  };
  world.setClock('2026-03-04T14:20:00-05:00');
  book.punch(alvarez, { ...workDetails, type: punchTypes.CLOCK_IN, source: 2 });
  world.setClock('2026-03-04T16:30:00-05:00');
  book.punch(alvarez, { ...workDetails, type: punchTypes.CLOCK_OUT, source: 2 });
  expect(statusAt('18:30')).toBe(ABSENT);
});

test('An employee with two overlapping shifts is paid for the time only once', async () => {
  const { world, book, add } = open();
  await add('Dubois', '2026-03-04T04:00:00', '2026-03-04T12:30:00');
  world.setClock('2026-03-05T12:00:00-05:00');
  const paidSeconds = book.paidSecondsBetween(book.person('Dubois'), '2026-03-04', '2026-03-04');
  expect(paidSeconds / hour).toBeCloseTo(8, 0);
});

test('Deleting past shifts from the schedule doesn’t change the hours worked', async () => {
  const { account, book, shiftsBetween, idOf } = open('admin', '2026-03-06T12:00:00-05:00');
  const userId = idOf('Dubois');
  const paidSeconds = () =>
    book.paidSecondsBetween(book.person('Dubois'), '2026-03-03', '2026-03-05');
  const secondsBefore = paidSeconds();
  expect(secondsBefore).toBeGreaterThan(0);
  for (const shift of await shiftsBetween('2026-03-03', '2026-03-05', userId))
    await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT', {
      userId,
      scheduleId: shift.ScheduleID,
      startDateTime: shift.StartDateTime!,
      endDateTime: shift.EndDateTime!,
    });
  expect(await shiftsBetween('2026-03-03', '2026-03-05', userId)).toEqual([]);
  expect(paidSeconds()).toEqual(secondsBefore);
});

test('Only employees whose shifts have changed are notified, including those who lost a shift', async () => {
  const { world, shiftsOn, notify, viewSchedule, add, move } = open(
    'admin',
    '2026-03-04T12:00:00-05:00',
  );
  const names = ['Alvarez', 'Dubois', 'Khalil'];
  const hasPendingNotifications = async () => {
    const schedule = await viewSchedule('2026-03-08', '2026-03-14', ...names);
    return schedule.HasPendingNotifications;
  };
  expect(await hasPendingNotifications()).toBe(false);
  const [shift] = await shiftsOn('2026-03-11', 'Alvarez');
  await move(shift!.ScheduleID, 'Dubois', '2026-03-11T13:00:00', '2026-03-11T21:30:00');
  // Khalil need not be notified, as this shift is in the past.
  await add('Khalil', '2026-02-24T14:00:00', '2026-02-24T16:00:00');
  expect(await hasPendingNotifications()).toBe(true);
  const shiftsOfDubois = await shiftsOn('2026-03-11', 'Dubois');
  expect(shiftsOfDubois.map((one) => one.UserHasBeenNotified)).toEqual([true, false]);

  await notify('2026-02-22', '2026-03-14', ...names);
  await notify('2026-02-22', '2026-03-14', ...names);
  expect(world.outbox.map(({ to }) => to)).toEqual([
    'marisol.alvarez@example.com',
    'mathieu.dubois@example.com',
  ]);
  expect(await hasPendingNotifications()).toBe(false);
});

test('An employee whose shift moves to the next week is also told that the former day is free', async () => {
  const { world, shiftsOn, notify, viewSchedule, move } = open(
    'admin',
    '2026-03-04T12:00:00-05:00',
  );
  const [saturdayShift] = await shiftsOn('2026-03-14', 'Haas');
  await move(saturdayShift!.ScheduleID, 'Haas', '2026-03-15T07:00:00', '2026-03-15T15:30:00');
  await notify('2026-03-15', '2026-03-21', 'Haas');
  expect(world.outbox.map(({ text }) => text)).toEqual([
    'Sunday, March 15, 7:00 AM – 3:30 PM\nNot anymore: Saturday, March 14, 7:00 AM – 3:30 PM',
  ]);
  const formerWeek = await viewSchedule('2026-03-08', '2026-03-14', 'Haas');
  expect(formerWeek.HasPendingNotifications).toBe(false);
});

test('A shift conflicts with an overlapping shift, a day off or a meal outside its hours', async () => {
  const { viewSchedule, shiftsOn, add, move, book } = open('admin', '2026-03-04T12:00:00-05:00');
  const conflictsOn = async (day: string, name: string) => {
    const { ShiftConflictList } = await viewSchedule(day, day, name);
    return ShiftConflictList!;
  };
  // This shift ends on the next morning at five, but her next one begins at four.
  await add('Alvarez', '2026-03-11T20:00:00', '2026-03-12T05:00:00');
  const shiftsOfAlvarez = await shiftsOn('2026-03-12', 'Alvarez');
  const conflictsOfAlvarez = await conflictsOn('2026-03-12', 'Alvarez');
  expect(conflictsOfAlvarez.map((one) => one.ScheduleID)).toEqual([
    shiftsOfAlvarez.at(-1)!.ScheduleID,
  ]);

  const [shift] = await shiftsOn('2026-03-11', 'Dubois');
  await move(shift!.ScheduleID, 'Dubois', '2026-03-11T04:00:00', '2026-03-11T08:15:00');
  const conflictsOfDubois = await conflictsOn('2026-03-11', 'Dubois');
  expect(conflictsOfDubois).toHaveLength(1);
  expect(conflictsOfDubois[0]!.ConflictingMealDetails).toHaveLength(1);
  await move(shift!.ScheduleID, 'Dubois', '2026-03-11T04:00:00', '2026-03-11T10:00:00');
  expect(await conflictsOn('2026-03-11', 'Dubois')).toEqual([]);

  const dayOff = book.timeOff
    .daysOffBetween(book.person('Nwosu'), '2026-01-01', '2026-12-31')
    .find(({ status }) => status === 'approved')!;
  await add('Nwosu', dayOff.start, dayOff.end);
  const [conflict] = await conflictsOn(dayIn(dayOff.start), 'Nwosu');
  expect(conflict!.ConflictingTimeOffRequests).toEqual([{ PayTypeName: dayOff.name.en }]);
});

test('Copying a shift fails for all dates if its department closes before one of them', async () => {
  const { account, shiftsOn, add, idOf } = open('admin', '2026-03-04T12:00:00-05:00');
  await add('Quispe', '2026-03-22T08:00:00', '2026-03-22T12:00:00', {
    SelectedLLDetailID: ovenOfOtherShop,
  });
  const [shift] = await shiftsOn('2026-03-22', 'Quispe');
  const copyToIshii = (...DestinationDates: string[]) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT', {
      ScheduleId: shift!.ScheduleID,
      DestinationUserIDs: [idOf('Ishii')],
      DestinationDates,
    });
  await expect(copyToIshii('2026-03-23', '2026-03-30')).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_ORG_LEVELS_SELECTED,
    answer: { LaborLevelEndDate: '2026-03-25T23:59:59' },
  });
  expect(await shiftsOn('2026-03-23', 'Ishii')).toEqual([]);
  await copyToIshii('2026-03-23');
  const copies = await shiftsOn('2026-03-23', 'Ishii');
  expect(copies.map((one) => one.LLDetailID)).toEqual([ovenOfOtherShop]);
});

test('A supervisor can schedule only her own employees, and employees see only their own schedule', async () => {
  const { account, shiftsOn, move, add, idOf, book } = open('supervisor');
  const [shift] = await shiftsOn('2026-03-11', 'Dubois');
  await move(shift!.ScheduleID, 'Dubois', '2026-03-11T05:00:00', '2026-03-11T13:30:00');
  const remove = (name: string, scheduleId: number) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT', {
      userId: idOf(name),
      scheduleId,
      startDateTime: '',
      endDateTime: '',
    });
  await remove('Dubois', shift!.ScheduleID);
  expect(await shiftsOn('2026-03-11', 'Dubois')).toEqual([]);

  const notFound = { statusCode: serviceStatusCodes.USER_NOT_FOUND };
  await expect(add('Haas', '2026-03-11T05:00:00', '2026-03-11T13:30:00')).rejects.toMatchObject(
    notFound,
  );
  const [shiftOfHaas] = book.roster.shiftsOn(book.person('Haas'), '2026-03-11');
  await expect(remove('Haas', shiftOfHaas!.id)).rejects.toMatchObject(notFound);

  const employee = open('employee');
  await expect(employee.shiftsOn('2026-03-11', 'Dubois')).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
});
