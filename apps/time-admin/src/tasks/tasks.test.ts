import { midnight } from '@vandrel/time/clock';
import type {
  AdjustmentToReview,
  AdminTask,
  RequestedDay,
  ShiftToMend,
  TimeOffToDecide,
} from '@vandrel/time/tasks';
import { expect, test } from 'vitest';
import { formulaOf } from './adjustment';
import { asMendedPunch, faultOf, proposedPunches } from './missing-punches';
import { rowOf, sortTaskRows } from './rows';
import { remainingOf, withUndecidedDays } from './time-off-request';

const surroundings = {
  today: '2026-03-10',
  locks: { TimeCardLockedThru: '2026-03-05T23:59:59' },
  canEditLocked: true,
};
const person = { affectedUserName: 'Ruiz, Ana', affectedUserID: 7 };
const task = (taskType: string, expirationDate: string, record: Partial<AdminTask>): AdminTask => ({
  taskType,
  expirationDate: midnight(expirationDate),
  customerID: '10071',
  ...record,
});
const days = (first: string, last: string) => ({
  startDateTime: midnight(first),
  endDateTime: midnight(last),
});
const on = (applyToDate: string) => ({ ...person, applyToDate: midnight(applyToDate) });
const wish = { ...person, ...days('2026-03-01', '2026-03-01'), scheduleSwapRequestID: 1 };

test.each<[what: string, task: AdminTask, expected: object | undefined]>([
  [
    'comp time counts for the last of its days',
    task('CompTimeRequest', '2026-03-12', {
      compTimeRequestData: { ...person, ...days('2026-03-08', '2026-03-14') },
    }),
    {
      UserInitials: 'AR',
      CustomerID: 10071,
      DueInDays: 2,
      StatusType: 'READY',
      days: { startDate: '2026-03-14T00:00:00', endDate: '2026-03-14T00:00:00' },
    },
  ],
  [
    'a locked day waits, also for who may still change it',
    task('MissingPunch', '2026-03-09', { missingPunchData: on('2026-03-05') }),
    { DueInDays: -1, StatusType: 'WAITING', isTimeCardLockedOrClosed: false },
  ],
  [
    'shifts that change hands are not on a time card; the first of several stands for all',
    task('ShiftSwapPick', '2026-03-10', {
      scheduleSwapPickRequestData: {
        scheduleAvailabilityID: 5,
        scheduleSwapRequestData: [wish, { ...wish, affectedUserID: 8 }],
      },
    }),
    { StatusType: 'READY', others: 1, TaskTypeObject: { ...wish, scheduleAvailabilityID: 5 } },
  ],
  [
    'a type may come as the name of its code',
    task('MISSING_PUNCH', '2026-03-10', { missingPunchData: on('2026-03-09') }),
    { TaskType: 'MissingPunch', action: 'FIX' },
  ],
  [
    'or without what it is about',
    task('PayAdjustment', '2026-03-10', {
      payAdjustmentRequestData: { ...person, payAdjustmentDate: '2026-03-09T00:00:00' },
    }),
    { TaskType: 'PayAdjustmentRequest', action: 'REVIEW' },
  ],
  [
    'what nobody knows makes no row',
    task('Tomorrow', '2026-03-10', { missingPunchData: on('2026-03-09') }),
    undefined,
  ],
  ['nor does one that says nothing', task('MissingPunch', '2026-03-10', {}), undefined],
])('%s', (_what, given, expected) => {
  const row = rowOf(given, surroundings);
  if (expected) expect(row).toMatchObject(expected);
  else expect(row).toBeUndefined();
});

test('A preference sorts missing punches first, then pay adjustments, regardless of their due dates', () => {
  const rows = [
    task('TimeCardException', '2026-03-11', { timeCardExceptionData: on('2026-03-09') }),
    task('PayAdjustmentRequest', '2026-03-11', {
      payAdjustmentRequestData: { ...person, payAdjustmentDate: '2026-03-09T00:00:00' },
    }),
    task('MissingPunch', '2026-03-20', { missingPunchData: on('2026-03-08') }),
    task('MissingPunch', '2026-03-12', { missingPunchData: on('2026-03-09') }),
  ].flatMap((one) => rowOf(one, surroundings) ?? []);
  const order = (ActionItemTasksSortBy?: string) =>
    sortTaskRows(rows, { PreferenceID: 1, ActionItemTasksSortBy }).map(
      ({ TaskType, DueInDays }) => `${TaskType} ${DueInDays}`,
    );
  expect(order('DUE_DATE_MP_PA_EX')).toEqual([
    'MissingPunch 2',
    'MissingPunch 10',
    'PayAdjustmentRequest 1',
    'TimeCardException 1',
  ]);
  expect(order()).toEqual([
    'TimeCardException 1',
    'PayAdjustmentRequest 1',
    'MissingPunch 10',
    'MissingPunch 2',
  ]);
});

const clockOut = 2;
const beginMeal = 3;
const endMeal = 4;
const stretch = (
  MissingPunchTypeIn: number,
  MissingPunchTypeOut: number,
  more: Partial<ShiftToMend> = {},
) => ({
  MissingPunchTypeIn,
  MissingPunchTypeOut,
  ApplyToDate: '2026-03-09T00:00:00',
  LLDetailID: 3,
  JCDetailID: 0,
  LDDetailID: 0,
  ...more,
});

test.each<[what: string, shifts: ShiftToMend[], punches: string[]]>([
  [
    'one punch that two stretches lack is asked for once',
    [stretch(0, beginMeal), stretch(beginMeal, 0)],
    ['4 2026-03-09T12:01:00'],
  ],
  [
    'two different ones are two',
    [stretch(0, beginMeal), stretch(endMeal, 0)],
    ['4 2026-03-09T12:01:00', '5 2026-03-09T11:59:00'],
  ],
  [
    'a night shift ends on the next day',
    [stretch(0, clockOut, { SuggestedDateTimeOut: '2026-03-10T06:00:00' })],
    ['3 2026-03-10T06:00:00'],
  ],
])('%s', (_what, shifts, punches) => {
  const found = proposedPunches(shifts).map(asMendedPunch);
  expect(
    found.map((punch) => `${punch.TransactionType} ${punch.TransactionLocalDateTime}`),
  ).toEqual(punches);
  // The request has no field for a job if no job is set.
  expect(found[0]).toMatchObject({ LaborLevelDetailID: 3 });
  expect(found[0]).not.toHaveProperty('JobCostingDetailID');
});

test('A punch proposed for the next morning moves back a day when its time is changed to the evening', () => {
  const night = {
    RoundedDateTimeIn: '2026-03-09T17:00:00',
    SuggestedDateTimeOut: '2026-03-10T00:30:00',
  };
  const [punch] = proposedPunches([stretch(0, clockOut, night)]);
  expect(asMendedPunch({ ...punch!, time: '23:30' }).TransactionLocalDateTime).toBe(
    '2026-03-09T23:30:00',
  );
});

test.each<[what: string, shift: ShiftToMend, day: string, time: string, fault: string | undefined]>(
  [
    [
      'out the same afternoon',
      stretch(0, clockOut, { RoundedDateTimeIn: '2026-03-09T08:30:00' }),
      '2026-03-09',
      '17:00',
      undefined,
    ],
    [
      'out before it came in',
      stretch(0, clockOut, { RoundedDateTimeIn: '2026-03-09T08:30:00' }),
      '2026-03-09',
      '07:00',
      'app.time.shared.tooFarFromIn',
    ],
    [
      'out two days later',
      stretch(0, clockOut, { RoundedDateTimeIn: '2026-03-09T08:30:00' }),
      '2026-03-11',
      '17:00',
      'app.time.shared.tooFarFromIn',
    ],
    [
      'in after it went out',
      stretch(endMeal, 0, { RoundedDateTimeOut: '2026-03-09T17:00:00' }),
      '2026-03-09',
      '17:30',
      'app.time.shared.tooFarFromOut',
    ],
    ['of which nothing else is known', stretch(0, clockOut), '2026-03-09', '07:00', undefined],
  ],
)('Checks a missing punch %s', (_what, shift, day, time, fault) => {
  expect(faultOf({ ...proposedPunches([shift])[0]!, day, time })).toBe(fault);
});

const day = (DetailStatus: string, more: Partial<RequestedDay> = {}) =>
  ({ DetailStatus, IsDeleted: false, MgrNotes: '', ActionedOn: '', ...more }) as RequestedDay;
const request = (
  RequestStatus: string,
  RequestedHours: number,
  ...TimeOffRequestDetails: RequestedDay[]
) =>
  withUndecidedDays({
    RequestStatus,
    RequestedHours,
    AvailableTimeOffBalance: 10,
    TimeOffRequestDetails,
  } as TimeOffToDecide);

test('Only pending days of a time off request are decided, and canceled days return to the balance', () => {
  const asked = request('Requested', 16, day('Requested'), day('Requested', { IsDeleted: true }))!;
  expect(asked.days).toHaveLength(1);
  expect(asked.secondsPerDay / 3600).toBe(8);
  expect(remainingOf(asked, 1)! / 3600).toBe(2);
  const back = request(
    'Cancellation Requested',
    16,
    day('Cancellation Requested'),
    day('Approved'),
  )!;
  expect(back.days).toHaveLength(1);
  expect(back.isCancellation).toBe(true);
  expect(remainingOf(back, 1)! / 3600).toBe(18);
  // Some services set this status only on the whole request, not on its days.
  const whole = request('Cancellation Requested', 16, day('Approved'), day('Approved'))!;
  expect(whole.days).toHaveLength(2);
  expect(whole.isCancellation).toBe(true);
  expect(request('Approved', 8, day('Approved'))).toBe(undefined);
  expect(request('Requested', 8, day('Requested', { IsDeleted: true }))).toBe(undefined);
  // Other services use other names. Unknown names count as undecided, and the service refuses if
  // the request is in fact decided.
  const named = ['PENDING', 'CANCELLATION_REQUESTED', 'Escalated', 'DENIED'].map((status) =>
    request(status, 8, day(status)),
  );
  expect(named.map((one) => one?.isCancellation)).toEqual([false, true, false, undefined]);
  // The status of days that are already decided doesn't apply to the other days.
  const denied = day('Denied', { ActionedBy: 'Ana Ruiz', ActionedOn: '2026-03-09T10:00:00Z' });
  expect(request('Requested', 16, denied, day('Requested'))!.earlierDecision).toMatchObject({
    status: 'Denied',
    decidedBy: 'Ana Ruiz',
  });
});

test.each<[Partial<AdjustmentToReview>, isDeduction: boolean]>([
  [{ Unit: 25, Amount: -25 }, true],
  [{ Unit: 25, Amount: 25 }, false],
  // The formula itself subtracts here, so this isn't a deduction.
  [{ Unit: 3, PayPerUnit: 5, UseFormula: true, OperatorType: 2, Amount: -2 }, false],
  [{ Unit: 25, Amount: null }, false],
])('Whether the pay adjustment %o is a deduction: %s', (adjustment, isDeduction) => {
  const whole = {
    PayPerUnit: null,
    UseFormula: false,
    OperatorType: 0,
    UnitLabel: '',
    ...adjustment,
  } as AdjustmentToReview;
  expect(formulaOf(whole).IsDeduction).toBe(isDeduction);
});
