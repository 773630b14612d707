import { addDays } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { entryFormats, entryTypes, payTypes } from '../codes/codes';
import type { ScheduleDetail } from '../operations/schedule-detail';
import type { TimeCardShift } from '../time-cards/time-cards';
import {
  type AutofillDays,
  autofillFromPeriod,
  autofillFromSchedule,
  type ClosedFields,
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

const typed = {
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
const made = { TransactionSourceIn: 0, TransactionSourceOut: 0 };
const all = 'in out hours paytype org note totalHours delete';
const details = 'paytype org note totalHours delete';

test.each<[what: string, shift: object, format: 0 | 1 | 2, rules: object, closed: string]>([
  ['typed by hand', {}, STARTSTOP, {}, ''],
  ['on a locked day', { IsLocked: true }, STARTSTOP, {}, all],
  ['of a kind that its person may not enter', { HasTypeAccess: false }, HOURSENTRY, {}, all],
  ['approved by a manager', { MgrApprovedShift: true }, STARTSTOP, {}, all],
  [
    'approved, where that can be changed',
    { MgrApprovedShift: true },
    STARTSTOP,
    { AllowMgrApprovedPunchEdit: true },
    'delete',
  ],
  ['punched', punched, STARTSTOP, {}, all],
  [
    'punched, where that can be typed over',
    punched,
    STARTSTOP,
    { AllowNonTimesheetPunchEdit: true },
    '',
  ],
  [
    'punched, without its end',
    { ...punched, MissingPunchTypeOut: 2 },
    STARTSTOP,
    {},
    `in ${details}`,
  ],
  [
    'punched, without its start',
    { ...punched, MissingPunchTypeIn: 1 },
    STARTSTOP,
    {},
    `out hours ${details}`,
  ],
  ['still running', { ...punched, TimeSlicePreIDOut: 0 }, HOURSSTART, {}, `in ${details}`],
  ['a callback', { IsCallBack: true }, STARTSTOP, {}, all],
  ['with times that the service has made', made, STARTSTOP, {}, all],
  ['typed as hours alone', made, HOURSENTRY, {}, 'in out'],
  ['a meal of hours alone', { ...made, PayTypeID: payTypes.MEAL }, HOURSENTRY, {}, all],
  ['with a start that was typed', { TransactionSourceOut: 0 }, HOURSSTART, {}, 'out hours'],
])('Disables the right fields for an entry %s: "%s"', (_what, shift, format, rules, closed) => {
  const fields = closedFields({ ...typed, ...shift } as TimeCardShift, format, rules);
  const found = Object.keys(fields).filter((field) => fields[field as keyof ClosedFields]);
  expect(found.sort()).toEqual(closed.split(' ').filter(Boolean).sort());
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
const known = [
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
  ['for work alone', { EntryType: entryTypes.WORKONLY }, [WORK]],
  ['for time off alone', { WorkTimeSheetSubmitEnabled: false }, [VACATION]],
])('Offers the right types of entries: %s', (_what, more, types) => {
  expect(
    payTypesOn('2026-03-09', known, { ...preferences, ...more }).map((one) => one.PayTypeID),
  ).toEqual(types);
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
    until: string,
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
  (start, end, hours, format, seconds, until) => {
    const entered = { ...fields, start, end, hours };
    expect(secondsOf(entered, format)).toEqual(seconds);
    expect(timesOf(entered, { day: monday, format }).ActualDateTimeOut).toEqual(until);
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
    const before = {
      ...typed,
      ApplyToDate: `${addDays(day, -7)}T00:00:00`,
      TimeDurationSeconds: 28_800,
    };
    const times = {
      ActualDateTimeIn: `${addDays(day, -7)}T22:00:00`,
      ActualDateTimeOut: `${addDays(day, -6)}T06:00:00`,
    };
    const { autofillShifts } = autofillFromPeriod([{ ...before, ...times } as TimeCardShift], 7, {
      ...days,
      isOpen: () => true,
      isTaken: () => false,
    });
    expect(autofillShifts.map((one) => one.TimeDurationSeconds)).toEqual([hours * 3600]);
  },
);

const night = ['09T22:00:20', '10T06:00:40'] as const;
test.each<
  [
    what: string,
    day: string,
    stored: readonly [string, string],
    typed: Partial<EntryFields>,
    sent: string[],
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
    'the same under the day before',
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
])('Saves corrected times on the right dates: %s', (_what, day, [from, to], typed, sent) => {
  const given = {
    ActualDateTimeIn: from && `2026-03-${from}`,
    ActualDateTimeOut: to && `2026-03-${to}`,
  };
  const entered = { ...fields, start: from.slice(3, 8), end: to.slice(3, 8), ...typed };
  const times = timesOf(entered, { day, format: STARTSTOP, given });
  expect([times.ActualDateTimeIn, times.ActualDateTimeOut]).toEqual(
    sent.map((time) => `2026-03-${time}`),
  );
});

test.each<[what: string, entered: Partial<EntryFields>, rules: object, faults: object]>([
  ['complete', { start: '09:00', end: '10:00' }, {}, {}],
  ['without an end', { start: '09:00' }, {}, { end: 'timeMissing' }],
  ['that ends when it begins', { start: '09:00', end: '09:00' }, {}, { end: 'length' }],
  ['with too many hours', { hours: '25' }, { format: HOURSENTRY }, { hours: 'hours' }],
  [
    'of a kind that needs a department',
    { start: '09:00', end: '10:00', payType: MEAL, LaborLevelDetailID: -1 },
    {},
    { org: 'org' },
  ],
  ['of no kind', { start: '09:00', end: '10:00', payType: -1 }, {}, { payType: 'payType' }],
  [
    'of work that is known as -1',
    { start: '09:00', end: '10:00', payType: -1 },
    { types: [type(-1)] },
    {},
  ],
  [
    'that was changed without a reason',
    { start: '09:00', end: '10:00' },
    { isNoteRequired: true },
    { note: 'noteMissing' },
  ],
  ['with markup in its note', { start: '09:00', end: '10:00', note: '<b>' }, {}, { note: 'note' }],
])('Validates an entry: %s', (_what, entered, rules, faults) => {
  const types = [type(WORK), type(MEAL, { IsLLRequired: true })];
  expect(faultsOf({ ...fields, ...entered }, { format: STARTSTOP, types, ...rules })).toEqual(
    faults,
  );
});

const days: AutofillDays = {
  isOpen: (day) => day < saturday,
  isTaken: (day) => day === tuesday,
  typesOn: () => known.slice(0, 1),
};
const planned = (day: string, from: string, to: string, PayTypeID: number = WORK) =>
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
      planned(friday, '13:00', '17:00'),
      planned(friday, '09:00', '12:00'),
      planned(friday, '12:00', '13:00', MEAL),
      planned(friday, '14:00', '15:00', TRANSFER),
      planned(monday, '09:00', '12:00', OVERTIME),
      planned(tuesday, '09:00', '12:00'),
      planned(saturday, '09:00', '12:00'),
    ],
    days,
  );
  expect(
    autofillShifts.map((one) => [one.ActualDateTimeIn, one.LLDetailID2, one.LLDetailID3]),
  ).toEqual([
    [`${friday}T09:00:00`, 2, 0],
    [`${friday}T13:00:00`, 2, 0],
  ]);
  expect([...warningDates]).toEqual([monday, tuesday]);
  expect(result).toMatchObject({
    hasSourceData: true,
    invalidPayType: true,
    hasApprovedOrNonWorkShifts: true,
  });
});

test('Copying last week’s entries moves them by seven days, without time off and incomplete entries', () => {
  const worked = (day: string, start: string, end: string, more: Partial<TimeCardShift> = {}) =>
    ({
      ...typed,
      ApplyToDate: `${day}T00:00:00`,
      ActualDateTimeIn: start,
      ActualDateTimeOut: end,
      ...more,
    }) as TimeCardShift;
  const { autofillShifts, skippedNonWork, warningDates } = autofillFromPeriod(
    [
      worked('2026-03-02', '2026-03-02T22:00:00', '2026-03-03T06:00:00'),
      worked('2026-03-05', '2026-03-05T09:00:00', '2026-03-05T17:00:00', { IsWorkType: false }),
      worked('2026-03-06', '2026-03-06T09:00:00', '', { MissingPunchTypeOut: 2 }),
    ],
    7,
    days,
  );
  expect(
    autofillShifts.map((one) => [one.ApplyToDate, one.ActualDateTimeIn, one.ActualDateTimeOut]),
  ).toEqual([[monday, `${monday}T22:00:00`, `${tuesday}T06:00:00`]]);
  expect([skippedNonWork, ...warningDates]).toEqual([true, '2026-03-12']);
});
