import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { rowsWithTimes } from '../../src/records/records';
import type { CapacityShift } from '../../src/schedule/advanced';
import type { ScheduleShift } from '../../src/schedule/schedule';
import { rangeParamsOf } from '../../src/schedule/schedule-client';
import { lastSecondWallClock, midnightWallClock } from '../wall-clock';

const mainBakery = 111;
const mainShop = 113;
const departments = 3;
const home = { SelectedLLDetailID: 0, SelectedJCDetailID: 0, SelectedLDDetailID: 0 };
const denied = { statusCode: serviceStatusCodes.ACCESS_DENIED };
const timesOf = (shifts: readonly ScheduleShift[]) =>
  shifts.map(
    ({ StartDateTime, EndDateTime }) => `${StartDateTime.slice(5, 16)} ${EndDateTime.slice(5, 16)}`,
  );

/**
 * Opens the bakery on a Wednesday in March. On Sunday, the clocks change. Everybody bakes from 4:00
 * to 12:30, from Tuesday to Saturday.
 */
function open(username = 'admin') {
  const { world, company } = signIn(username);
  world.setClock('2026-03-04T12:00:00-05:00');
  const account = timeAccount(company);
  const book = world.book('time', 'A10071');
  const idOf = (name: string) => book.nameOf(book.person(name)).UserID;
  const employeesAndRange = (from: string, to: string, ...names: string[]) => ({
    ...rangeParamsOf({ from, to }),
    EmployeeUserIDList: names.map(idOf),
  });
  const publishedShifts = async (name: string, from: string, to = from) => {
    const { WorkerScheduleList } = await account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
      employeesAndRange(from, to, name),
    );
    return rowsWithTimes(WorkerScheduleList);
  };
  const shiftsWithDrafts = async (name: string, from: string, to = from) => {
    const { WorkerScheduleList } = await account.call(
      'GET_WORKER_SCHEDULE_WITH_DRAFTS',
      employeesAndRange(from, to, name),
    );
    return rowsWithTimes(WorkerScheduleList);
  };
  const change = (
    shift: ScheduleShift,
    name: string,
    NewShiftStart: string,
    NewShiftEnd: string,
  ) => {
    const { ScheduleID, ScheduleDraftID, Note = '' } = shift;
    return account.call('ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT', {
      ...home,
      EmployeeUserId: idOf(name),
      MealsOrBreaks: [],
      Transfers: [],
      Note,
      OrgIsModified: false,
      ScheduleID,
      ScheduleDraftID,
      NewShiftStart,
      NewShiftEnd,
    });
  };
  const publish = (from: string, to: string, ...names: string[]) =>
    account.call(
      'ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES',
      employeesAndRange(from, to, ...names),
    );

  const departmentOn = (day: string, department: number) => ({
    StartDate: midnightWallClock(day),
    EndDate: lastSecondWallClock(day),
    ScheduleByType: departments,
    ScheduleByDetailFilterIDs: [department],
  });
  const staffingNeeds = async (day: string, department: number, start: string) => {
    const { CapacityRows } = await account.call(
      'GET_CAPACITY_SCHEDULE',
      departmentOn(day, department),
    );
    const needs = rowsWithTimes(CapacityRows![0]!.CapacityShifts);
    return needs.filter(({ StartDateTime }) => StartDateTime === `${day}T${start}:00`);
  };
  const saveNeed = (CapacityShift: CapacityShift) =>
    account.call('UPSERT_CAPACITY_SHIFT', {
      IsScheduleByLL: true,
      ScheduleByType: departments,
      ScheduleByName: '',
      CapacityShift,
    });
  return {
    account,
    idOf,
    employeesAndRange,
    publishedShifts,
    shiftsWithDrafts,
    change,
    publish,
    departmentOn,
    staffingNeeds,
    saveNeed,
  };
}

test('A changed shift stays a draft until it is published, and then goes to its new employee', async () => {
  const { account, publishedShifts, shiftsWithDrafts, change, publish } = open();
  const [shift] = await shiftsWithDrafts('Dubois', '2026-03-12');
  const { ScheduleID, ScheduleDraftID = 0 } = await change(
    shift!,
    'Dubois',
    '2026-03-12T06:00:00',
    '2026-03-12T14:30:00',
  );
  expect(ScheduleID).toEqual(shift!.ScheduleID);
  expect(ScheduleDraftID).toBeGreaterThan(0);
  const stillPublished = await publishedShifts('Dubois', '2026-03-12');
  expect(timesOf(stillPublished)).toEqual(['03-12T04:00 03-12T12:30']);
  await expect(
    change(shift!, 'Dubois', '2026-03-12T07:00:00', '2026-03-12T15:30:00'),
  ).rejects.toThrow();

  const [draft] = await shiftsWithDrafts('Dubois', '2026-03-12');
  await change(draft!, 'Khalil', '2026-03-15T06:00:00', '2026-03-15T14:30:00');
  expect(await shiftsWithDrafts('Dubois', '2026-03-12')).toEqual([]);
  // The shift has moved out of this range. It must still be published, as it changes a day in the
  // range.
  await publish('2026-03-08', '2026-03-14', 'Dubois');
  expect(await publishedShifts('Dubois', '2026-03-12')).toEqual([]);
  const shiftsOfKhalil = await publishedShifts('Khalil', '2026-03-15');
  expect(timesOf(shiftsOfKhalil)).toEqual(['03-15T06:00 03-15T14:30']);
  expect(await shiftsWithDrafts('Khalil', '2026-03-15')).toEqual(shiftsOfKhalil);

  // If the published shift is changed directly, its draft is deleted.
  const [friday] = await publishedShifts('Dubois', '2026-03-13');
  await change(friday!, 'Dubois', '2026-03-13T08:00:00', '2026-03-13T16:30:00');
  await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT', {
    ScheduleId: friday!.ScheduleID,
    UserId: friday!.UserID,
    NewShiftStart: '2026-03-13T05:00:00',
    NewShiftEnd: '2026-03-13T13:30:00',
  });
  await publish('2026-03-13', '2026-03-13', 'Dubois');
  const shiftsAfter = await shiftsWithDrafts('Dubois', '2026-03-13');
  expect(timesOf(shiftsAfter)).toEqual(['03-13T05:00 03-13T13:30']);
});

test('A week can be copied to an unplanned week only once, and keeps its times of day', async () => {
  const { account, idOf, publishedShifts, shiftsWithDrafts, publish } = open();
  const copyWeekToMay = () =>
    account.call('ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES', {
      existingScheduleStartDate: '2026-03-02T00:00:00',
      numberOfDays: 7,
      newCopyStartDate: '2026-05-04',
      filteredEmployees: ['Tetteh', 'Dubois'].map(idOf),
    });
  expect(await shiftsWithDrafts('Tetteh', '2026-05-04', '2026-05-10')).toEqual([]);
  await copyWeekToMay();
  await expect(copyWeekToMay()).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: 'Everyone is already working or off then.' }] },
  });
  expect(await publishedShifts('Tetteh', '2026-05-04', '2026-05-10')).toEqual([]);
  await publish('2026-05-04', '2026-05-10', 'Tetteh');
  const copies = await publishedShifts('Tetteh', '2026-05-04', '2026-05-10');
  // The clocks went forward in the night that was copied. The copies must have their full length.
  expect(timesOf(copies)).toEqual([
    '05-05T22:00 05-06T06:30',
    '05-06T22:00 05-07T06:30',
    '05-07T22:00 05-08T06:30',
    '05-08T22:00 05-09T06:30',
    '05-09T22:00 05-10T06:30',
  ]);
  expect(copies.at(-1)!.ShiftSeconds).toBe(8.5 * 3600);
});

test('Assigning an employee to a staffing need creates a draft shift that is published with it', async () => {
  const {
    account,
    idOf,
    publishedShifts,
    shiftsWithDrafts,
    departmentOn,
    staffingNeeds,
    saveNeed,
  } = open();
  const sunday = '2026-03-15';
  const need = {
    CapacityDetailID: 0,
    IsDraft: true,
    StartDateTime: `${sunday}T08:00:00`,
    EndDateTime: `${sunday}T12:00:00`,
    TotalCapacity: 3,
    AssignedUserIDs: ['Dubois', 'Ishii'].map(idOf),
    Note: '',
    ScheduleByItem: mainShop,
  };
  await saveNeed(need);
  const [savedNeed] = await staffingNeeds(sunday, mainShop, '08:00');
  expect({ Note: '', ...savedNeed }).toEqual({
    ...need,
    CapacityDetailID: savedNeed!.CapacityDetailID,
  });
  // Dubois works at the bakery, so her shift is booked on the shop. Ishii belongs to the shop, so
  // his has no special unit.
  const [draftOfDubois] = await shiftsWithDrafts('Dubois', sunday);
  expect(draftOfDubois!.LLDetailID).toBe(mainShop);
  const [draftOfIshii] = await shiftsWithDrafts('Ishii', sunday);
  expect(draftOfIshii!.LLDetailID).toBe(0);

  await saveNeed({
    ...savedNeed!,
    EndDateTime: `${sunday}T13:00:00`,
    AssignedUserIDs: [idOf('Ishii')],
  });
  expect(await shiftsWithDrafts('Dubois', sunday)).toEqual([]);
  expect(await publishedShifts('Ishii', sunday)).toEqual([]);
  const shopOnSunday = departmentOn(sunday, mainShop);
  await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES', shopOnSunday);
  const shiftsOfIshii = await publishedShifts('Ishii', sunday);
  expect(timesOf(shiftsOfIshii)).toEqual(['03-15T08:00 03-15T13:00']);
  const { HasDrafts } = await account.call(
    'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES',
    shopOnSunday,
  );
  expect(HasDrafts).toBe(false);

  await account.call('COPY_CAPACITY_SCHEDULES', {
    ScheduleByType: departments,
    ScheduleByDetailFilterIDs: [mainShop],
    ExistingScheduleStartDate: sunday,
    NumberOfDays: 1,
    NewCopyStartDate: '2026-05-10',
    CopyEmployeeAssignments: true,
  });
  const copies = await staffingNeeds('2026-05-10', mainShop, '08:00');
  expect(copies).toHaveLength(1);
  expect(copies[0]!.IsDraft).toBe(true);
  expect(copies[0]!.AssignedUserIDs).toEqual([idOf('Ishii')]);
});

test('A supervisor can change a staffing need, but can’t delete it or see wage estimates', async () => {
  const { account, idOf, employeesAndRange, staffingNeeds, saveNeed } = open('supervisor');
  const [bakers] = await staffingNeeds('2026-03-13', mainBakery, '04:00');
  expect(bakers!.AssignedUserIDs).toHaveLength(6);
  // Eriksen isn't one of her employees, and must stay assigned.
  const ownEmployees = bakers!.AssignedUserIDs.filter((id) => id !== idOf('Eriksen'));
  expect(ownEmployees).toHaveLength(5);
  await saveNeed({ ...bakers!, TotalCapacity: 8, AssignedUserIDs: ownEmployees });
  const [changedNeed] = await staffingNeeds('2026-03-13', mainBakery, '04:00');
  expect(changedNeed).toEqual({ ...bakers, TotalCapacity: 8, IsDraft: true });
  await expect(
    account.call('ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT', {
      CapacityDetailID: changedNeed!.CapacityDetailID,
      IsDraft: true,
    }),
  ).rejects.toMatchObject(denied);
  const dubois = employeesAndRange('2026-03-13', '2026-03-13', 'Dubois');
  await expect(account.call('ADMIN.SCHEDULE.GET_WAGE_ESTIMATES', dubois)).rejects.toMatchObject(
    denied,
  );
});

test('Scheduled hours, wage estimates and conflicts include draft shifts', async () => {
  const { account, idOf, employeesAndRange, shiftsWithDrafts, change } = open();
  const week = employeesAndRange('2026-03-09', '2026-03-15', 'Dubois', 'Nwosu');
  const hoursAndWages = async () => {
    const { ScheduledTimeList } = await account.call(
      'ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS',
      week,
    );
    const { WageEstimates } = await account.call('ADMIN.SCHEDULE.GET_WAGE_ESTIMATES', week);
    return {
      hours: ScheduledTimeList!.map(({ Seconds }) => Seconds! / 3600),
      wages: WageEstimates!.map(({ Amount }) => Amount),
    };
  };
  const rate = 22.75;
  expect(await hoursAndWages()).toEqual({
    hours: [40, 40],
    wages: [8, 8, 8, 8, 8].map((hours) => hours * rate),
  });
  const [shift] = await shiftsWithDrafts('Dubois', '2026-03-10');
  await change(shift!, 'Dubois', '2026-03-10T16:00:00', '2026-03-11T02:30:00');
  expect(await hoursAndWages()).toEqual({
    hours: [42, 40],
    wages: [10, 8, 8, 8, 8].map((hours) => hours * rate),
  });
  const { ShiftConflictList } = await account.call('ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS', {
    DateRangeStart: week.RangeStartDate,
    DateRangeEnd: week.RangeEndDate,
    SelectedUserIDs: [idOf('Dubois')],
  });
  expect(ShiftConflictList).toMatchObject([
    {
      ScheduleStartDateTime: '2026-03-10T16:00:00',
      ExceedsMaxSchMinsInDay: true,
      IsWithinSchMins: true,
    },
    {
      ScheduleStartDateTime: '2026-03-11T04:00:00',
      ExceedsMaxSchMinsInDay: false,
      IsWithinSchMins: true,
    },
  ]);
});
