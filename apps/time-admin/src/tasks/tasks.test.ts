import { midnightWallClock } from '@vandrel/time/clock';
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
  expirationDate: midnightWallClock(expirationDate),
  customerID: '10071',
  ...record,
});
const fromTo = (first: string, last: string) => ({
  startDateTime: midnightWallClock(first),
  endDateTime: midnightWallClock(last),
});
const on = (applyToDate: string) => ({ ...person, applyToDate: midnightWallClock(applyToDate) });
const shiftRequest = { ...person, ...fromTo('2026-03-01', '2026-03-01'), scheduleSwapRequestID: 1 };

test.each<[what: string, task: AdminTask, expected: object | undefined]>([
  [
    'Comp time shows only its last day',
    task('CompTimeRequest', '2026-03-12', {
      compTimeRequestData: { ...person, ...fromTo('2026-03-08', '2026-03-14') },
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
    'A task on a locked day waits, also for users who may edit locked time cards',
    task('MissingPunch', '2026-03-09', { missingPunchData: on('2026-03-05') }),
    { DueInDays: -1, StatusType: 'WAITING', isTimeCardLockedOrClosed: false },
  ],
  [
    'Several requests for a shift are one row with the first employee, and are never locked',
    task('ShiftSwapPick', '2026-03-10', {
      scheduleSwapPickRequestData: {
        scheduleAvailabilityID: 5,
        scheduleSwapRequestData: [shiftRequest, { ...shiftRequest, affectedUserID: 8 }],
      },
    }),
    {
      StatusType: 'READY',
      others: 1,
      TaskTypeObject: { ...shiftRequest, scheduleAvailabilityID: 5 },
    },
  ],
  [
    'The type of a task may be written in capitals with underscores',
    task('MISSING_PUNCH', '2026-03-10', { missingPunchData: on('2026-03-09') }),
    { TaskType: 'MissingPunch', action: 'FIX' },
  ],
  [
    'The type of a task may lack the word "Request"',
    task('PayAdjustment', '2026-03-10', {
      payAdjustmentRequestData: { ...person, payAdjustmentDate: '2026-03-09T00:00:00' },
    }),
    { TaskType: 'PayAdjustmentRequest', action: 'REVIEW' },
  ],
  [
    'A task of an unknown type has no row',
    task('Tomorrow', '2026-03-10', { missingPunchData: on('2026-03-09') }),
    undefined,
  ],
  ['A task without a record has no row', task('MissingPunch', '2026-03-10', {}), undefined],
])('%s', (_what, adminTask, expected) => {
  const row = rowOf(adminTask, surroundings);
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
  ].flatMap((adminTask) => rowOf(adminTask, surroundings) ?? []);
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

// The numbers of missing punches. The same types of real punches have numbers that are one higher.
const clockOut = 2;
const beginMeal = 3;
const endMeal = 4;
const shiftWith = (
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
    'A punch that is missing in two parts of a shift is proposed once',
    [shiftWith(0, beginMeal), shiftWith(beginMeal, 0)],
    ['4 2026-03-09T12:01:00'],
  ],
  [
    'Two different missing punches are both proposed',
    [shiftWith(0, beginMeal), shiftWith(endMeal, 0)],
    ['4 2026-03-09T12:01:00', '5 2026-03-09T11:59:00'],
  ],
  [
    'The end of a night shift is proposed on the next day',
    [shiftWith(0, clockOut, { SuggestedDateTimeOut: '2026-03-10T06:00:00' })],
    ['3 2026-03-10T06:00:00'],
  ],
])('%s', (_what, shifts, punches) => {
  const found = proposedPunches(shifts).map(asMendedPunch);
  const typesAndTimes = found.map(
    (punch) => `${punch.TransactionType} ${punch.TransactionLocalDateTime}`,
  );
  expect(typesAndTimes).toEqual(punches);
  // The request has no field for a job if no job is set.
  expect(found[0]).toMatchObject({ LaborLevelDetailID: 3 });
  expect(found[0]).not.toHaveProperty('JobCostingDetailID');
});

test('A punch proposed for the next morning moves back a day when its time is changed to the evening', () => {
  const night = {
    RoundedDateTimeIn: '2026-03-09T17:00:00',
    SuggestedDateTimeOut: '2026-03-10T00:30:00',
  };
  const [punch] = proposedPunches([shiftWith(0, clockOut, night)]);
  expect(asMendedPunch({ ...punch!, time: '23:30' }).TransactionLocalDateTime).toBe(
    '2026-03-09T23:30:00',
  );
});

test.each<{
  what: string;
  shift: ShiftToMend;
  day: string;
  time: string;
  fault: string | undefined;
}>([
  {
    what: 'Clock-out in the same afternoon',
    shift: shiftWith(0, clockOut, { RoundedDateTimeIn: '2026-03-09T08:30:00' }),
    day: '2026-03-09',
    time: '17:00',
    fault: undefined,
  },
  {
    what: 'Clock-out before the clock-in',
    shift: shiftWith(0, clockOut, { RoundedDateTimeIn: '2026-03-09T08:30:00' }),
    day: '2026-03-09',
    time: '07:00',
    fault: 'app.time.shared.tooFarFromIn',
  },
  {
    what: 'Clock-out two days later',
    shift: shiftWith(0, clockOut, { RoundedDateTimeIn: '2026-03-09T08:30:00' }),
    day: '2026-03-11',
    time: '17:00',
    fault: 'app.time.shared.tooFarFromIn',
  },
  {
    what: 'End of a meal after the clock-out',
    shift: shiftWith(endMeal, 0, { RoundedDateTimeOut: '2026-03-09T17:00:00' }),
    day: '2026-03-09',
    time: '17:30',
    fault: 'app.time.shared.tooFarFromOut',
  },
  {
    what: 'Clock-out of a shift without other punches',
    shift: shiftWith(0, clockOut),
    day: '2026-03-09',
    time: '07:00',
    fault: undefined,
  },
])('Checks the time of a missing punch: $what', ({ shift, day, time, fault }) => {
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

const hours = (seconds: number | undefined) => seconds! / 3600;

test('Only days that aren’t deleted are decided, and approved hours are taken from the balance', () => {
  const deletedDay = day('Requested', { IsDeleted: true });
  const requested = request('Requested', 16, day('Requested'), deletedDay)!;
  expect(requested.days).toHaveLength(1);
  expect(hours(requested.secondsPerDay)).toBe(8);
  expect(hours(remainingOf(requested, 1))).toBe(2);
  expect(request('Requested', 8, deletedDay)).toBeUndefined();
});

test('The hours of a cancellation return to the balance', () => {
  const days = [day('Cancellation Requested'), day('Approved')];
  const cancellation = request('Cancellation Requested', 16, ...days)!;
  expect(cancellation.isCancellation).toBe(true);
  expect(cancellation.days).toHaveLength(1);
  expect(hours(remainingOf(cancellation, 1))).toBe(18);
});

test('A cancellation applies to all days if only the whole request has its status', () => {
  const cancellation = request('Cancellation Requested', 16, day('Approved'), day('Approved'))!;
  expect(cancellation.isCancellation).toBe(true);
  expect(cancellation.days).toHaveLength(2);
});

// Services use different names. Unknown names count as undecided, and the service refuses if the
// request is in fact decided.
test.each([
  ['PENDING', 'a request'],
  ['CANCELLATION_REQUESTED', 'a cancellation'],
  ['Escalated', 'a request'],
  ['DENIED', 'nothing'],
  ['Approved', 'nothing'],
])('With the status %s, %s is to be decided', (status, expected) => {
  const toDecide = request(status, 8, day(status));
  const kind = toDecide?.isCancellation ? 'a cancellation' : 'a request';
  expect(toDecide ? kind : 'nothing').toBe(expected);
});

test('A request with undecided days shows the decision that was made on the other days', () => {
  const denied = day('Denied', { ActionedBy: 'Ana Ruiz', ActionedOn: '2026-03-09T10:00:00Z' });
  const { earlierDecision } = request('Requested', 16, denied, day('Requested'))!;
  expect(earlierDecision).toMatchObject({ status: 'Denied', decidedBy: 'Ana Ruiz' });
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
