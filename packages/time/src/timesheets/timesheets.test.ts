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

test.each<[what: string, shift: object, format: 0 | 1 | 2, rules: object, closed: string]>([
  ['that the employee has typed', {}, STARTSTOP, {}, ''],
  ['on a locked day', { IsLocked: true }, STARTSTOP, {}, all],
  ['of a kind that the employee may not enter', { HasTypeAccess: false }, HOURSENTRY, {}, all],
  ['that a manager has approved', { MgrApprovedShift: true }, STARTSTOP, {}, all],
  [
    'that is approved, if those can be changed',
    { MgrApprovedShift: true },
    STARTSTOP,
    { AllowMgrApprovedPunchEdit: true },
    'delete',
  ],
  ['that was punched', punched, STARTSTOP, {}, all],
  [
    'that was punched, if those can be changed',
    punched,
    STARTSTOP,
    { AllowNonTimesheetPunchEdit: true },
    '',
  ],
  [
    'that was punched, without its end',
    { ...punched, MissingPunchTypeOut: 2 },
    STARTSTOP,
    {},
    `in ${details}`,
  ],
  [
    'that was punched, without its start',
    { ...punched, MissingPunchTypeIn: 1 },
    STARTSTOP,
    {},
    `out hours ${details}`,
  ],
  ['that is still going on', { ...punched, TimeSlicePreIDOut: 0 }, HOURSSTART, {}, `in ${details}`],
  ['that is a callback', { IsCallBack: true }, STARTSTOP, {}, all],
  ['with punches that the service has created', automatic, STARTSTOP, {}, all],
  ['that was typed as hours only', automatic, HOURSENTRY, {}, 'in out'],
  [
    'that is a meal, typed as hours only',
    { ...automatic, PayTypeID: payTypes.MEAL },
    HOURSENTRY,
    {},
    all,
  ],
  ['with a typed start', { TransactionSourceOut: 0 }, HOURSSTART, {}, 'out hours'],
])('Disables the right fields for an entry %s: "%s"', (_what, shift, format, rules, closed) => {
  const fields = closedFields({ ...typedEntry, ...shift } as TimeCardShift, format, rules);
  const closedNames = Object.keys(pickBy(fields, Boolean));
  const expectedNames = closed === '' ? [] : closed.split(' ');
  expect(closedNames.sort()).toEqual(expectedNames.sort());
});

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
test.each<[what: string, more: object, types: number[]]>([
  ['usually', {}, [WORK, VACATION]],
  ['with overtime', { HasRegOTEntry: true }, [WORK, REGULAR, OVERTIME, VACATION]],
  [
    'with meals and breaks',
    { LunchAllowed: true, BreakAllowed: true },
    [WORK, MEAL, BREAK, VACATION],
  ],
  [
    'with breaks, but no times',
    { BreakAllowed: true, EntryFormatType: HOURSENTRY },
    [WORK, VACATION],
  ],
  ['for work only', { EntryType: entryTypes.WORKONLY }, [WORK]],
  ['for time off only', { WorkTimeSheetSubmitEnabled: false }, [VACATION]],
])('Offers the right types of entries: %s', (_what, more, types) => {
  const offered = payTypesOn(monday, companyTypes, { ...preferences, ...more });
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
test.each<
  [
    what: string,
    day: string,
    saved: readonly [start: string, end: string],
    changes: Partial<EntryFields>,
    sent: [start: string, end: string],
  ]
>([
  [
    'a later start after midnight',
    tuesday,
    night,
    { start: '00:30' },
    ['10T00:30:00', '10T06:00:40'],
  ],
  [
    'the same for an entry that is listed under the day before',
    monday,
    night,
    { start: '00:30' },
    ['10T00:30:00', '10T06:00:40'],
  ],
  [
    'both times, still at night',
    tuesday,
    night,
    { start: '23:00', end: '07:00' },
    ['09T23:00:00', '10T07:00:00'],
  ],
  [
    'work by day instead',
    tuesday,
    night,
    { start: '09:00', end: '17:00' },
    ['10T09:00:00', '10T17:00:00'],
  ],
  [
    'an earlier start before midnight',
    tuesday,
    ['10T00:30:00', '10T06:00:00'],
    { start: '22:00' },
    ['09T22:00:00', '10T06:00:00'],
  ],
  [
    'work at night instead',
    monday,
    ['09T06:00:00', '09T14:00:00'],
    { start: '22:00', end: '07:00' },
    ['09T22:00:00', '10T07:00:00'],
  ],
  [
    'a clock-out that was missing',
    tuesday,
    ['09T22:00:20', ''],
    { end: '06:00' },
    ['09T22:00:20', '10T06:00:00'],
  ],
  [
    'a clock-in that was missing',
    tuesday,
    ['', '10T06:00:40'],
    { start: '22:00' },
    ['09T22:00:00', '10T06:00:40'],
  ],
])('Saves corrected times on the right dates: %s', (_what, day, saved, changes, sent) => {
  const [savedStart, savedEnd] = saved;
  const given = {
    ActualDateTimeIn: savedStart && `2026-03-${savedStart}`,
    ActualDateTimeOut: savedEnd && `2026-03-${savedEnd}`,
  };
  const savedFields = { ...fields, start: savedStart.slice(3, 8), end: savedEnd.slice(3, 8) };
  const times = timesOf({ ...savedFields, ...changes }, { day, format: STARTSTOP, given });
  expect(times).toEqual({
    ActualDateTimeIn: `2026-03-${sent[0]}`,
    ActualDateTimeOut: `2026-03-${sent[1]}`,
  });
});

test.each<[what: string, entered: Partial<EntryFields>, rules: object, faults: object]>([
  ['that is complete', { start: '09:00', end: '10:00' }, {}, {}],
  ['without an end', { start: '09:00' }, {}, { end: 'timeMissing' }],
  ['that ends when it begins', { start: '09:00', end: '09:00' }, {}, { end: 'length' }],
  ['with too many hours', { hours: '25' }, { format: HOURSENTRY }, { hours: 'hours' }],
  [
    'with a pay type that needs a department',
    { start: '09:00', end: '10:00', payType: MEAL, LaborLevelDetailID: -1 },
    {},
    { org: 'org' },
  ],
  ['without a pay type', { start: '09:00', end: '10:00', payType: -1 }, {}, { payType: 'payType' }],
  [
    'with the pay type -1, if the company has one',
    { start: '09:00', end: '10:00', payType: -1 },
    { types: [type(-1)] },
    {},
  ],
  [
    'that was changed without a required note',
    { start: '09:00', end: '10:00' },
    { isNoteRequired: true },
    { note: 'noteMissing' },
  ],
  ['with HTML in its note', { start: '09:00', end: '10:00', note: '<b>' }, {}, { note: 'note' }],
])('Validates an entry: %s', (_what, entered, rules, faults) => {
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
