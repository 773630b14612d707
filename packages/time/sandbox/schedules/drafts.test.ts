import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { rowsWithTimes } from '../../src/records/records';
import type { CapacityShift } from '../../src/schedule/advanced';
import type { ScheduleShift } from '../../src/schedule/schedule';
import { rangeParamsOf } from '../../src/schedule/schedule-client';
import { lastSecond, midnight } from '../wall-clock';

const mainBakery = 111;
const mainShop = 113;
const departments = 3;
const home = { SelectedLLDetailID: 0, SelectedJCDetailID: 0, SelectedLDDetailID: 0 };
const denied = { statusCode: statusCodes.ACCESS_DENIED };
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
  const people = (from: string, to: string, ...names: string[]) => ({
    ...rangeParamsOf({ from, to }),
    EmployeeUserIDList: names.map(idOf),
  });
  const published = async (name: string, from: string, to = from) =>
    rowsWithTimes(
      (
        await account.call(
          'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
          people(from, to, name),
        )
      ).WorkerScheduleList,
    );
  const drafted = async (name: string, from: string, to = from) =>
    rowsWithTimes(
      (await account.call('GET_WORKER_SCHEDULE_WITH_DRAFTS', people(from, to, name)))
        .WorkerScheduleList,
    );
  const change = (
    shift: ScheduleShift,
    name: string,
    NewShiftStart: string,
    NewShiftEnd: string,
  ) => {
    const { ScheduleID, ScheduleDraftID, Note = '' } = shift;
    const fields = {
      ...home,
      EmployeeUserId: idOf(name),
      MealsOrBreaks: [],
      Transfers: [],
      Note,
      OrgIsModified: false,
    };
    return account.call('ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT', {
      ...fields,
      ScheduleID,
      ScheduleDraftID,
      NewShiftStart,
      NewShiftEnd,
    });
  };
  const publish = (from: string, to: string, ...names: string[]) =>
    account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES', people(from, to, ...names));

  const groups = (from: string, to: string, ...ScheduleByDetailFilterIDs: number[]) => ({
    StartDate: midnight(from),
    EndDate: lastSecond(to),
    ScheduleByType: departments,
    ScheduleByDetailFilterIDs,
  });
  const needs = async (day: string, group: number, start: string) =>
    rowsWithTimes(
      (await account.call('GET_CAPACITY_SCHEDULE', groups(day, day, group))).CapacityRows![0]!
        .CapacityShifts,
    ).filter(({ StartDateTime }) => StartDateTime === `${day}T${start}:00`);
  const save = (CapacityShift: CapacityShift) =>
    account.call('UPSERT_CAPACITY_SHIFT', {
      IsScheduleByLL: true,
      ScheduleByType: departments,
      ScheduleByName: '',
      CapacityShift,
    });
  return { world, account, idOf, people, published, drafted, change, publish, groups, needs, save };
}

test('A changed shift stays a draft until it is published, and then goes to its new employee', async () => {
  const { account, published, drafted, change, publish } = open();
  const [shift] = await drafted('Dubois', '2026-03-12');
  const { ScheduleID, ScheduleDraftID = 0 } = await change(
    shift!,
    'Dubois',
    '2026-03-12T06:00:00',
    '2026-03-12T14:30:00',
  );
  expect(ScheduleID).toEqual(shift!.ScheduleID);
  expect(ScheduleDraftID).toBeGreaterThan(0);
  expect(timesOf(await published('Dubois', '2026-03-12'))).toEqual(['03-12T04:00 03-12T12:30']);
  await expect(
    change(shift!, 'Dubois', '2026-03-12T07:00:00', '2026-03-12T15:30:00'),
  ).rejects.toThrow();

  const [draft] = await drafted('Dubois', '2026-03-12');
  await change(draft!, 'Khalil', '2026-03-15T06:00:00', '2026-03-15T14:30:00');
  expect(await drafted('Dubois', '2026-03-12')).toEqual([]);
  // The shift has moved out of this range. It must still be published, as it changes a day in the
  // range.
  await publish('2026-03-08', '2026-03-14', 'Dubois');
  expect(await published('Dubois', '2026-03-12')).toEqual([]);
  expect(timesOf(await published('Khalil', '2026-03-15'))).toEqual(['03-15T06:00 03-15T14:30']);
  expect(await drafted('Khalil', '2026-03-15')).toEqual(await published('Khalil', '2026-03-15'));

  // If the published shift is changed directly, its draft is deleted.
  const [next] = await published('Dubois', '2026-03-13');
  await change(next!, 'Dubois', '2026-03-13T08:00:00', '2026-03-13T16:30:00');
  const moved = { NewShiftStart: '2026-03-13T05:00:00', NewShiftEnd: '2026-03-13T13:30:00' };
  await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT', {
    ScheduleId: next!.ScheduleID,
    UserId: next!.UserID,
    ...moved,
  });
  await publish('2026-03-13', '2026-03-13', 'Dubois');
  expect(timesOf(await drafted('Dubois', '2026-03-13'))).toEqual(['03-13T05:00 03-13T13:30']);
});

test('A week can be copied to an unplanned week only once, and keeps its times of day', async () => {
  const { account, idOf, published, drafted, publish } = open();
  const copy = (newCopyStartDate: string, ...names: string[]) =>
    account.call('ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES', {
      existingScheduleStartDate: '2026-03-02T00:00:00',
      numberOfDays: 7,
      newCopyStartDate,
      filteredEmployees: names.map(idOf),
    });
  expect(await drafted('Tetteh', '2026-05-04', '2026-05-10')).toEqual([]);
  await copy('2026-05-04', 'Tetteh', 'Dubois');
  await expect(copy('2026-05-04', 'Tetteh', 'Dubois')).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: 'Everyone is already working or off then.' }] },
  });
  expect(await published('Tetteh', '2026-05-04', '2026-05-10')).toEqual([]);
  await publish('2026-05-04', '2026-05-10', 'Tetteh');
  const copied = await published('Tetteh', '2026-05-04', '2026-05-10');
  // The clocks went forward in the night that was copied. The copies must have their full length.
  const nights = ['05', '06', '07', '08', '09'].map(
    (day) => `05-${day}T22:00 05-${`${Number(day) + 1}`.padStart(2, '0')}T06:30`,
  );
  expect(timesOf(copied)).toEqual(nights);
  expect(copied.at(-1)!.ShiftSeconds).toBe(8.5 * 3600);
});

test('Assigning an employee to a staffing need creates a draft shift that is published with it', async () => {
  const { account, idOf, published, drafted, groups, needs, save } = open();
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
  await save(need);
  const [saved] = await needs(sunday, mainShop, '08:00');
  expect({ Note: '', ...saved }).toEqual({ ...need, CapacityDetailID: saved!.CapacityDetailID });
  // Dubois works at the bakery, so her shift is booked on the shop. Ishii belongs to the shop, so
  // his has no special unit.
  expect(
    [await drafted('Dubois', sunday), await drafted('Ishii', sunday)].map(
      ([shift]) => shift!.LLDetailID,
    ),
  ).toEqual([mainShop, 0]);

  await save({ ...saved!, EndDateTime: `${sunday}T13:00:00`, AssignedUserIDs: [idOf('Ishii')] });
  expect(await drafted('Dubois', sunday)).toEqual([]);
  expect(await published('Ishii', sunday)).toEqual([]);
  const shop = groups(sunday, sunday, mainShop);
  await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES', shop);
  expect(timesOf(await published('Ishii', sunday))).toEqual(['03-15T08:00 03-15T13:00']);
  expect(
    await account.call('ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES', shop),
  ).toMatchObject({ HasDrafts: false });

  await account.call('COPY_CAPACITY_SCHEDULES', {
    ScheduleByType: departments,
    ScheduleByDetailFilterIDs: [mainShop],
    ExistingScheduleStartDate: sunday,
    NumberOfDays: 1,
    NewCopyStartDate: '2026-05-10',
    CopyEmployeeAssignments: true,
  });
  expect(
    (await needs('2026-05-10', mainShop, '08:00')).map((one) => [one.IsDraft, one.AssignedUserIDs]),
  ).toEqual([[true, [idOf('Ishii')]]]);
});

test('A supervisor can change a staffing need, but can’t delete it or see wage estimates', async () => {
  const { account, idOf, people, needs, save } = open('supervisor');
  const [bakers] = await needs('2026-03-13', mainBakery, '04:00');
  const own = bakers!.AssignedUserIDs.filter((id) => id !== idOf('Eriksen'));
  expect(bakers!.AssignedUserIDs.length).toBe(6);
  expect(own.length).toBe(5);
  await save({ ...bakers!, TotalCapacity: 8, AssignedUserIDs: own });
  const [changed] = await needs('2026-03-13', mainBakery, '04:00');
  expect(changed).toEqual({ ...bakers, TotalCapacity: 8, IsDraft: true });
  const unwanted = { CapacityDetailID: changed!.CapacityDetailID, IsDraft: true };
  await expect(
    account.call('ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT', unwanted),
  ).rejects.toMatchObject(denied);
  await expect(
    account.call('ADMIN.SCHEDULE.GET_WAGE_ESTIMATES', people('2026-03-13', '2026-03-13', 'Dubois')),
  ).rejects.toMatchObject(denied);
});

test('Scheduled hours, wage estimates and conflicts include draft shifts', async () => {
  const { account, idOf, people, drafted, change } = open();
  const week = people('2026-03-09', '2026-03-15', 'Dubois', 'Nwosu');
  const figures = async () => {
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
  expect(await figures()).toEqual({
    hours: [40, 40],
    wages: [8, 8, 8, 8, 8].map((hours) => hours * rate),
  });
  const [shift] = await drafted('Dubois', '2026-03-10');
  await change(shift!, 'Dubois', '2026-03-10T16:00:00', '2026-03-11T02:30:00');
  expect(await figures()).toEqual({
    hours: [42, 40],
    wages: [10, 8, 8, 8, 8].map((hours) => hours * rate),
  });
  const { ShiftConflictList } = await account.call('ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS', {
    DateRangeStart: week.RangeStartDate,
    DateRangeEnd: week.RangeEndDate,
    SelectedUserIDs: [idOf('Dubois')],
  });
  expect(
    ShiftConflictList!.map((one) => [
      one.ScheduleStartDateTime,
      one.ExceedsMaxSchMinsInDay,
      one.IsWithinSchMins,
    ]),
  ).toEqual([
    ['2026-03-10T16:00:00', true, true],
    ['2026-03-11T04:00:00', false, true],
  ]);
});
