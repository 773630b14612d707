import { today } from '@vandrel/core/day';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { durationTypes, type PunchType, punchTypes } from '@vandrel/time/codes';
import type { TimePreference } from '@vandrel/time/records';
import { expect, test } from 'vitest';
import {
  type EntryFields,
  endProposal,
  faultsOf,
  fieldsOf,
  isAsTyped,
  newEntry,
  newPunchesOf,
  nonWorkOf,
  punchesOf,
  repeatedDays,
} from './entry';
import { dayMoveText, entryMoveText, moveFault } from './move';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, END_BREAK, TRANSFER } = punchTypes;
const monday = '2026-03-02';
const usual = { DefaultStart: '2000-01-01T08:00:00', DefaultShiftLengthSecs: 8 * 3600 };
const fresh = (more: Partial<EntryFields> = {}): EntryFields => ({
  ...newEntry(monday, usual),
  ...more,
});
const locks = {
  TimeCardClosedThru: '2026-02-15T23:59:59',
  TimeCardLockedThru: '2026-03-01T23:59:59',
};
const rules = { locks, canEditLocked: false, isNoteRequired: false };

const stored: AdminShift = {
  TimeSlicePostID: 9,
  TimeSlicePreIDIn: 41,
  TimeSlicePreIDOut: 42,
  ApplyToDate: `${monday}T00:00:00`,
  HashCode: 'a',
  RoundedDateTimeIn: `${monday}T08:00:00`,
  RoundedDateTimeOut: `${monday}T12:00:00`,
  PunchTypeIn: CLOCK_IN,
  PunchTypeOut: BEGIN_MEAL,
  ShiftActualDateTimeIn: `${monday}T08:02:41Z`,
  ShiftActualDateTimeOut: `${monday}T12:00:07Z`,
  ExceptionsIn: [],
  ExceptionsOut: [],
  IsWorkType: true,
  PayTypeId: -1,
  TypeName: 'Work',
  DurationSecs: 14_400,
  RegularSecs: 14_400,
  UnpaidSecs: 0,
  OvertimeDetails: [],
  LaborLevels: [
    { LLDetailID: 1, OrdinalPosition: 1, IsUnassigned: false },
    { LLDetailID: 12, OrdinalPosition: 2, IsUnassigned: false },
    { LLDetailID: 70, OrdinalPosition: 14, IsUnassigned: false },
  ],
  Notes: { ManagerNoteOut: 'Late bread' },
  IsApproved: false,
  EmployeeApprovalStatus: true,
  EmployeeApprovalOutStatus: false,
  HasMissingPunchShiftInType: false,
  HasMissingPunchShiftOutType: false,
  IsForecastedEntry: false,
  IsPremiumType: false,
  IsBankedCompTime: false,
  IsCallBackFromSystem: false,
};
const lacking: AdminShift = {
  ...stored,
  TimeSlicePreIDOut: 0,
  RoundedDateTimeOut: null,
  ShiftActualDateTimeOut: undefined,
  HasMissingPunchShiftOutType: true,
};

test('Both punches are sent with their ids, and the unchanged one keeps its seconds, note and approval', () => {
  const [first, last] = punchesOf({ ...fieldsOf(stored), outTime: '12:15' }, stored);
  expect(first).toMatchObject({
    TimeSlicePreId: 41,
    TransactionLocalDateTime: `${monday}T08:02:41`,
    TransactionType: CLOCK_IN,
    EmployeeApprovedIn: true,
    LaborLevelDetailID: 12,
    JobCostingDetailID: 70,
    LaborDistributionDetailID: 0,
  });
  expect(last).toMatchObject({
    TimeSlicePreId: 42,
    TransactionLocalDateTime: `${monday}T12:15:00`,
    MgrNote: 'Late bread',
    EmployeeApprovedIn: false,
  });
});

test('Changing only the department of an entry doesn’t approve its hours, but changing the hours does', () => {
  const opened = fieldsOf(stored, { TimeDurationType: durationTypes.MINUTES } as TimePreference);
  const otherDepartment = { LaborLevelDetailID: 13 };
  const approvals = (changes: Partial<EntryFields>, entry = stored) => {
    const punches = punchesOf({ ...opened, ...changes }, entry);
    return punches.map(({ SupervisorApprovedIn }) => SupervisorApprovedIn);
  };
  expect(approvals(otherDepartment)).toEqual([false, false]);
  expect(approvals({ ...otherDepartment, inNote: 'Helped out' })).toEqual([false, false]);
  expect(approvals(otherDepartment, { ...stored, IsApproved: true })).toEqual([true, true]);
  expect(approvals({ ...otherDepartment, outTime: '12:15' })).toEqual([true, true]);
});

test('A missing punch can stay empty, and is sent as a new punch once it is entered', () => {
  const fields = fieldsOf(lacking);
  expect(faultsOf(fields, { ...rules, entry: lacking })).toEqual({});
  expect(faultsOf(fields, { ...rules, entry: lacking, punch: 'out' })).toEqual({ outTime: 'time' });
  expect(punchesOf(fields, lacking).map(({ TimeSlicePreId }) => TimeSlicePreId)).toEqual([41]);
  expect(punchesOf({ ...fields, outTime: '16:30' }, lacking)).toMatchObject([
    { TimeSlicePreId: 41, TransactionType: CLOCK_IN },
    { TimeSlicePreId: 0, TransactionType: CLOCK_OUT },
  ]);
  expect(faultsOf(fresh({ outTime: '' }), rules)).toEqual({ outTime: 'time' });
});

test('The department after a transfer punch comes from the next entry', () => {
  const transferred = { ...stored, PunchTypeOut: TRANSFER };
  const next = {
    ...stored,
    LaborLevels: [{ LLDetailID: 13, OrdinalPosition: 2, IsUnassigned: false }],
  };
  expect(punchesOf(fieldsOf(transferred), transferred, next)).toMatchObject([
    { LaborLevelDetailID: 12 },
    { LaborLevelDetailID: 13 },
  ]);
});

test('An employee at work can get a forgotten in punch, but all other entries need an end', () => {
  const present = fresh({ inDay: today(), outDay: today(), outTime: '' });
  expect(faultsOf(present, rules)).toEqual({});
  expect(newPunchesOf(present)).toHaveLength(1);
  const onAnotherDay = fresh({ outTime: '' });
  expect(faultsOf(onAnotherDay, rules).outTime).toBe('time');
  const repeated = { ...present, repeat: '2' };
  expect(faultsOf(repeated, rules).outTime).toBe('time');
});

test('A new entry that starts at 10 PM ends the next morning', () => {
  const night = newEntry(monday, { ...usual, DefaultStart: '2000-01-01T22:00:00' });
  expect(night.outDay).toBe('2026-03-03');
  expect(night.outTime).toBe('06:00');
  expect(repeatedDays('', fresh({ repeat: '2' }))).toEqual([]);
});

test('A night shift is repeated on weekdays into the next morning, even when the clocks change', () => {
  const entry = fresh({
    inDay: '2026-03-05',
    inTime: '22:00',
    outDay: '2026-03-06',
    outTime: '06:00',
    repeat: '5',
  });
  const days = (more: Partial<EntryFields>) =>
    newPunchesOf({ ...entry, ...more }).map(({ TransactionLocalDateTime: at }) => at.slice(8, 13));
  expect(days({})).toEqual([
    '05T22',
    '06T06',
    '06T22',
    '07T06',
    '09T22',
    '10T06',
    '10T22',
    '11T06',
  ]);
  expect(days({ saturdays: true, repeat: '2' })).toEqual([
    '05T22',
    '06T06',
    '06T22',
    '07T06',
    '07T22',
    '08T06',
  ]);
});

test.each<[what: string, fields: Partial<EntryFields>, more: object, faults: object]>([
  ['equal times', { outTime: '08:00' }, {}, { outTime: 'order' }],
  ['a minute later', { outTime: '08:01' }, {}, {}],
  ['the next day', { inTime: '20:00', outDay: '2026-03-03', outTime: '02:00' }, {}, {}],
  ['more than a day', { outDay: '2026-03-04' }, {}, { outDay: 'tooLong' }],
  ['no date', { inDay: '' }, {}, { inDay: 'day' }],
  [
    'another year by mistake',
    { inDay: '2062-03-02', outDay: '2062-03-02' },
    {},
    { inDay: 'farOff' },
  ],
  ['no time', { inTime: '' }, {}, { inTime: 'time' }],
  ['a locked day', { inDay: '2026-03-01', outDay: '2026-03-01' }, {}, { inDay: 'locked' }],
  [
    'a locked day, with the right to edit it',
    { inDay: '2026-03-01', outDay: '2026-03-01' },
    { canEditLocked: true },
    {},
  ],
  [
    'a closed day, with the same right',
    { inDay: '2026-02-15', outDay: '2026-02-15' },
    { canEditLocked: true },
    { inDay: 'closed' },
  ],
  ['a required note is missing', {}, { isNoteRequired: true }, { inNote: 'noteMissing' }],
  ['the required note is at the out punch', { outNote: 'Forgot' }, { isNoteRequired: true }, {}],
  ['markup in a note', { outNote: '<b>' }, {}, { outNote: 'note' }],
  ['92 more days', { repeat: '92' }, {}, {}],
  ['93 more days', { repeat: '93' }, {}, { repeat: 'repeatMost' }],
  ['less than none', { repeat: '-1' }, {}, { repeat: 'repeat' }],
  ['time off without hours', { payType: 20, hours: '' }, {}, { hours: 'hours' }],
])('Validates a new entry: %s', (_what, fields, more, faults) => {
  expect(faultsOf(fresh(fields), { ...rules, ...more })).toEqual(faults);
});

test('An older note in an invalid format doesn’t keep a punch from being corrected', () => {
  const entry = {
    ...stored,
    Notes: { ManagerNoteIn: 'Came late:\nsnow <3 in.', ManagerNoteOut: 'x'.repeat(300) },
  };
  const fields = { ...fieldsOf(entry), inTime: '07:30' };
  expect(faultsOf(fields, { ...rules, entry })).toEqual({});
  expect(faultsOf({ ...fields, inNote: 'Snow <3 in.' }, { ...rules, entry })).toEqual({
    inNote: 'note',
  });
});

test('An entry from the night when clocks go back can change department, but new times must be in order', () => {
  const night = '2026-11-01';
  const entry = {
    ...stored,
    ShiftActualDateTimeIn: `${night}T01:50:12`,
    ShiftActualDateTimeOut: `${night}T01:10:40`,
  };
  const fields = fieldsOf(entry);
  const faults = (more: Partial<EntryFields>) =>
    faultsOf({ ...fields, ...more }, { ...rules, entry });
  expect(endProposal({ ...fields, LaborLevelDetailID: 13 }, fields).outDay).toBe(night);
  expect(faults({ LaborLevelDetailID: 13 })).toEqual({});
  expect(faults({ outTime: '01:12' })).toEqual({ outTime: 'order' });
});

test('Time off ends its number of hours after it begins, even past midnight', () => {
  const { ActualDateTimeIn, ActualDateTimeOut } = nonWorkOf(
    fresh({ payType: 20, inTime: '20:00', hours: '7.5' }),
  );
  expect(ActualDateTimeIn).toEqual(`${monday}T20:00:00`);
  expect(ActualDateTimeOut).toBe('2026-03-03T03:30:00');
});

test.each<[what: string, fields: Partial<EntryFields>, isThere: boolean]>([
  ['the same, with a space after its note', { outNote: 'Late bread ' }, true],
  ['another kind of punch', { outType: CLOCK_OUT }, false],
  ['another note', { inNote: 'Ovens' }, false],
  ['another unit', { LaborLevelDetailID: 13 }, false],
  ['time off', { payType: 20 }, false],
])('Checks after a lost response whether the entry was saved: %s', (_what, fields, isThere) => {
  expect(isAsTyped(stored, { ...fieldsOf(stored), ...fields })).toBe(isThere);
});

test('Hours of time off match regardless of the format in which they are typed', () => {
  const off = { ...stored, IsWorkType: false, PayTypeId: 20, DurationSecs: 8400 };
  const matches = (hours: string) => isAsTyped(off, { ...fieldsOf(off), hours });
  expect(matches(fieldsOf(off).hours)).toBe(true);
  expect(matches('2:20')).toBe(true);
  expect(matches('2.25')).toBe(false);
});

test('The type of the out punch follows from the type of the in punch', () => {
  const outTypeAfter = (inType: PunchType) =>
    endProposal(fresh({ inType }), fresh({ inType: END_BREAK })).outType;
  expect(outTypeAfter(CLOCK_IN)).toBe(CLOCK_OUT);
  expect(outTypeAfter(TRANSFER)).toBe(CLOCK_OUT);
  expect(outTypeAfter(END_MEAL)).toBe(CLOCK_OUT);
  expect(outTypeAfter(BEGIN_MEAL)).toBe(END_MEAL);
});

test('Entries can move up to 92 days to an open day, and night shifts keep their next morning', () => {
  const faultOfMovingTo = (day: string, { canEditLocked = false } = {}) =>
    moveFault(day, monday, locks, canEditLocked);
  expect(faultOfMovingTo('')).toBe('missing');
  expect(faultOfMovingTo('2026-06-02')).toBe(undefined);
  expect(faultOfMovingTo('2026-06-03')).toBe('future');
  expect(faultOfMovingTo('2025-11-29')).toBe('past');
  expect(faultOfMovingTo('2026-03-01')).toBe('locked');
  expect(faultOfMovingTo('2026-03-01', { canEditLocked: true })).toBe(undefined);
  expect(faultOfMovingTo('2026-02-15')).toBe('closed');
  expect(faultOfMovingTo('2026-02-15', { canEditLocked: true })).toBe('closed');
  const night = {
    ...stored,
    RoundedDateTimeIn: `${monday}T22:00:00`,
    RoundedDateTimeOut: '2026-03-03T06:00:00',
  };
  const move = { from: monday, to: '2026-03-10', dayName: (day: string) => day.slice(8) };
  const prefix = 'vandrel.app.time.card.move';
  expect(entryMoveText(night, move)).toEqual({
    key: `${prefix}.entry.text`,
    args: ['02 – 03', '10 – 11'],
  });
  expect(dayMoveText([stored], move)).toEqual({
    key: `${prefix}.day.one`,
    args: ['1', '02', '10'],
  });
  expect(dayMoveText([stored, night], move).key).toBe(`${prefix}.day.severalOverNight`);
});
