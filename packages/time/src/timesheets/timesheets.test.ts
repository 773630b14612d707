import { addDays } from '@vandrel/core/day';
import { pickBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { entryFormats, entryTypes, payTypes } from '../codes/codes';
import type { ScheduleDetail } from '../operations/schedule-detail';
import type { TimeCardShift } from '../time-cards/time-cards';
import {
  type AutofillDays,
  autofillFromPeriod,
  autofillFromSchedule,
  closedFields,
  type EntryFields,
  faultsOf,
  payTypesOn,
  secondsOf,
  type TimesheetPayType,
  timesOf,
  workedSeconds,
} from './timesheets';

const { STARTSTOP, HOURSENTRY, HOURSSTART } = entryFormats;
const monday = '2026-03-09';
const tuesday = '2026-03-10';
const friday = '2026-03-13';
const saturday = '2026-03-14';

/** An entry that the employee has typed, as the service sends it. */
const typedEntry = {
  PayTypeID: payTypes.WORK,
  IsWorkType: true,
  TimeSheetSubmissionIn: true,
  HasTypeAccess: true,
  IsLocked: false,
  MgrApprovedShift: false,
  IsCallBack: false,
  MissingPunchTypeIn: 0,
  MissingPunchTypeOut: 0,
  TimeSlicePreIDIn: 1,
  TimeSlicePreIDOut: 2,
  TransactionSourceIn: 1,
  TransactionSourceOut: 1,
};
const punched = { TimeSheetSubmissionIn: false };
const automatic = { TransactionSourceIn: 0, TransactionSourceOut: 0 };
const all = 'in out hours paytype org note totalHours delete';
const details = 'paytype org note totalHours delete';

test.each<{ what: string; changes?: object; format?: 0 | 1 | 2; rules?: object; closed: string }>([
  { what: 'that the employee has typed', closed: '' },
  { what: 'on a locked day', changes: { IsLocked: true }, closed: all },
  {
    what: 'of a kind that the employee may not enter',
    changes: { HasTypeAccess: false },
    format: HOURSENTRY,
    closed: all,
  },
  { what: 'that a manager has approved', changes: { MgrApprovedShift: true }, closed: all },
  {
    what: 'that is approved, if those can be changed',
    changes: { MgrApprovedShift: true },
    rules: { AllowMgrApprovedPunchEdit: true },
    closed: 'delete',
  },
  { what: 'that was punched', changes: punched, closed: all },
  {
    what: 'that was punched, if those can be changed',
    changes: punched,
    rules: { AllowNonTimesheetPunchEdit: true },
    closed: '',
  },
  {
    what: 'that was punched, without its end',
    changes: { ...punched, MissingPunchTypeOut: 2 },
    closed: `in ${details}`,
  },
  {
    what: 'that was punched, without its start',
    changes: { ...punched, MissingPunchTypeIn: 1 },
    closed: `out hours ${details}`,
  },
  {
    what: 'that is still going on',
    changes: { ...punched, TimeSlicePreIDOut: 0 },
    format: HOURSSTART,
    closed: `in ${details}`,
  },
  { what: 'that is a callback', changes: { IsCallBack: true }, closed: all },
  { what: 'with punches that the service has created', changes: automatic, closed: all },
  {
    what: 'that was typed as hours only',
    changes: automatic,
    format: HOURSENTRY,
    closed: 'in out',
  },
  {
    what: 'that is a meal, typed as hours only',
    changes: { ...automatic, PayTypeID: payTypes.MEAL },
    format: HOURSENTRY,
    closed: all,
  },
  {
    what: 'with a typed start',
    changes: { TransactionSourceOut: 0 },
    format: HOURSSTART,
    closed: 'out hours',
  },
])(
  'Disables the right fields for an entry $what: $changes',
  ({ changes = {}, format = STARTSTOP, rules = {}, closed }) => {
    const fields = closedFields({ ...typedEntry, ...changes } as TimeCardShift, format, rules);
    const closedNames = Object.keys(pickBy(fields, Boolean));
    const expectedNames = closed === '' ? [] : closed.split(' ');
    expect(closedNames.sort()).toEqual(expectedNames.sort());
  },
);

const type = (PayTypeID: number, more: Partial<TimesheetPayType> = {}): TimesheetPayType => ({
  PayTypeID,
  PayTypeName: `${PayTypeID}`,
  StartDateTime: '2020-01-01T00:00:00',
  EndDateTime: '2099-12-31T23:59:59',
  IsWorkType: true,
  IsOvertimeType: false,
  IsLLRequired: false,
  ...more,
});
const { WORK, REGULAR, OVERTIME, MEAL, BREAK, TRANSFER, VACATION, SICK } = payTypes;
const companyTypes = [
  type(WORK),
  type(REGULAR),
  type(OVERTIME, { IsOvertimeType: true }),
  type(MEAL),
  type(BREAK),
  type(VACATION, { IsWorkType: false }),
  type(SICK, { IsWorkType: false, StartDateTime: '2026-03-10T00:00:00' }),
];
const preferences = {
  EntryFormatType: STARTSTOP,
  EntryType: entryTypes.BOTH,
  HasRegOTEntry: false,
  ActionSection: '',
  WorkTimeSheetSubmitEnabled: true,
  NonWorkTimeSheetSubmitEnabled: true,
  LunchAllowed: false,
  BreakAllowed: false,
};
test.each<{ what: string; preferenceChanges?: object; types: number[] }>([
  { what: 'usually', types: [WORK, VACATION] },
  {
    what: 'with overtime',
    preferenceChanges: { HasRegOTEntry: true },
    types: [WORK, REGULAR, OVERTIME, VACATION],
  },
  {
    what: 'with meals and breaks',
    preferenceChanges: { LunchAllowed: true, BreakAllowed: true },
    types: [WORK, MEAL, BREAK, VACATION],
  },
  {
    what: 'with breaks, but no times',
    preferenceChanges: { BreakAllowed: true, EntryFormatType: HOURSENTRY },
    types: [WORK, VACATION],
  },
  { what: 'for work only', preferenceChanges: { EntryType: entryTypes.WORKONLY }, types: [WORK] },
  {
    what: 'for time off only',
    preferenceChanges: { WorkTimeSheetSubmitEnabled: false },
    types: [VACATION],
  },
])('Offers the right types of entries: $what', ({ preferenceChanges = {}, types }) => {
  const offered = payTypesOn(monday, companyTypes, { ...preferences, ...preferenceChanges });
  expect(offered.map(({ PayTypeID }) => PayTypeID)).toEqual(types);
});

const fields: EntryFields = {
  payType: WORK,
  start: '',
  end: '',
  hours: '',
  note: '',
  LaborLevelDetailID: 3,
  JobCostingDetailID: -1,
  LaborDistributionDetailID: -1,
};
test.each<
  [
    start: string,
    end: string,
    hours: string,
    format: 0 | 1 | 2,
    seconds: number | undefined,
    endTime: string,
  ]
>([
  ['09:00', '17:30', '', STARTSTOP, 30_600, '2026-03-09T17:30:00'],
  ['16:00', '00:00', '', STARTSTOP, 28_800, '2026-03-10T00:00:00'],
  ['22:00', '06:00', '', STARTSTOP, 28_800, '2026-03-10T06:00:00'],
  ['09:00', 'late', '', STARTSTOP, undefined, ''],
  ['', '', '1.5', HOURSENTRY, 5400, ''],
  ['22:00', '', '8:00', HOURSSTART, 28_800, '2026-03-10T06:00:00'],
])(
  'Calculates the length of an entry from %s to "%s", or with "%s" hours',
  (start, end, hours, format, seconds, endTime) => {
    const entered = { ...fields, start, end, hours };
    expect(secondsOf(entered, format)).toEqual(seconds);
    expect(timesOf(entered, { day: monday, format }).ActualDateTimeOut).toEqual(endTime);
  },
);

test.each([
  ['2026-03-06', 8],
  ['2026-03-07', 7],
  ['2026-10-31', 9],
])(
  'In the night of %s, a shift from 10 PM to 6 AM counts as %i hours, typed or copied',
  (day, hours) => {
    const entered = { ...fields, start: '22:00', end: '06:00' };
    expect(workedSeconds(entered, { day, format: STARTSTOP })).toBe(hours * 3600);

    const shiftOfLastWeek = {
      ...typedEntry,
      ApplyToDate: `${addDays(day, -7)}T00:00:00`,
      ActualDateTimeIn: `${addDays(day, -7)}T22:00:00`,
      ActualDateTimeOut: `${addDays(day, -6)}T06:00:00`,
      TimeDurationSeconds: 8 * 3600,
    } as TimeCardShift;
    const freeDays = { ...days, isOpen: () => true, isTaken: () => false };
    const { autofillShifts } = autofillFromPeriod([shiftOfLastWeek], 7, freeDays);
    expect(autofillShifts.map((one) => one.TimeDurationSeconds)).toEqual([hours * 3600]);
  },
);

/** A saved night shift. Its times have seconds, as they were punched. */
const night = ['09T22:00:20', '10T06:00:40'] as const;
test.each<{
  what: string;
  day: string;
  savedTimes: readonly [start: string, end: string];
  changes: Partial<EntryFields>;
  sentTimes: [start: string, end: string];
}>([
  {
    what: 'a later start after midnight',
    day: tuesday,
    savedTimes: night,
    changes: { start: '00:30' },
    sentTimes: ['10T00:30:00', '10T06:00:40'],
  },
  {
    what: 'the same for an entry that is listed under the day before',
    day: monday,
    savedTimes: night,
    changes: { start: '00:30' },
    sentTimes: ['10T00:30:00', '10T06:00:40'],
  },
  {
    what: 'both times, still at night',
    day: tuesday,
    savedTimes: night,
    changes: { start: '23:00', end: '07:00' },
    sentTimes: ['09T23:00:00', '10T07:00:00'],
  },
  {
    what: 'work by day instead',
    day: tuesday,
    savedTimes: night,
    changes: { start: '09:00', end: '17:00' },
    sentTimes: ['10T09:00:00', '10T17:00:00'],
  },
  {
    what: 'an earlier start before midnight',
    day: tuesday,
    savedTimes: ['10T00:30:00', '10T06:00:00'],
    changes: { start: '22:00' },
    sentTimes: ['09T22:00:00', '10T06:00:00'],
  },
  {
    what: 'work at night instead',
    day: monday,
    savedTimes: ['09T06:00:00', '09T14:00:00'],
    changes: { start: '22:00', end: '07:00' },
    sentTimes: ['09T22:00:00', '10T07:00:00'],
  },
  {
    what: 'a clock-out that was missing',
    day: tuesday,
    savedTimes: ['09T22:00:20', ''],
    changes: { end: '06:00' },
    sentTimes: ['09T22:00:20', '10T06:00:00'],
  },
  {
    what: 'a clock-in that was missing',
    day: tuesday,
    savedTimes: ['', '10T06:00:40'],
    changes: { start: '22:00' },
    sentTimes: ['09T22:00:00', '10T06:00:40'],
  },
])('Saves corrected times on the right dates: $what', ({ day, savedTimes, changes, sentTimes }) => {
  const [savedStart, savedEnd] = savedTimes;
  const initialTimes = {
    ActualDateTimeIn: savedStart && `2026-03-${savedStart}`,
    ActualDateTimeOut: savedEnd && `2026-03-${savedEnd}`,
  };
  const savedFields = { ...fields, start: savedStart.slice(3, 8), end: savedEnd.slice(3, 8) };
  const times = timesOf({ ...savedFields, ...changes }, { day, format: STARTSTOP, initialTimes });
  expect(times).toEqual({
    ActualDateTimeIn: `2026-03-${sentTimes[0]}`,
    ActualDateTimeOut: `2026-03-${sentTimes[1]}`,
  });
});

test.each<{ what: string; entered: Partial<EntryFields>; rules?: object; faults?: object }>([
  { what: 'that is complete', entered: { start: '09:00', end: '10:00' } },
  { what: 'without an end', entered: { start: '09:00' }, faults: { end: 'timeMissing' } },
  {
    what: 'that ends when it begins',
    entered: { start: '09:00', end: '09:00' },
    faults: { end: 'length' },
  },
  {
    what: 'with too many hours',
    entered: { hours: '25' },
    rules: { format: HOURSENTRY },
    faults: { hours: 'hours' },
  },
  {
    what: 'with a pay type that needs a department',
    entered: { start: '09:00', end: '10:00', payType: MEAL, LaborLevelDetailID: -1 },
    faults: { org: 'org' },
  },
  {
    what: 'without a pay type',
    entered: { start: '09:00', end: '10:00', payType: -1 },
    faults: { payType: 'payType' },
  },
  {
    what: 'with the pay type -1, if the company has one',
    entered: { start: '09:00', end: '10:00', payType: -1 },
    rules: { types: [type(-1)] },
  },
  {
    what: 'that was changed without a required note',
    entered: { start: '09:00', end: '10:00' },
    rules: { isNoteRequired: true },
    faults: { note: 'noteMissing' },
  },
  {
    what: 'with HTML in its note',
    entered: { start: '09:00', end: '10:00', note: '<b>' },
    faults: { note: 'note' },
  },
])('Validates an entry: $what', ({ entered, rules = {}, faults = {} }) => {
  const types = [type(WORK), type(MEAL, { IsLLRequired: true })];
  const found = faultsOf({ ...fields, ...entered }, { format: STARTSTOP, types, ...rules });
  expect(found).toEqual(faults);
});

const days: AutofillDays = {
  isOpen: (day) => day < saturday,
  isTaken: (day) => day === tuesday,
  typesOn: () => [type(WORK)],
};
const plannedShift = (day: string, from: string, to: string, PayTypeID: number = WORK) =>
  ({
    StartDateTime: `${day}T${from}:00Z`,
    EndDateTime: `${day}T${to}:00Z`,
    DurationSeconds: 3600,
    PayTypeID,
    LaborLevelHierarchyIDs: [1, 2],
    JobCostingID: -1,
    LaborDistributionID: -1,
  }) as ScheduleDetail;

test('Filling in a timesheet from the schedule uses only free days and reports what can’t be entered', () => {
  const { autofillShifts, warningDates, ...result } = autofillFromSchedule(
    [
      plannedShift(friday, '13:00', '17:00'),
      plannedShift(friday, '09:00', '12:00'),
      plannedShift(friday, '12:00', '13:00', MEAL),
      plannedShift(friday, '14:00', '15:00', TRANSFER),
      plannedShift(monday, '09:00', '12:00', OVERTIME),
      plannedShift(tuesday, '09:00', '12:00'),
      plannedShift(saturday, '09:00', '12:00'),
    ],
    days,
  );
  const unit = { LLDetailID1: 1, LLDetailID2: 2, LLDetailID3: 0 };
  expect(autofillShifts).toMatchObject([
    { ActualDateTimeIn: `${friday}T09:00:00`, ...unit },
    { ActualDateTimeIn: `${friday}T13:00:00`, ...unit },
  ]);
  expect([...warningDates]).toEqual([monday, tuesday]);
  expect(result).toMatchObject({
    hasSourceData: true,
    invalidPayType: true,
    hasApprovedOrNonWorkShifts: true,
  });
});

test('Copying last week’s entries moves them by seven days, without time off and incomplete entries', () => {
  const entry = (day: string, start: string, end: string, more: Partial<TimeCardShift> = {}) =>
    ({
      ...typedEntry,
      ApplyToDate: `${day}T00:00:00`,
      ActualDateTimeIn: start,
      ActualDateTimeOut: end,
      ...more,
    }) as TimeCardShift;
  const { autofillShifts, skippedNonWork, warningDates } = autofillFromPeriod(
    [
      entry('2026-03-02', '2026-03-02T22:00:00', '2026-03-03T06:00:00'),
      entry('2026-03-05', '2026-03-05T09:00:00', '2026-03-05T17:00:00', { IsWorkType: false }),
      entry('2026-03-06', '2026-03-06T09:00:00', '', { MissingPunchTypeOut: 2 }),
    ],
    7,
    days,
  );
  expect(autofillShifts).toMatchObject([
    {
      ApplyToDate: monday,
      ActualDateTimeIn: `${monday}T22:00:00`,
      ActualDateTimeOut: `${tuesday}T06:00:00`,
    },
  ]);
  expect(skippedNonWork).toBe(true);
  expect([...warningDates]).toEqual(['2026-03-12']);
});
