import { type Day, today } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { dayIn, orNaN } from '@vandrel/time/clock';
import { measuredTransactions, statusCodes } from '@vandrel/time/codes';
import type { Seconds, UserId, WallClock } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import type { RequestedDay, TimeOffToDecide } from '@vandrel/time/tasks';
import { type Decision, decisionToasts, type TaskKind, type UndecidedReason, undecidedMessage } from './task-kind';
import { isGranted, type RequestedTimeOff, withAllDays, withUndecidedDays } from './time-off-request';

/** For these the service gives a number only. */
const reasons: Partial<Record<number, UndecidedReason>> = {
  [statusCodes.CANNOT_EDIT_LOCKED_TIMECARD]: 'locked',
  [statusCodes.CANNOT_EDIT_CLOSED_TIMECARD]: 'closed',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_PROJECTED_BALANCE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_AVAILABLE_BALANCE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_BALANCE_BEFORE_LAST_ROLL_OVER]: 'maxNegative',
};

type ToDecide = Pick<TimeOffToDecide, 'RequestID' | 'RequestStatus' | 'RequestedHours' | 'PayTypeId'> & {
  days: readonly Pick<RequestedDay, 'TimeOffRequestDetailID' | 'StartDateTime'>[];
};

/** Grants or denies each day of a request, in their order, with what is said about it. */
export async function decideTimeOff(
  account: TimeAccount,
  request: ToDecide,
  approvals: readonly boolean[],
  MgrNotes: string,
  step?: MeasuredStep,
) {
  const { RequestID: TimeOffRequestID, days } = request;
  const Days = days.map(({ TimeOffRequestDetailID }, at) => ({ TimeOffRequestDetailID, IsApproved: approvals[at]! }));
  try {
    await account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', { TimeOffRequestID, Days, MgrNotes }, step);
  } catch (error) {
    const reason = error instanceof TimeRefusal && reasons[error.statusCode];
    throw reason ? objection(undecidedMessage(reason)) : error;
  }
}

/** What of a request a decision is about. */
export const relevantValuesOf = ({ RequestStatus, RequestedHours, PayTypeId, days }: ToDecide) => [
  RequestStatus,
  RequestedHours,
  PayTypeId,
  days.map(({ TimeOffRequestDetailID, StartDateTime }) => [TimeOffRequestDetailID, StartDateTime]),
];

/** Which of its days are not granted. */
export interface DeniedDays {
  denied: readonly (Day | `${number}`)[];
}
/** A day that is entered anew gets another id. */
export const dayIdOf = ({ StartDateTime, TimeOffRequestDetailID }: RequestedDay) =>
  dayIn(StartDateTime) || (`${TimeOffRequestDetailID}` as const);

type DaysDecided = Pick<Decision<RequestedTimeOff, DeniedDays>, 'record' | 'entered' | 'isApproved'>;
/** Of each day, in their order. They may have been changed since it was opened. */
export const approvalsOf = ({ record, entered, isApproved }: DaysDecided): readonly boolean[] =>
  record.days.map((day) => isApproved && !entered.denied.includes(dayIdOf(day)));

/** Days off that somebody asks for, or wants to take back. */
export const timeOff: TaskKind<RequestedTimeOff, DeniedDays> = {
  reading: ['TimeOffRequest', 'TimeOffRequest', measuredTransactions.LOAD_ADMIN_TASK_TOR_DRAWER],
  read: async ({ account, task }, step) => {
    const { timeOffRequestID = 0 } = task.TaskTypeObject;
    const request = await account.record('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID, customerId: task.CustomerID }, step);
    return { recordToDecide: withUndecidedDays(request), settledRecord: withAllDays(request) };
  },
  initialValues: () => ({ denied: [] }),
  comment: (decision) => {
    if (!approvalsOf(decision).includes(true)) return 'deny';
    return decision.isByDay ? 'submit' : 'approve';
  },
  relevantValues: relevantValuesOf,
  sending: ['TimeOffRequest', 'TimeOffRequest', measuredTransactions.ADMIN_TIMEOFF_ACTION_TIMEOFF_REQUEST],
  send: (decision, step) => decideTimeOff(decision.account, decision.record, approvalsOf(decision), decision.comment, step),
  isMeant: ({ days, RequestStatus }, decision) => {
    const approvals = approvalsOf(decision);
    const statuses = new Map(days.map((day) => [day.TimeOffRequestDetailID, day.DetailStatus]));
    const statusOf = (day: RequestedDay) => statuses.get(day.TimeOffRequestDetailID) ?? RequestStatus;
    return decision.record.days.every((day, at) => isGranted(statusOf(day)) === approvals[at]);
  },
  toast: (decision) => {
    const approvals = approvalsOf(decision);
    if (!approvals.includes(true)) return decisionToasts.denied;
    return approvals.includes(false) ? decisionToasts.partly : decisionToasts.approved;
  },
};

interface InsightsSubject {
  userId: UserId;
  PayTypeID: number | undefined;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  /** Today, where that is known. */
  available?: Seconds;
}

/** What speaks for days off, and against them. Whatever the request doesn’t tell enough for is not known. */
export const timeOffInsights = (account: TimeAccount, { userId, PayTypeID, StartDateTime, EndDateTime, available }: InsightsSubject) => ({
  /** What there will be on the last of the days. */
  async balance(): Promise<Seconds> {
    if (!EndDateTime || PayTypeID === undefined) return orNaN(undefined);
    const AsOfDate = dayIn(EndDateTime);
    if (available !== undefined && AsOfDate <= today()) return available;
    const asked = { TLRUserID: userId, PayTypeID, AsOfDate };
    return orNaN((await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES', asked)).ProjectedBalance);
  },
  /** Who else is away on these days. */
  async others() {
    if (!StartDateTime || !EndDateTime) return undefined;
    const asked = { StartDateTime, EndDateTime };
    const found = await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS', asked);
    return found.ApprovedTimeOffRequests?.filter(({ UserID }) => UserID !== userId) ?? [];
  },
});
