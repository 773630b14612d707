import { expect, test, vi } from 'vitest';
import { timeAccount } from '../../src/account/account';
import {
  type AdminShift,
  type TimeCardDay,
  type WorkPunchChange,
  wholeTimeCard,
} from '../../src/admin-time-card/admin-time-card';
import { type PunchType, payTypes, punchTypes, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { lastSecond, midnight, timeOfDay } from '../wall-clock';
import { bookedPunchOf, workedDaysOf } from './worked-stretches';

const { CLOCK_IN, CLOCK_OUT, TRANSFER } = punchTypes;
const hour = 3600;
const home = { LaborLevelDetailID: 0, JobCostingDetailID: 0, LaborDistributionDetailID: 0 };

function open(username: string, now = '2026-03-12T12:00:00-04:00', caid = 'A10071') {
  const { world, company } = signIn(username, caid);
  world.setClock(now);
  const account = timeAccount(company);
  const book = world.book('time', caid);
  const idOf = (name: string) => book.nameOf(book.person(name)).UserID;
  const cardOf = async (name: string, from: string, to = from) => {
    const range = { FromDate: midnight(from), ToDate: lastSecond(to) };
    const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', {
      UserID: idOf(name),
      ...range,
    });
    return wholeTimeCard(TimeCard!, { from, to });
  };
  const dayOf = async (name: string, day: string): Promise<TimeCardDay> =>
    (await cardOf(name, day)).Days[0]!;
  const save = (name: string, Punches: WorkPunchChange[], HashCode?: string) =>
    account.call('ADMIN.TIMECARD.SAVE_WORK_PUNCHES', {
      UserID: idOf(name),
      HashCode,
      Kind: HashCode ? 'Edit' : 'Add',
      Punches,
    });
  return { world, account, book, idOf, cardOf, dayOf, save };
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
const timesOf = ({ TimeCardShiftDetails }: TimeCardDay) =>
  TimeCardShiftDetails.map((one) =>
    [one.RoundedDateTimeIn, one.RoundedDateTimeOut].map((at) => timeOfDay(at)).join('–'),
  );

test('Correcting one punch of an entry leaves the other unchanged, even when the clocks go back', async () => {
  // The clock must only move when the test sets it.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { book, idOf, world, dayOf, save } = open('admin', '2026-11-01T01:20:40-05:00');
  const person = book.person('Alvarez');
  const where = { LaborLevelDetailID: 111, JobCostingDetailID: -1, LaborDistributionDetailID: -1 };
  // On this night the clocks go back, and 1:20 comes a second time.
  book.punch(person, { ...where, type: CLOCK_IN, source: 2 });
  world.setClock('2026-11-01T05:50:00-05:00');
  book.punch(person, { ...where, type: CLOCK_OUT, source: 2 });
  const before = (await dayOf('Alvarez', '2026-11-01')).TimeCardShiftDetails[0]!;
  expect(before.DurationSecs).toBe(4.5 * hour - 40);

  await save(
    'Alvarez',
    punchesOf(before, '2026-11-01T05:20:00', 'She left at 5:20.'),
    before.HashCode,
  );
  const after = (await dayOf('Alvarez', '2026-11-01')).TimeCardShiftDetails[0]!;
  expect(after.DurationSecs).toEqual(4 * hour - 40);
  expect(after.ShiftActualDateTimeIn).toBe('2026-11-01T01:20:40');
  expect(idOf('Alvarez')).toBe(1000);
});

test('Adding a missing punch completes its entry and appears in the history', async () => {
  const { account, idOf, dayOf, save } = open('admin');
  const day = await dayOf('Haas', '2026-03-03');
  const lacking = day.TimeCardShiftDetails.at(-1)!;
  expect(day.MissingPunchCount).toBe(1);
  expect(lacking.HasMissingPunchShiftOutType).toBe(true);
  const withEnd = (time: string) =>
    save('Haas', punchesOf(lacking, `2026-03-03T${time}:00`), lacking.HashCode);
  await expect(withEnd('11:00')).rejects.toMatchObject({ statusCode: statusCodes.INVALID_REQUEST });
  await withEnd('15:30');

  const mended = await dayOf('Haas', '2026-03-03');
  expect(timesOf(mended)).toEqual(['07:01–10:56', '11:26–15:30']);
  expect(mended.MissingPunchCount).toBe(0);
  const entry = mended.TimeCardShiftDetails.at(-1)!;
  expect(entry.IsApproved).toBe(true);
  expect(entry.EmployeeApprovalStatus).toBe(false);
  const of = {
    userID: idOf('Haas'),
    timeSlicePostID: entry.TimeSlicePostID,
    timeSlicePreIDs: [entry.TimeSlicePreIDIn, entry.TimeSlicePreIDOut],
  };
  const { TimeCardHistory } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_HISTORY', of);
  const told = await Promise.all(
    TimeCardHistory!.map(({ AuditTrailID: auditTrailID }) =>
      account.call('ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS', {
        userID: of.userID,
        auditTrailID,
      }),
    ),
  );
  expect(
    told.map(({ RoleInfo, AuditData }) => [
      RoleInfo,
      AuditData!.DataAfterAction?.TransactionDateTime,
    ]),
  ).toEqual([
    ['ADMINISTRATOR', '2026-03-03T15:30:00'],
    ['EMPLOYEE', '2026-03-03T11:26:00'],
  ]);
});

test('Deleting the work after a transfer keeps the department of the work before it', async () => {
  const { account, book, idOf, dayOf } = open('admin');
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
  const { TimeSlicePreIDIn, TimeSlicePreIDOut, HashCode } = (await dayOf('Alvarez', day))
    .TimeCardShiftDetails[1]!;
  const TimeSlicePreIDs = [TimeSlicePreIDIn, TimeSlicePreIDOut];
  await account.call('ADMIN.TIMECARD.DELETE_PUNCHES', {
    UserID: idOf('Alvarez'),
    HashCode,
    Kind: 'Entry',
    TimeSlicePreIDs,
    MgrNote: '',
  });
  const { stretch } = workedDaysOf(person, book, day, day)[0]!.worked[0]!;
  expect([stretch.end!.type, bookedPunchOf(stretch)]).toMatchObject([
    CLOCK_OUT,
    book.laborLevels.usualFor(person),
  ]);
});

test('An entry can last at most 24 hours', async () => {
  const { dayOf, save } = open('admin');
  const until = (end: string) => [punch('2026-03-01T00:00:00', CLOCK_IN), punch(end, CLOCK_OUT)];
  await expect(save('Dubois', until('2026-03-02T00:01:00'))).rejects.toMatchObject({
    statusCode: statusCodes.INVALID_REQUEST,
  });
  await save('Dubois', until('2026-03-02T00:00:00'));
  expect(
    (await dayOf('Dubois', '2026-03-01')).TimeCardShiftDetails.map(
      ({ DurationSecs }) => DurationSecs,
    ),
  ).toEqual([24 * hour]);
});

test('New entries are saved all together or not at all, and never on a closed day', async () => {
  const { dayOf, cardOf, save } = open('admin');
  const night = (day: number) => [
    punch(`2026-03-0${day}T22:00:00`, CLOCK_IN),
    punch(`2026-03-0${day + 1}T02:00:00`, CLOCK_OUT),
  ];
  const early = (day: string) => [
    punch(`${day}T03:00:00`, CLOCK_IN),
    punch(`${day}T05:00:00`, CLOCK_OUT),
  ];
  const closed = '2026-02-15';
  await expect(save('Dubois', [...night(3), ...early(closed)])).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: expect.stringContaining('closed') }] },
  });
  expect((await dayOf('Dubois', '2026-03-03')).TimeCardShiftDetails.length).toBe(2);
  await save('Dubois', [...night(3), ...night(4)]);
  expect(
    (await cardOf('Dubois', '2026-03-03', '2026-03-05')).Days.map(
      (day) => day.TimeCardShiftDetails.length,
    ),
  ).toEqual([3, 3, 2]);

  const locked = '2026-02-22';
  await save('Dubois', early(locked));
  expect((await dayOf('Dubois', locked)).IsTimeCardLocked).toBe(true);
  await expect(open('supervisor').save('Dubois', early(locked))).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: expect.stringContaining('locked') }] },
  });
});

test('Correcting the clock-in of a working employee keeps the rest of their shift as planned', async () => {
  const { world, dayOf, save } = open('admin');
  const [entry] = (await dayOf('Zhang', '2026-03-12')).TimeCardShiftDetails;
  await save(
    'Zhang',
    [punch('2026-03-12T03:45:00', CLOCK_IN, entry!.TimeSlicePreIDIn), punchesOf(entry!)[1]!],
    entry!.HashCode,
  );
  world.setClock('2026-03-12T20:00:00-04:00');
  const after = await dayOf('Zhang', '2026-03-12');
  expect(timesOf(after)[0]!.slice(0, 5)).toBe('03:45');
  expect(after.TimeCardShiftDetails).toHaveLength(2);
  expect(after.MissingPunchCount).toBe(0);
});

test('Deleting an entry leaves the rest of the day unchanged', async () => {
  const { account, idOf, dayOf } = open('admin');
  const remove = ({ HashCode }: { HashCode: string }, entries: readonly AdminShift[]) =>
    account.call('ADMIN.TIMECARD.DELETE_PUNCHES', {
      UserID: idOf('Dubois'),
      HashCode,
      MgrNote: '',
      Kind: 'Entry',
      TimeSlicePreIDs: entries.flatMap((one) => [one.TimeSlicePreIDIn, one.TimeSlicePreIDOut]),
    });
  const [first] = (await dayOf('Dubois', '2026-03-05')).TimeCardShiftDetails;
  await remove(first!, [first!]);
  const left = await dayOf('Dubois', '2026-03-05');
  expect(timesOf(left)).toEqual(['08:26–12:30']);
  expect(left.MissingPunchCount).toBe(0);
  await remove(left, left.TimeCardShiftDetails);
  expect(await dayOf('Dubois', '2026-03-05')).toMatchObject({
    TimeCardShiftDetails: [],
    PaidSecs: 0,
  });
});

test('Replacing a day that lacks a punch with a day off takes no punch from another day', async () => {
  const { account, idOf, dayOf } = open('admin');
  const day = '2026-03-03';
  const next = '2026-03-04';
  const whole = timesOf(await dayOf('Haas', next));
  const { HashCode, TimeCardShiftDetails: entries } = await dayOf('Haas', day);
  const TimeSlicePreIDs = entries.flatMap((one) => [one.TimeSlicePreIDIn, one.TimeSlicePreIDOut]);
  await account.call('ADMIN.TIMECARD.DELETE_PUNCHES', {
    UserID: idOf('Haas'),
    HashCode,
    TimeSlicePreIDs,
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
  expect(timesOf(await dayOf('Haas', next))).toEqual(whole);
});

test('Moving a day includes its meals, and a single entry of a night shift can be moved alone', async () => {
  const { account, idOf, dayOf } = open('admin');
  const move = async (name: string, from: string, to: string, pick?: number) => {
    const day = await dayOf(name, from);
    const entries =
      pick === undefined ? day.TimeCardShiftDetails : [day.TimeCardShiftDetails[pick]!];
    await account.call('ADMIN.TIMECARD.MOVE_ENTRIES', {
      UserID: idOf(name),
      HashCode: pick === undefined ? day.HashCode : entries[0]!.HashCode,
      Kind: pick === undefined ? 'Day' : 'Entry',
      TimeSlicePostIDs: entries.map((one) => one.TimeSlicePostID),
      FromDate: midnight(from),
      ToDate: midnight(to),
    });
    return [await dayOf(name, from), await dayOf(name, to)].map(timesOf);
  };
  expect(await move('Moreno', '2026-03-07', '2026-03-08')).toEqual([
    [],
    ['03:55–07:55', '08:25–12:25'],
  ]);
  const [before] = [await dayOf('Tetteh', '2026-03-06')].map(timesOf);
  expect(await move('Tetteh', '2026-03-06', '2026-03-09', 2)).toEqual([
    before!.slice(0, 2),
    before!.slice(2),
  ]);
});

test('Entered time off counts in addition to work, and approved requests can’t be changed on the time card', async () => {
  const { account, book, idOf, dayOf } = open('admin');
  const enter = (PayTypeId: number, day: string, entry?: AdminShift) =>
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
  const worked = timesOf(await dayOf('Dubois', '2026-03-05'));
  await enter(payTypes.SICK, '2026-03-05');
  const day = await dayOf('Dubois', '2026-03-05');
  expect(timesOf(day)).toEqual([...worked, '13:00–21:00']);
  await enter(payTypes.UNPAID, '2026-03-05', day.TimeCardShiftDetails.at(-1));
  const changed = (await dayOf('Dubois', '2026-03-05')).TimeCardShiftDetails;
  expect(changed.map((one) => one.TypeName)).toEqual(['Work', 'Work', 'Unpaid time off']);

  const asked = book.timeOff
    .requestsOf(book.person('Dubois'))
    .find(({ days }) => days[0]!.status === 'Approved')!;
  const approved = (await dayOf('Dubois', asked.days[0]!.day)).TimeCardShiftDetails[0]!;
  await expect(enter(payTypes.UNPAID, asked.days[0]!.day, approved)).rejects.toMatchObject({
    statusCode: statusCodes.CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST,
  });
});
