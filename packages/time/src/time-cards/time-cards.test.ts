import { expect, test } from 'vitest';
import { lastSecond, midnight } from '../clock/clock';
import { compTimeStatuses, conversionTypes } from '../codes/codes';
import {
  approvalIdsToChange,
  approvalOf,
  type CompTimeRequest,
  compTimeOf,
  type TimeCardShift,
  timeCardRangeOf,
} from './time-cards';

const hour = 3600;
let id = 0;
const shift = (day: string, more: Partial<TimeCardShift> = {}) =>
  ({
    TimeSlicePostID: ++id,
    ApplyToDate: midnight(day),
    ActualDateTimeIn: `${day}T22:00:00`,
    RoundedDateTimeOut: `${day}T23:00:00`,
    IsFirstShiftOfDay: true,
    DailyRegularSecs: 8 * hour,
    DailyNonWorkSecs: 0,
    DailyOTSecs: 0,
    DailyUnpaidSecs: 0,
    ShiftOTSecs: 0,
    OvertimeDetails: [],
    EmpApprovedDay: false,
    MgrApprovedDay: false,
    ...more,
  }) as TimeCardShift;
const card = (TimeCardShifts: TimeCardShift[], PayAdjustments: any[] = []) => ({
  TimeCardShifts,
  PayAdjustments,
  RangeStartDate: '2026-03-02T00:00:00',
  RangeEndDate: '2026-03-08T00:00:00',
});
const thursday = '2026-03-05';
const friday = '2026-03-06';

test('A date range includes all its days and adds up daily totals and overtime only once', () => {
  const overtime = (OTName: string, OTSecs: number) => ({
    ShiftOTSecs: OTSecs,
    OvertimeDetails: [{ OTName, OTSecs }],
  });
  const { days, totals } = timeCardRangeOf(
    card(
      [
        shift(thursday, {
          DailyOTSecs: 3 * hour,
          DailyUnpaidSecs: hour,
          ...overtime('Overtime', hour),
        }),
        shift(thursday, { IsFirstShiftOfDay: false, ...overtime('Double time', 2 * hour) }),
        shift(friday, { DailyOTSecs: hour, ...overtime('Overtime', hour) }),
      ],
      [{ Amount: 0.1 }, { Amount: 0.2 }],
    ),
  );
  expect(days.map(({ day, shifts, total }) => [day.slice(8), shifts.length, total / hour])).toEqual(
    Object.entries({
      '02': [0, 0],
      '03': [0, 0],
      '04': [0, 0],
      '05': [2, 12],
      '06': [1, 9],
      '07': [0, 0],
      '08': [0, 0],
    }).map(([day, more]) => [day, ...more]),
  );
  expect(totals).toMatchObject({ work: 16 * hour, ot: 4 * hour, unpaid: hour, total: 21 * hour });
  expect(totals.OvertimeDetails.map(({ OTName, OTSecs }) => [OTName, OTSecs / hour])).toEqual([
    ['Overtime', 2],
    ['Double time', 2],
  ]);
  expect(totals.adjustments!.toString(2)).toBe('0.30');
});

test('A night shift is listed either under the day that it counts for or under the day it started', () => {
  const own = { IsWorkType: true, ShiftUnpaidSecs: 0 };
  const night = shift(friday, {
    ...own,
    ActualDateTimeIn: `${thursday}T22:00:00`,
    TimeDurationSeconds: 8 * hour,
    DailyRegularSecs: 10 * hour,
  });
  const evening = shift(friday, {
    ...own,
    ActualDateTimeIn: `${friday}T20:00:00`,
    TimeDurationSeconds: 2 * hour,
    IsFirstShiftOfDay: false,
  });
  const found = (byStart: boolean) => {
    const { days, totals } = timeCardRangeOf(card([night, evening]), byStart);
    return [
      ...days.filter((day) => day.shifts.length > 0).map(({ day, total }) => [day, total / hour]),
      totals.total / hour,
    ];
  };
  expect(found(false)).toEqual([[friday, 10], 10]);
  expect(found(true)).toEqual([[thursday, 8], [friday, 2], 10]);
});

test('Times are read as company time, whatever time zone the service adds to them', () => {
  const [read] = timeCardRangeOf(
    card([
      shift(friday, {
        ActualDateTimeIn: `${friday}T08:00:00Z`,
        ActualDateTimeOut: `${friday}T09:30:00Z`,
      }),
    ]),
  ).shifts;
  expect(read).toMatchObject({
    ActualDateTimeIn: `${friday}T08:00:00`,
    ActualDateTimeOut: `${friday}T09:30:00`,
    TimeDurationSeconds: 1.5 * hour,
    // The service hasn't sent this, but the entry has no kind of time off.
    IsWorkType: true,
  });
});

test('A date range without a start has no days', () => {
  const none = {
    ...card([]),
    RangeStartDate: '1900-01-01T00:00:00',
    RangeEndDate: '1900-01-14T00:00:00',
  };
  expect(timeCardRangeOf(none).days).toEqual([]);
});

const user = { UserID: 1, TimeCardLockedThru: lastSecond(thursday) };
const running = { RoundedDateTimeOut: '' } as const;
const missing = { MissingPunchTypeOut: 2 };
const approved = { EmpApprovedDay: true };
test.each<[what: string, shifts: TimeCardShift[], more: object, state: string, count: number]>([
  ['an empty range', [], {}, 'approved', 0],
  ['an open day', [shift(friday)], {}, 'open', 1],
  ['a punch that is missing', [shift(friday, missing), shift('2026-03-07')], {}, 'blocked', 2],
  [
    'one that is missing on a locked day',
    [shift(thursday, missing), shift(friday, approved)],
    {},
    'approved',
    0,
  ],
  ['only a day that still runs', [shift(friday, running)], {}, 'blocked', 0],
  ['another one beside it', [shift(friday), shift('2026-03-07', running)], {}, 'open', 1],
  [
    'where only the presence counts',
    [shift(friday, { ...approved, ...missing })],
    { TrackAttendanceOnlyEnabled: true },
    'open',
    0,
  ],
])('Finds the days that an employee can approve: %s', (_what, shifts, more, state, count) => {
  const who = { ...user, ...more };
  expect(approvalOf(shifts, who)).toEqual(state);
  expect(approvalIdsToChange(shifts, true, who)).toHaveLength(count);
});

const { REQUESTED, APPROVED, CONVERTED } = compTimeStatuses;
const request = (hours: number, StatusType: number, ProcessingStatusType = StatusType) =>
  ({ SecsToConvert: hours * hour, StatusType, ProcessingStatusType }) as CompTimeRequest;
test.each<
  [what: string, requests: CompTimeRequest[], policy: object, expected: object | undefined]
>([
  ['nothing asked yet', [], {}, { available: 7 * hour, isPending: false, isOffered: true }],
  ['a part is asked for', [request(5, REQUESTED)], {}, { available: 2 * hour, isPending: true }],
  ['more than there is', [request(9, REQUESTED)], {}, { available: 0 }],
  [
    'what was granted',
    [request(1, APPROVED), request(0.5, REQUESTED, CONVERTED)],
    {},
    { approved: 1.5 * hour, isPending: false },
  ],
  [
    'a policy from Friday on',
    [],
    { AssignmentStartDate: midnight(friday) },
    { available: 3 * hour },
  ],
  ['a policy without an end', [], { AssignmentEndDate: undefined }, { available: 7 * hour }],
  ['a policy that begins later', [], { AssignmentStartDate: '2026-03-08T00:00:00' }, undefined],
  [
    'somebody without a policy',
    [],
    { CompTimePolicyID: 0, AssignmentStartDate: null, AssignmentEndDate: null },
    undefined,
  ],
  [
    'overtime that is banked by itself',
    [],
    { ConversionType: conversionTypes.AUTO_BANK_OVERTIME },
    undefined,
  ],
])('Calculates the available comp time: %s', (_what, requests, more, expected) => {
  const range = timeCardRangeOf(
    card([shift(thursday, { DailyOTSecs: 4 * hour }), shift(friday, { DailyOTSecs: 3 * hour })]),
  );
  const policy = {
    CompTimePolicyID: 1,
    ConversionType: conversionTypes.DO_NOT_AUTO_BANK_OVERTIME,
    IsConversionTypeExists: true,
    AssignmentStartDate: '2020-01-01T00:00:00',
    AssignmentEndDate: '2099-12-31T00:00:00',
    ...more,
  };
  const found = compTimeOf(range, policy, requests, true);
  if (expected) expect(found).toMatchObject(expected);
  else expect(found).toBeUndefined();
});
