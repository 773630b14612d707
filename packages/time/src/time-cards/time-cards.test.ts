import { expect, test } from 'vitest';
import { lastSecondWallClock, midnightWallClock } from '../clock/clock';
import { compTimeStatuses, conversionTypes } from '../codes/codes';
import {
  approvalIdsToChange,
  approvalOf,
  type CompTimeRequest,
  compTimeOf,
  type TimeCardRange,
  type TimeCardShift,
  timeCardRangeOf,
} from './time-cards';

const hour = 3600;
let id = 0;
const shift = (day: string, more: Partial<TimeCardShift> = {}) =>
  ({
    TimeSlicePostID: ++id,
    ApplyToDate: midnightWallClock(day),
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
  expect(days.map(({ day, total }) => `${day}: ${total / hour}`)).toEqual([
    '2026-03-02: 0',
    '2026-03-03: 0',
    '2026-03-04: 0',
    '2026-03-05: 12',
    '2026-03-06: 9',
    '2026-03-07: 0',
    '2026-03-08: 0',
  ]);
  expect(days.map(({ shifts }) => shifts.length)).toEqual([0, 0, 0, 2, 1, 0, 0]);
  expect(totals).toMatchObject({ work: 16 * hour, ot: 4 * hour, unpaid: hour, total: 21 * hour });
  expect(totals.OvertimeDetails).toEqual([
    { OTName: 'Overtime', OTSecs: 2 * hour },
    { OTName: 'Double time', OTSecs: 2 * hour },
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
  const hoursByDay = ({ days }: TimeCardRange) =>
    days
      .filter(({ shifts }) => shifts.length > 0)
      .map(({ day, total }) => ({ day, hours: total / hour }));

  const byCountedDay = timeCardRangeOf(card([night, evening]));
  expect(hoursByDay(byCountedDay)).toEqual([{ day: friday, hours: 10 }]);
  expect(byCountedDay.totals.total).toBe(10 * hour);

  const byStart = true;
  const byStartDay = timeCardRangeOf(card([night, evening]), byStart);
  expect(hoursByDay(byStartDay)).toEqual([
    { day: thursday, hours: 8 },
    { day: friday, hours: 2 },
  ]);
  expect(byStartDay.totals.total).toBe(10 * hour);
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

const userLockedUntilThursday = { UserID: 1, TimeCardLockedThru: lastSecondWallClock(thursday) };
const running = { RoundedDateTimeOut: '' } as const;
const missing = { MissingPunchTypeOut: 2 };
const approved = { EmpApprovedDay: true };
test.each<{
  what: string;
  shifts: TimeCardShift[];
  userChanges?: object;
  state: string;
  count: number;
}>([
  { what: 'an empty range', shifts: [], state: 'approved', count: 0 },
  { what: 'an open day', shifts: [shift(friday)], state: 'open', count: 1 },
  {
    what: 'a missing punch',
    shifts: [shift(friday, missing), shift('2026-03-07')],
    state: 'blocked',
    count: 2,
  },
  {
    what: 'a missing punch on a locked day',
    shifts: [shift(thursday, missing), shift(friday, approved)],
    state: 'approved',
    count: 0,
  },
  {
    what: 'a day on which the employee still works',
    shifts: [shift(friday, running)],
    state: 'blocked',
    count: 0,
  },
  {
    what: 'such a day and another one',
    shifts: [shift(friday), shift('2026-03-07', running)],
    state: 'open',
    count: 1,
  },
  {
    what: 'a company that only tracks attendance',
    shifts: [shift(friday, { ...approved, ...missing })],
    userChanges: { TrackAttendanceOnlyEnabled: true },
    state: 'open',
    count: 0,
  },
])(
  'Finds the days that an employee can approve: $what',
  ({ shifts, userChanges = {}, state, count }) => {
    const user = { ...userLockedUntilThursday, ...userChanges };
    expect(approvalOf(shifts, user)).toEqual(state);
    const isApproved = true;
    expect(approvalIdsToChange(shifts, isApproved, user)).toHaveLength(count);
  },
);

const { REQUESTED, APPROVED, CONVERTED } = compTimeStatuses;
const request = (hours: number, StatusType: number, ProcessingStatusType = StatusType) =>
  ({ SecsToConvert: hours * hour, StatusType, ProcessingStatusType }) as CompTimeRequest;
test.each<{
  what: string;
  requests?: CompTimeRequest[];
  policyChanges?: object;
  expected?: object;
}>([
  {
    what: 'without a request',
    expected: { availableSeconds: 7 * hour, isPending: false, isOffered: true },
  },
  {
    what: 'with a request for a part of it',
    requests: [request(5, REQUESTED)],
    expected: { availableSeconds: 2 * hour, isPending: true },
  },
  {
    what: 'with a request for more than there is',
    requests: [request(9, REQUESTED)],
    expected: { availableSeconds: 0 },
  },
  {
    what: 'with approved requests',
    requests: [request(1, APPROVED), request(0.5, REQUESTED, CONVERTED)],
    expected: { approvedSeconds: 1.5 * hour, isPending: false },
  },
  {
    what: 'with a policy that begins on Friday',
    policyChanges: { AssignmentStartDate: midnightWallClock(friday) },
    expected: { availableSeconds: 3 * hour },
  },
  {
    what: 'with a policy without an end',
    policyChanges: { AssignmentEndDate: undefined },
    expected: { availableSeconds: 7 * hour },
  },
  {
    what: 'with a policy that begins later',
    policyChanges: { AssignmentStartDate: '2026-03-08T00:00:00' },
  },
  {
    what: 'without a policy',
    policyChanges: { CompTimePolicyID: 0, AssignmentStartDate: null, AssignmentEndDate: null },
  },
  {
    what: 'if overtime becomes time off automatically',
    policyChanges: { ConversionType: conversionTypes.AUTO_BANK_OVERTIME },
  },
])(
  'Calculates the available comp time: $what',
  ({ requests = [], policyChanges = {}, expected }) => {
    const range = timeCardRangeOf(
      card([shift(thursday, { DailyOTSecs: 4 * hour }), shift(friday, { DailyOTSecs: 3 * hour })]),
    );
    const policy = {
      CompTimePolicyID: 1,
      ConversionType: conversionTypes.DO_NOT_AUTO_BANK_OVERTIME,
      IsConversionTypeExists: true,
      AssignmentStartDate: '2020-01-01T00:00:00',
      AssignmentEndDate: '2099-12-31T00:00:00',
      ...policyChanges,
    };
    const isRangeOpen = true;
    const found = compTimeOf(range, policy, requests, isRangeOpen);
    if (expected) expect(found).toMatchObject(expected);
    else expect(found).toBeUndefined();
  },
);
