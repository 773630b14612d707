import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import {
  employmentStatuses,
  payTypes,
  punchTypes,
  statusCodes,
  statusTypes,
} from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { MealOrBreakChange, TransferChange } from '../../src/schedule/schedule';
import { rangeParamsOf } from '../../src/schedule/schedule-client';
import { dayIn, lastSecond, midnight, timeOfDay } from '../wall-clock';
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
  const named = (name: string) => book.person(name);
  const idOf = (name: string) => book.nameOf(named(name)).UserID;
  const between = (from: string, to: string, ...names: string[]) => ({
    ...rangeParamsOf({ from, to }),
    EmployeeUserIDList: names.map(idOf),
  });
  const shifts = async (name: string, from: string, to = from) =>
    (await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE', between(from, to, name)))
      .WorkerScheduleList;
  const view = (from: string, to: string, ...names: string[]) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO', {
      DateRangeStart: midnight(from),
      DateRangeEnd: lastSecond(to),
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
  return { world, account, book, named, idOf, between, shifts, view, add, move };
}

test('An employee who starts next week can be scheduled now, from their first day on', async () => {
  const { world, account, book, named, shifts } = open();
  const { unit, pay, job } = named('Dubois');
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
  const filter = {
    SelectedTemplateIDs: [],
    SelectedEmploymentStatuses: [employmentStatuses.ACTIVE],
    SelectedOrganizationIDs: [],
  };
  const { EmployeeList } = await account.call(
    'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST',
    filter as never,
  );
  expect(EmployeeList!.map((one) => one.UserID)).toContain(UserID);

  const week = {
    RangeStartDate: '2026-03-09T00:00:00',
    RangeEndDate: '2026-03-15T23:59:59',
    EmployeeUserIDList: [UserID],
  };
  const days = async () => {
    const { WorkerScheduleList } = await account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
      week,
    );
    return WorkerScheduleList!.map(({ StartDateTime }) => StartDateTime!.slice(8, 10));
  };
  expect(await days()).toEqual(['11', '12', '13', '14']);
  const shiftStart = '2026-03-15T08:00:00';
  const shiftEnd = '2026-03-15T12:00:00';
  const shift = {
    ...home,
    MealsOrBreaks: [],
    Transfers: [],
    Note: '',
    IsPublished: true,
    EmployeeUserId: UserID,
  };
  await account.call('ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT', {
    ...shift,
    ShiftStartDateTime: shiftStart,
    ShiftEndDateTime: shiftEnd,
  });
  const early = {
    ...shift,
    ShiftStartDateTime: '2026-03-10T08:00:00',
    ShiftEndDateTime: '2026-03-10T12:00:00',
  };
  await expect(account.call('ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT', early)).rejects.toThrow();
  const [another] = (await shifts('Dubois', '2026-03-11'))!;
  const copy = {
    ScheduleId: another!.ScheduleID,
    DestinationUserIDs: [UserID],
    DestinationDates: ['2026-03-10T00:00:00'],
  };
  await expect(account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT', copy)).rejects.toThrow();
  expect(await days()).toEqual(['11', '12', '13', '14', '15']);
  // Her schedule stays the same after her first day.
  world.setClock('2026-03-11T12:00:00-04:00');
  expect(await days()).toEqual(['11', '12', '13', '14', '15']);
  expect(book.people).toContain(rosa);
});

test('The meal of a night shift moves with the whole shift, but not when only its end changes', async () => {
  const { shifts, add, move } = open();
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
  const saved = async (day: string) =>
    (await shifts('Whitlock', day))!.find(
      ({ StartDateTime }) => StartDateTime === `${day}T22:00:00`,
    )!;
  const night = await saved('2026-03-07');
  expect(night.ShiftSeconds).toEqual(7 * hour);
  expect(night.UnpaidSeconds).toEqual(hour / 2);
  expect(
    night.WorkerScheduleDetailList!.map((one) => [one.PayTypeID, one.EndDateTime, one.LLDetailID]),
  ).toEqual([
    [payTypes.MEAL, '2026-03-08T01:30:00', 0],
    [payTypes.TRANSFER, '2026-03-08T04:00:00', deliveries],
  ]);

  await move(night.ScheduleID, 'Whitlock', '2026-03-08T22:00:00', '2026-03-09T06:00:00');
  await move(night.ScheduleID, 'Whitlock', '2026-03-08T22:00:00', '2026-03-09T07:00:00');
  const later = await saved('2026-03-08');
  expect(later.ShiftSeconds).toEqual(9 * hour);
  expect(later.WorkerScheduleDetailList![0]!.StartDateTime).toBe('2026-03-09T01:00:00');
  expect(await saved('2026-03-07')).toBeUndefined();
});

test('Two shifts on the same day count separately in the calendar and on the status board', async () => {
  const { world, account, book, named, shifts, add, move } = open('cbennett');
  await add('Bennett', '2026-03-04T18:00:00', '2026-03-04T21:00:00');
  const day = { StartDate: '2026-03-04T00:00:00', EndDate: '2026-03-04T23:59:59' };
  const value = await account.rows('EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE', day);
  expect(
    value.map(({ StartDateTime, EndDateTime }) => [
      timeOfDay(StartDateTime),
      timeOfDay(EndDateTime),
    ]),
  ).toEqual([
    ['09:00', '17:30'],
    ['18:00', '21:00'],
  ]);

  await add('Alvarez', '2026-03-04T18:00:00', '2026-03-04T21:00:00');
  const [early] = (await shifts('Alvarez', '2026-03-04'))!;
  await move(early!.ScheduleID, 'Alvarez', '2026-03-04T06:00:00', '2026-03-04T14:30:00');
  const { OUT, ABSENT } = statusTypes;
  for (const [time, status] of Object.entries({
    '04:30': OUT,
    '06:30': ABSENT,
    '15:00': OUT,
    '18:30': ABSENT,
  })) {
    world.setClock(`2026-03-04T${time}:00-05:00`);
    expect(time).toEqual(time);
    expect(book.punchStatusOf(named('Alvarez')).status).toEqual(status);
  }
  // She worked longer in the first shift. This must not count as clocking in for the second one.
  const where = { LaborLevelDetailID: 0, JobCostingDetailID: 0, LaborDistributionDetailID: 0 };
  for (const [time, type] of [
    ['14:20', punchTypes.CLOCK_IN],
    ['16:30', punchTypes.CLOCK_OUT],
  ] as const) {
    world.setClock(`2026-03-04T${time}:00-05:00`);
    book.punch(named('Alvarez'), { ...where, type, source: 2 });
  }
  world.setClock('2026-03-04T18:30:00-05:00');
  expect(book.punchStatusOf(named('Alvarez')).status).toBe(ABSENT);
});

test('An employee with two overlapping shifts is paid for the time only once', async () => {
  const { world, book, named, add } = open();
  await add('Dubois', '2026-03-04T04:00:00', '2026-03-04T12:30:00');
  world.setClock('2026-03-05T12:00:00-05:00');
  expect(book.paidOn(named('Dubois'), '2026-03-04', '2026-03-04') / hour).toBeCloseTo(8, 0);
});

test('Deleting past shifts from the schedule doesn’t change the hours worked', async () => {
  const { account, book, named, shifts, idOf } = open('admin', '2026-03-06T12:00:00-05:00');
  const worked = () => book.paidOn(named('Dubois'), '2026-03-03', '2026-03-05');
  const before = worked();
  for (const { ScheduleID, StartDateTime, EndDateTime } of (await shifts(
    'Dubois',
    '2026-03-03',
    '2026-03-05',
  ))!) {
    const shift = {
      userId: idOf('Dubois'),
      scheduleId: ScheduleID,
      startDateTime: StartDateTime!,
      endDateTime: EndDateTime!,
    };
    await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT', shift);
  }
  expect(await shifts('Dubois', '2026-03-03', '2026-03-05')).toEqual([]);
  expect(before).toBeGreaterThan(0);
  expect(worked()).toEqual(before);
});

test('Only employees whose shifts have changed are notified, including those who lost a shift', async () => {
  const { world, account, between, shifts, view, add, move } = open(
    'admin',
    '2026-03-04T12:00:00-05:00',
  );
  const week = ['2026-03-08', '2026-03-14'] as const;
  const names = ['Alvarez', 'Dubois', 'Khalil'];
  const isPending = async () => (await view(...week, ...names)).HasPendingNotifications;
  expect(await isPending()).toBe(false);
  const [given] = (await shifts('Alvarez', '2026-03-11'))!;
  await move(given!.ScheduleID, 'Dubois', '2026-03-11T13:00:00', '2026-03-11T21:30:00');
  await add('Khalil', '2026-02-24T14:00:00', '2026-02-24T16:00:00');
  expect(await isPending()).toBe(true);
  expect((await shifts('Dubois', '2026-03-11'))!.map((one) => one.UserHasBeenNotified)).toEqual([
    true,
    false,
  ]);

  const notify = () =>
    account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS',
      between('2026-02-22', week[1], ...names),
    );
  await notify();
  await notify();
  expect(world.outbox.map(({ to }) => to)).toEqual([
    'marisol.alvarez@example.com',
    'mathieu.dubois@example.com',
  ]);
  expect(await isPending()).toBe(false);
});

test('An employee whose shift moves to the next week is also told that the former day is free', async () => {
  const { world, account, between, shifts, view, move } = open(
    'admin',
    '2026-03-04T12:00:00-05:00',
  );
  const [saturday] = (await shifts('Haas', '2026-03-14'))!;
  await move(saturday!.ScheduleID, 'Haas', '2026-03-15T07:00:00', '2026-03-15T15:30:00');
  await account.call(
    'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS',
    between('2026-03-15', '2026-03-21', 'Haas'),
  );
  expect(world.outbox.map(({ text }) => text)).toEqual([
    'Sunday, March 15, 7:00 AM – 3:30 PM\nNot anymore: Saturday, March 14, 7:00 AM – 3:30 PM',
  ]);
  expect((await view('2026-03-08', '2026-03-14', 'Haas')).HasPendingNotifications).toBe(false);
});

test('A shift conflicts with an overlapping shift, a day off or a meal outside its hours', async () => {
  const { view, shifts, add, move, book, named } = open('admin', '2026-03-04T12:00:00-05:00');
  const conflictsOn = async (day: string, name: string) =>
    (await view(day, day, name)).ShiftConflictList;
  // This shift ends on the next morning at five, but her next one begins at four.
  await add('Alvarez', '2026-03-11T20:00:00', '2026-03-12T05:00:00');
  const usual = (await shifts('Alvarez', '2026-03-12'))!.at(-1);
  expect((await conflictsOn('2026-03-12', 'Alvarez'))!.map((one) => one.ScheduleID)).toEqual([
    usual!.ScheduleID,
  ]);

  const [short] = (await shifts('Dubois', '2026-03-11'))!;
  await move(short!.ScheduleID, 'Dubois', '2026-03-11T04:00:00', '2026-03-11T08:15:00');
  expect(
    (await conflictsOn('2026-03-11', 'Dubois'))!.map((one) => one.ConflictingMealDetails!.length),
  ).toEqual([1]);
  await move(short!.ScheduleID, 'Dubois', '2026-03-11T04:00:00', '2026-03-11T10:00:00');
  expect(await conflictsOn('2026-03-11', 'Dubois')).toEqual([]);

  const off = book.timeOff
    .daysOffBetween(named('Nwosu'), '2026-01-01', '2026-12-31')
    .find(({ status }) => status === 'approved')!;
  await add('Nwosu', off.start, off.end);
  const [conflict] = (await conflictsOn(dayIn(off.start), 'Nwosu'))!;
  expect(conflict!.ConflictingTimeOffRequests).toEqual([{ PayTypeName: off.name.en }]);
});

test('Copying a shift fails for all dates if its department closes before one of them', async () => {
  const { account, shifts, add, idOf } = open('admin', '2026-03-04T12:00:00-05:00');
  await add('Quispe', '2026-03-22T08:00:00', '2026-03-22T12:00:00', {
    SelectedLLDetailID: ovenOfOtherShop,
  });
  const [shift] = (await shifts('Quispe', '2026-03-22'))!;
  const copy = (...DestinationDates: string[]) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT', {
      ScheduleId: shift!.ScheduleID,
      DestinationUserIDs: [idOf('Ishii')],
      DestinationDates,
    });
  await expect(copy('2026-03-23', '2026-03-30')).rejects.toMatchObject({
    statusCode: statusCodes.INVALID_ORG_LEVELS_SELECTED,
    answer: { LaborLevelEndDate: '2026-03-25T23:59:59' },
  });
  expect(await shifts('Ishii', '2026-03-23')).toEqual([]);
  await copy('2026-03-23');
  expect((await shifts('Ishii', '2026-03-23'))!.map((one) => one.LLDetailID)).toEqual([
    ovenOfOtherShop,
  ]);
});

test('A supervisor can schedule only her own employees, and employees see only their own schedule', async () => {
  const { account, shifts, move, add, idOf, book, named } = open('supervisor');
  const denied = { statusCode: statusCodes.ACCESS_DENIED };
  const [shift] = (await shifts('Dubois', '2026-03-11'))!;
  await move(shift!.ScheduleID, 'Dubois', '2026-03-11T05:00:00', '2026-03-11T13:30:00');
  const remove = (name: string, scheduleId: number) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT', {
      userId: idOf(name),
      scheduleId,
      startDateTime: '',
      endDateTime: '',
    });
  await remove('Dubois', shift!.ScheduleID);
  expect(await shifts('Dubois', '2026-03-11')).toEqual([]);
  const strange = { statusCode: statusCodes.USER_NOT_FOUND };
  await expect(add('Haas', '2026-03-11T05:00:00', '2026-03-11T13:30:00')).rejects.toMatchObject(
    strange,
  );
  const [other] = book.roster.between(named('Haas'), '2026-03-11', '2026-03-11');
  await expect(remove('Haas', other!.id)).rejects.toMatchObject(strange);
  await expect(open('employee').shifts('Dubois', '2026-03-11')).rejects.toMatchObject(denied);
});
