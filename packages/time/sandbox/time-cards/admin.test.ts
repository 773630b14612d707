import { expect, test, vi } from 'vitest';
import { timeAccount } from '../../src/account/account';
import {
  type AdminShift,
  type TimeCardDay,
  type WorkPunchChange,
  wholeTimeCard,
} from '../../src/admin-time-card/admin-time-card';
import { type PunchType, payTypes, punchTypes, serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { lastSecondWallClock, midnightWallClock, timeOfDay } from '../wall-clock';
import { bookedPunchOf, workedDaysBetween } from './worked-stretches';

const { CLOCK_IN, CLOCK_OUT, TRANSFER } = punchTypes;
const hour = 3600;
const home = { LaborLevelDetailID: 0, JobCostingDetailID: 0, LaborDistributionDetailID: 0 };
const refusedBecause = (reason: string) => ({
  messageGroup: { messages: [{ messageText: expect.stringContaining(reason) }] },
});

function open(username: string, now = '2026-03-12T12:00:00-04:00', caid = 'A10071') {
  const { world, company } = signIn(username, caid);
  world.setClock(now);
  const account = timeAccount(company);
  const book = world.book('time', caid);
  const idOf = (name: string) => book.nameOf(book.person(name)).UserID;
  const cardOf = async (name: string, from: string, to = from) => {
    const range = { FromDate: midnightWallClock(from), ToDate: lastSecondWallClock(to) };
    const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', {
      UserID: idOf(name),
      ...range,
    });
    return wholeTimeCard(TimeCard!, { from, to });
  };
  const dayOf = async (name: string, day: string): Promise<TimeCardDay> => {
    const card = await cardOf(name, day);
    return card.Days[0]!;
  };
  const entriesOf = async (name: string, day: string) => {
    const { TimeCardShiftDetails: entries } = await dayOf(name, day);
    return entries;
  };
  const save = (name: string, Punches: WorkPunchChange[], HashCode?: string) =>
    account.call('ADMIN.TIMECARD.SAVE_WORK_PUNCHES', {
      UserID: idOf(name),
      HashCode,
      Kind: HashCode ? 'Edit' : 'Add',
      Punches,
    });
  return { world, account, book, idOf, cardOf, dayOf, entriesOf, save };
}

const punch = (
  TransactionLocalDateTime: string,
  TransactionType: PunchType,
  TimeSlicePreId = 0,
  MgrNote = '',
): WorkPunchChange => ({
  ...home,
  TimeSlicePreId,
  TransactionLocalDateTime,
  TransactionType,
  MgrNote,
  PunchSource: 0,
  LocationCoordinates: '',
  SupervisorApprovedIn: true,
  EmployeeApprovedIn: false,
});
/** Returns the in punch and the out punch of an entry, with their saved values. */
const punchesOf = (entry: AdminShift, out = entry.ShiftActualDateTimeOut!, note = '') => [
  punch(entry.ShiftActualDateTimeIn!, entry.PunchTypeIn, entry.TimeSlicePreIDIn, note),
  punch(out, entry.PunchTypeOut, entry.TimeSlicePreIDOut),
];
/** Returns the ids of both punches of each entry. */
const punchIdsOf = (entries: readonly AdminShift[]) =>
  entries.flatMap((entry) => [entry.TimeSlicePreIDIn, entry.TimeSlicePreIDOut]);
const timesOf = ({ TimeCardShiftDetails: entries }: TimeCardDay) =>
  entries.map(
    (entry) => `${timeOfDay(entry.RoundedDateTimeIn)}–${timeOfDay(entry.RoundedDateTimeOut)}`,
  );

test('Correcting one punch of an entry leaves the other unchanged, even when the clocks go back', async () => {
  // The clock must only move when the test sets it.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { book, world, entriesOf, save } = open('admin', '2026-11-01T01:20:40-05:00');
  const person = book.person('Alvarez');
  const workDetails = {
    LaborLevelDetailID: 111,
    JobCostingDetailID: -1,
    LaborDistributionDetailID: -1,
  };
  // On this night the clocks go back, and 1:20 comes a second time.
  book.punch(person, { ...workDetails, type: CLOCK_IN, source: 2 });
  world.setClock('2026-11-01T05:50:00-05:00');
  book.punch(person, { ...workDetails, type: CLOCK_OUT, source: 2 });
  const [entryBefore] = await entriesOf('Alvarez', '2026-11-01');
  expect(entryBefore!.DurationSecs).toBe(4.5 * hour - 40);

  const correctedPunches = punchesOf(entryBefore!, '2026-11-01T05:20:00', 'She left at 5:20.');
  await save('Alvarez', correctedPunches, entryBefore!.HashCode);
  const [entryAfter] = await entriesOf('Alvarez', '2026-11-01');
  expect(entryAfter!.DurationSecs).toEqual(4 * hour - 40);
  expect(entryAfter!.ShiftActualDateTimeIn).toBe('2026-11-01T01:20:40');
});

test('Adding a missing punch completes its entry and appears in the history', async () => {
  const { account, idOf, dayOf, save } = open('admin');
  const day = await dayOf('Haas', '2026-03-03');
  const entryWithoutEnd = day.TimeCardShiftDetails.at(-1)!;
  expect(day.MissingPunchCount).toBe(1);
  expect(entryWithoutEnd.HasMissingPunchShiftOutType).toBe(true);
  const addEnd = (time: string) =>
    save('Haas', punchesOf(entryWithoutEnd, `2026-03-03T${time}:00`), entryWithoutEnd.HashCode);
  await expect(addEnd('11:00')).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  await addEnd('15:30');

  const completeDay = await dayOf('Haas', '2026-03-03');
  expect(timesOf(completeDay)).toEqual(['07:01–10:56', '11:26–15:30']);
  expect(completeDay.MissingPunchCount).toBe(0);
  const entry = completeDay.TimeCardShiftDetails.at(-1)!;
  expect(entry.IsApproved).toBe(true);
  expect(entry.EmployeeApprovalStatus).toBe(false);

  const userID = idOf('Haas');
  const { TimeCardHistory = [] } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_HISTORY', {
    userID,
    timeSlicePostID: entry.TimeSlicePostID,
    timeSlicePreIDs: punchIdsOf([entry]),
  });
  const changes = await Promise.all(
    TimeCardHistory.map(({ AuditTrailID: auditTrailID }) =>
      account.call('ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS', { userID, auditTrailID }),
    ),
  );
  const rolesAndTimes = changes.map(({ RoleInfo, AuditData }) => [
    RoleInfo,
    AuditData!.DataAfterAction?.TransactionDateTime,
  ]);
  expect(rolesAndTimes).toEqual([
    ['ADMINISTRATOR', '2026-03-03T15:30:00'],
    ['EMPLOYEE', '2026-03-03T11:26:00'],
  ]);
});

test('Deleting the work after a transfer keeps the department of the work before it', async () => {
  const { account, book, idOf, entriesOf } = open('admin');
  const person = book.person('Alvarez');
  const day = '2026-03-10';
  const [shift] = book.shiftsOf(person, day);
  const shop = { ...home, LaborLevelDetailID: 113 };
  book.addForgottenPunch(person, shift!, {
    ...shop,
    type: TRANSFER,
    source: 2,
    at: Date.parse(`${day}T06:00:00-04:00`),
  });
  const [, entryInShop] = await entriesOf('Alvarez', day);
  await account.call('ADMIN.TIMECARD.DELETE_PUNCHES', {
    UserID: idOf('Alvarez'),
    HashCode: entryInShop!.HashCode,
    Kind: 'Entry',
    TimeSlicePreIDs: punchIdsOf([entryInShop!]),
    MgrNote: '',
  });
  const [workedDay] = workedDaysBetween(person, book, day, day);
  const { stretch } = workedDay!.worked[0]!;
  expect(stretch.end!.type).toBe(CLOCK_OUT);
  expect(bookedPunchOf(stretch)).toMatchObject(book.laborLevels.defaultPlaceOf(person));
});

test('An entry can last at most 24 hours', async () => {
  const { entriesOf, save } = open('admin');
  const saveUntil = (end: string) =>
    save('Dubois', [punch('2026-03-01T00:00:00', CLOCK_IN), punch(end, CLOCK_OUT)]);
  await expect(saveUntil('2026-03-02T00:01:00')).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  await saveUntil('2026-03-02T00:00:00');
  const entries = await entriesOf('Dubois', '2026-03-01');
  expect(entries.map(({ DurationSecs }) => DurationSecs)).toEqual([24 * hour]);
});

test('New entries are saved all together or not at all, and never on a closed day', async () => {
  const { dayOf, entriesOf, cardOf, save } = open('admin');
  const nightOf = (day: number) => [
    punch(`2026-03-0${day}T22:00:00`, CLOCK_IN),
    punch(`2026-03-0${day + 1}T02:00:00`, CLOCK_OUT),
  ];
  const earlyMorningOf = (day: string) => [
    punch(`${day}T03:00:00`, CLOCK_IN),
    punch(`${day}T05:00:00`, CLOCK_OUT),
  ];
  const closedDay = '2026-02-15';
  await expect(save('Dubois', [...nightOf(3), ...earlyMorningOf(closedDay)])).rejects.toMatchObject(
    refusedBecause('closed'),
  );
  expect(await entriesOf('Dubois', '2026-03-03')).toHaveLength(2);
  await save('Dubois', [...nightOf(3), ...nightOf(4)]);
  const { Days } = await cardOf('Dubois', '2026-03-03', '2026-03-05');
  expect(Days.map((day) => day.TimeCardShiftDetails.length)).toEqual([3, 3, 2]);

  const lockedDate = '2026-02-22';
  await save('Dubois', earlyMorningOf(lockedDate));
  const lockedDay = await dayOf('Dubois', lockedDate);
  expect(lockedDay.IsTimeCardLocked).toBe(true);
  const supervisor = open('supervisor');
  await expect(supervisor.save('Dubois', earlyMorningOf(lockedDate))).rejects.toMatchObject(
    refusedBecause('locked'),
  );
});

test('Correcting the clock-in of a working employee keeps the rest of their shift as planned', async () => {
  const { world, dayOf, entriesOf, save } = open('admin');
  const [entry] = await entriesOf('Zhang', '2026-03-12');
  const correctedIn = punch('2026-03-12T03:45:00', CLOCK_IN, entry!.TimeSlicePreIDIn);
  const [, unchangedOut] = punchesOf(entry!);
  await save('Zhang', [correctedIn, unchangedOut!], entry!.HashCode);
  world.setClock('2026-03-12T20:00:00-04:00');
  const dayAfter = await dayOf('Zhang', '2026-03-12');
  expect(timesOf(dayAfter)[0]).toMatch(/^03:45/);
  expect(dayAfter.TimeCardShiftDetails).toHaveLength(2);
  expect(dayAfter.MissingPunchCount).toBe(0);
});

test('A punch after a correction ends the corrected shift instead of storing it twice', async () => {
  const { book, entriesOf, save } = open('admin');
  const day = '2026-03-12';
  const [entry] = await entriesOf('Zhang', day);
  const correctedIn = punch(`${day}T03:45:00`, CLOCK_IN, entry!.TimeSlicePreIDIn);
  await save('Zhang', [correctedIn], entry!.HashCode);
  const person = book.person('Zhang');
  book.punch(person, { ...home, type: CLOCK_OUT, source: 2 });
  const shifts = book.shiftsOf(person, day);
  expect(shifts).toHaveLength(1);
  expect(shifts[0]!.punches.at(-1)!.type).toBe(CLOCK_OUT);
});

test('Deleting an entry leaves the rest of the day unchanged', async () => {
  const { account, idOf, dayOf, entriesOf } = open('admin');
  const remove = (HashCode: string, entries: readonly AdminShift[]) =>
    account.call('ADMIN.TIMECARD.DELETE_PUNCHES', {
      UserID: idOf('Dubois'),
      HashCode,
      MgrNote: '',
      Kind: 'Entry',
      TimeSlicePreIDs: punchIdsOf(entries),
    });
  const [firstEntry] = await entriesOf('Dubois', '2026-03-05');
  await remove(firstEntry!.HashCode, [firstEntry!]);
  const restOfDay = await dayOf('Dubois', '2026-03-05');
  expect(timesOf(restOfDay)).toEqual(['08:26–12:30']);
  expect(restOfDay.MissingPunchCount).toBe(0);
  await remove(restOfDay.HashCode, restOfDay.TimeCardShiftDetails);
  expect(await dayOf('Dubois', '2026-03-05')).toMatchObject({
    TimeCardShiftDetails: [],
    PaidSecs: 0,
  });
});

test('Replacing a day that lacks a punch with a day off takes no punch from another day', async () => {
  const { account, idOf, dayOf } = open('admin');
  const day = '2026-03-03';
  const nextDay = '2026-03-04';
  const nextDayBefore = await dayOf('Haas', nextDay);
  const { HashCode, TimeCardShiftDetails: entries } = await dayOf('Haas', day);
  await account.call('ADMIN.TIMECARD.DELETE_PUNCHES', {
    UserID: idOf('Haas'),
    HashCode,
    TimeSlicePreIDs: punchIdsOf(entries),
    MgrNote: '',
    Kind: 'Day',
  });
  await account.call('ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY', {
    UserID: idOf('Haas'),
    TimeSlicePreID: 0,
    IsManagerApproved: false,
    IsEmployeeApproved: false,
    Entry: {
      ...home,
      PayTypeId: payTypes.UNPAID,
      Note: '',
      SupervisorApprovedIn: true,
      ActualDateTimeIn: `${day}T07:00:00`,
      ActualDateTimeOut: `${day}T15:00:00`,
    },
  });
  const nextDayAfter = await dayOf('Haas', nextDay);
  expect(timesOf(nextDayAfter)).toEqual(timesOf(nextDayBefore));
});

test('Moving a day includes its meals, and a single entry of a night shift can be moved alone', async () => {
  const { account, idOf, dayOf } = open('admin');
  const timesOn = async (name: string, day: string) => timesOf(await dayOf(name, day));

  const morenosDay = await dayOf('Moreno', '2026-03-07');
  await account.call('ADMIN.TIMECARD.MOVE_ENTRIES', {
    UserID: idOf('Moreno'),
    HashCode: morenosDay.HashCode,
    Kind: 'Day',
    TimeSlicePostIDs: morenosDay.TimeCardShiftDetails.map((entry) => entry.TimeSlicePostID),
    FromDate: midnightWallClock('2026-03-07'),
    ToDate: midnightWallClock('2026-03-08'),
  });
  expect(await timesOn('Moreno', '2026-03-07')).toEqual([]);
  expect(await timesOn('Moreno', '2026-03-08')).toEqual(['03:55–07:55', '08:25–12:25']);

  const tettehsDay = await dayOf('Tetteh', '2026-03-06');
  const lastEntry = tettehsDay.TimeCardShiftDetails[2]!;
  await account.call('ADMIN.TIMECARD.MOVE_ENTRIES', {
    UserID: idOf('Tetteh'),
    HashCode: lastEntry.HashCode,
    Kind: 'Entry',
    TimeSlicePostIDs: [lastEntry.TimeSlicePostID],
    FromDate: midnightWallClock('2026-03-06'),
    ToDate: midnightWallClock('2026-03-09'),
  });
  const [first, second, last] = timesOf(tettehsDay);
  expect(await timesOn('Tetteh', '2026-03-06')).toEqual([first, second]);
  expect(await timesOn('Tetteh', '2026-03-09')).toEqual([last]);
});

test('Entered time off counts in addition to work, and approved requests can’t be changed on the time card', async () => {
  const { account, book, idOf, dayOf, entriesOf } = open('admin');
  const saveTimeOff = (PayTypeId: number, day: string, entry?: AdminShift) =>
    account.call('ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY', {
      UserID: idOf('Dubois'),
      HashCode: entry?.HashCode,
      TimeSlicePreID: entry?.TimeSlicePreIDIn ?? 0,
      IsManagerApproved: false,
      IsEmployeeApproved: false,
      Entry: {
        ...home,
        PayTypeId,
        Note: 'Agreed by phone',
        SupervisorApprovedIn: true,
        ActualDateTimeIn: `${day}T13:00:00`,
        ActualDateTimeOut: `${day}T21:00:00`,
      },
    });
  const dayBefore = await dayOf('Dubois', '2026-03-05');
  await saveTimeOff(payTypes.SICK, '2026-03-05');
  const day = await dayOf('Dubois', '2026-03-05');
  expect(timesOf(day)).toEqual([...timesOf(dayBefore), '13:00–21:00']);
  await saveTimeOff(payTypes.UNPAID, '2026-03-05', day.TimeCardShiftDetails.at(-1));
  const changedEntries = await entriesOf('Dubois', '2026-03-05');
  expect(changedEntries.map(({ TypeName }) => TypeName)).toEqual([
    'Work',
    'Work',
    'Unpaid time off',
  ]);

  const { day: dayOff } = book.timeOff
    .requestsOf(book.person('Dubois'))
    .map(({ days }) => days[0]!)
    .find(({ status }) => status === 'Approved')!;
  const [approvedEntry] = await entriesOf('Dubois', dayOff);
  await expect(saveTimeOff(payTypes.UNPAID, dayOff, approvedEntry)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST,
  });
});
