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
  newEntryFields,
  newPunchesOf,
  nonWorkOf,
  punchesOf,
  repeatedDays,
} from './entry';
import { dayMoveText, entryMoveText, moveFault } from './move';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, END_BREAK, TRANSFER } = punchTypes;
const monday = '2026-03-02';
const usualHours = { DefaultStart: '2000-01-01T08:00:00', DefaultShiftLengthSecs: 8 * 3600 };
const newEntryWith = (more: Partial<EntryFields> = {}): EntryFields => ({
  ...newEntryFields(monday, usualHours),
  ...more,
});
const locks = {
  TimeCardClosedThru: '2026-02-15T23:59:59',
  TimeCardLockedThru: '2026-03-01T23:59:59',
};
const rules = { locks, canEditLocked: false, isNoteRequired: false };

const savedEntry: AdminShift = {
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
const entryWithoutOutPunch: AdminShift = {
  ...savedEntry,
  TimeSlicePreIDOut: 0,
  RoundedDateTimeOut: null,
  ShiftActualDateTimeOut: undefined,
  HasMissingPunchShiftOutType: true,
};

test('Both punches are sent with their ids, and the unchanged one keeps its seconds, note and approval', () => {
  const [first, last] = punchesOf({ ...fieldsOf(savedEntry), outTime: '12:15' }, savedEntry);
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
  const opened = fieldsOf(savedEntry, {
    TimeDurationType: durationTypes.MINUTES,
  } as TimePreference);
  const otherDepartment = { LaborLevelDetailID: 13 };
  const approvals = (changes: Partial<EntryFields>, entry = savedEntry) => {
    const punches = punchesOf({ ...opened, ...changes }, entry);
    return punches.map(({ SupervisorApprovedIn }) => SupervisorApprovedIn);
  };
  expect(approvals(otherDepartment)).toEqual([false, false]);
  expect(approvals({ ...otherDepartment, inNote: 'Helped out' })).toEqual([false, false]);
  expect(approvals(otherDepartment, { ...savedEntry, IsApproved: true })).toEqual([true, true]);
  expect(approvals({ ...otherDepartment, outTime: '12:15' })).toEqual([true, true]);
});

test('A missing punch can stay empty, and is sent as a new punch once it is entered', () => {
  const fields = fieldsOf(entryWithoutOutPunch);
  expect(faultsOf(fields, { ...rules, entry: entryWithoutOutPunch })).toEqual({});
  expect(faultsOf(fields, { ...rules, entry: entryWithoutOutPunch, punch: 'out' })).toEqual({
    outTime: 'time',
  });
  expect(
    punchesOf(fields, entryWithoutOutPunch).map(({ TimeSlicePreId }) => TimeSlicePreId),
  ).toEqual([41]);
  expect(punchesOf({ ...fields, outTime: '16:30' }, entryWithoutOutPunch)).toMatchObject([
    { TimeSlicePreId: 41, TransactionType: CLOCK_IN },
    { TimeSlicePreId: 0, TransactionType: CLOCK_OUT },
  ]);
  expect(faultsOf(newEntryWith({ outTime: '' }), rules)).toEqual({ outTime: 'time' });
});

test('The department after a transfer punch comes from the next entry', () => {
  const transferred = { ...savedEntry, PunchTypeOut: TRANSFER };
  const nextEntry = {
    ...savedEntry,
    LaborLevels: [{ LLDetailID: 13, OrdinalPosition: 2, IsUnassigned: false }],
  };
  expect(punchesOf(fieldsOf(transferred), transferred, nextEntry)).toMatchObject([
    { LaborLevelDetailID: 12 },
    { LaborLevelDetailID: 13 },
  ]);
});

test('An employee at work can get a forgotten in punch, but all other entries need an end', () => {
  const present = newEntryWith({ inDay: today(), outDay: today(), outTime: '' });
  expect(faultsOf(present, rules)).toEqual({});
  expect(newPunchesOf(present)).toHaveLength(1);
  const onAnotherDay = newEntryWith({ outTime: '' });
  expect(faultsOf(onAnotherDay, rules).outTime).toBe('time');
  const repeated = { ...present, repeat: '2' };
  expect(faultsOf(repeated, rules).outTime).toBe('time');
});

test('A new entry that starts at 10 PM ends the next morning', () => {
  const night = newEntryFields(monday, { ...usualHours, DefaultStart: '2000-01-01T22:00:00' });
  expect(night.outDay).toBe('2026-03-03');
  expect(night.outTime).toBe('06:00');
  expect(repeatedDays('', newEntryWith({ repeat: '2' }))).toEqual([]);
});

test('A night shift is repeated on weekdays into the next morning, even when the clocks change', () => {
  const entry = newEntryWith({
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

test.each<{ what: string; fields: Partial<EntryFields>; ruleChanges: object; faults: object }>([
  {
    what: 'equal times',
    fields: { outTime: '08:00' },
    ruleChanges: {},
    faults: { outTime: 'order' },
  },
  { what: 'a minute later', fields: { outTime: '08:01' }, ruleChanges: {}, faults: {} },
  {
    what: 'the next day',
    fields: { inTime: '20:00', outDay: '2026-03-03', outTime: '02:00' },
    ruleChanges: {},
    faults: {},
  },
  {
    what: 'more than a day',
    fields: { outDay: '2026-03-04' },
    ruleChanges: {},
    faults: { outDay: 'tooLong' },
  },
  { what: 'no date', fields: { inDay: '' }, ruleChanges: {}, faults: { inDay: 'day' } },
  {
    what: 'another year by mistake',
    fields: { inDay: '2062-03-02', outDay: '2062-03-02' },
    ruleChanges: {},
    faults: { inDay: 'farOff' },
  },
  { what: 'no time', fields: { inTime: '' }, ruleChanges: {}, faults: { inTime: 'time' } },
  {
    what: 'a locked day',
    fields: { inDay: '2026-03-01', outDay: '2026-03-01' },
    ruleChanges: {},
    faults: { inDay: 'locked' },
  },
  {
    what: 'a locked day, with the right to edit it',
    fields: { inDay: '2026-03-01', outDay: '2026-03-01' },
    ruleChanges: { canEditLocked: true },
    faults: {},
  },
  {
    what: 'a closed day, with the same right',
    fields: { inDay: '2026-02-15', outDay: '2026-02-15' },
    ruleChanges: { canEditLocked: true },
    faults: { inDay: 'closed' },
  },
  {
    what: 'a required note is missing',
    fields: {},
    ruleChanges: { isNoteRequired: true },
    faults: { inNote: 'noteMissing' },
  },
  {
    what: 'the required note is at the out punch',
    fields: { outNote: 'Forgot' },
    ruleChanges: { isNoteRequired: true },
    faults: {},
  },
  {
    what: 'markup in a note',
    fields: { outNote: '<b>' },
    ruleChanges: {},
    faults: { outNote: 'note' },
  },
  { what: '92 more days', fields: { repeat: '92' }, ruleChanges: {}, faults: {} },
  {
    what: '93 more days',
    fields: { repeat: '93' },
    ruleChanges: {},
    faults: { repeat: 'repeatMost' },
  },
  {
    what: 'less than none',
    fields: { repeat: '-1' },
    ruleChanges: {},
    faults: { repeat: 'repeat' },
  },
  {
    what: 'time off without hours',
    fields: { payType: 20, hours: '' },
    ruleChanges: {},
    faults: { hours: 'hours' },
  },
])('Validates a new entry: $what', ({ fields, ruleChanges: more, faults }) => {
  expect(faultsOf(newEntryWith(fields), { ...rules, ...more })).toEqual(faults);
});

test('An older note in an invalid format doesn’t keep a punch from being corrected', () => {
  const entry = {
    ...savedEntry,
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
    ...savedEntry,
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
    newEntryWith({ payType: 20, inTime: '20:00', hours: '7.5' }),
  );
  expect(ActualDateTimeIn).toEqual(`${monday}T20:00:00`);
  expect(ActualDateTimeOut).toBe('2026-03-03T03:30:00');
});

test.each<{ change: string; fields: Partial<EntryFields>; isSaved: boolean }>([
  {
    change: 'the same, with a space after its note',
    fields: { outNote: 'Late bread ' },
    isSaved: true,
  },
  { change: 'another kind of punch', fields: { outType: CLOCK_OUT }, isSaved: false },
  { change: 'another note', fields: { inNote: 'Ovens' }, isSaved: false },
  { change: 'another unit', fields: { LaborLevelDetailID: 13 }, isSaved: false },
  { change: 'time off', fields: { payType: 20 }, isSaved: false },
])(
  'Checks after a lost response whether the entry was saved: $change',
  ({ fields, isSaved: isThere }) => {
    expect(isAsTyped(savedEntry, { ...fieldsOf(savedEntry), ...fields })).toBe(isThere);
  },
);

test('Hours of time off match regardless of the format in which they are typed', () => {
  const off = { ...savedEntry, IsWorkType: false, PayTypeId: 20, DurationSecs: 8400 };
  const matches = (hours: string) => isAsTyped(off, { ...fieldsOf(off), hours });
  expect(matches(fieldsOf(off).hours)).toBe(true);
  expect(matches('2:20')).toBe(true);
  expect(matches('2.25')).toBe(false);
});

test('The type of the out punch follows from the type of the in punch', () => {
  const outTypeAfter = (inType: PunchType) =>
    endProposal(newEntryWith({ inType }), newEntryWith({ inType: END_BREAK })).outType;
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
    ...savedEntry,
    RoundedDateTimeIn: `${monday}T22:00:00`,
    RoundedDateTimeOut: '2026-03-03T06:00:00',
  };
  const move = { from: monday, to: '2026-03-10', dayName: (day: string) => day.slice(8) };
  const prefix = 'vandrel.app.time.card.move';
  expect(entryMoveText(night, move)).toEqual({
    key: `${prefix}.entry.text`,
    args: ['02 – 03', '10 – 11'],
  });
  expect(dayMoveText([savedEntry], move)).toEqual({
    key: `${prefix}.day.one`,
    args: ['1', '02', '10'],
  });
  expect(dayMoveText([savedEntry, night], move).key).toBe(`${prefix}.day.severalOverNight`);
});
