import { type Day, today } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { dayIn, orNaN } from '@vandrel/time/clock';
import { measuredTransactions, serviceStatusCodes } from '@vandrel/time/codes';
import type { Seconds, UserId, WallClock } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import type { RequestedDay, TimeOffToDecide } from '@vandrel/time/tasks';
import {
  type Decision,
  decisionToasts,
  type TaskKind,
  type UndecidedReason,
  undecidedMessage,
} from './task-kind';
import {
  isGranted,
  type RequestedTimeOff,
  withAllDays,
  withUndecidedDays,
} from './time-off-request';

/** For these errors, the service sends only a number and no text. */
const reasonsByStatus: Partial<Record<number, UndecidedReason>> = {
  [serviceStatusCodes.CANNOT_EDIT_LOCKED_TIMECARD]: 'locked',
  [serviceStatusCodes.CANNOT_EDIT_CLOSED_TIMECARD]: 'closed',
  [serviceStatusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE]: 'maxNegative',
  [serviceStatusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_PROJECTED_BALANCE]: 'maxNegative',
  [serviceStatusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_AVAILABLE_BALANCE]: 'maxNegative',
  [serviceStatusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_BALANCE_BEFORE_LAST_ROLL_OVER]:
    'maxNegative',
};

type ToDecide = Pick<
  TimeOffToDecide,
  'RequestID' | 'RequestStatus' | 'RequestedHours' | 'PayTypeId'
> & {
  days: readonly Pick<RequestedDay, 'TimeOffRequestDetailID' | 'StartDateTime'>[];
};

/** Approves or denies each day of a request. `approvals` has the same order as the days. */
export async function decideTimeOff(
  account: TimeAccount,
  request: ToDecide,
  approvals: readonly boolean[],
  MgrNotes: string,
  step?: MeasuredStep,
) {
  const { RequestID: TimeOffRequestID, days } = request;
  const Days = days.map(({ TimeOffRequestDetailID }, index) => ({
    TimeOffRequestDetailID,
    IsApproved: approvals[index]!,
  }));
  try {
    await account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', { TimeOffRequestID, Days, MgrNotes }, step);
  } catch (error) {
    const reason = error instanceof TimeRefusal && reasonsByStatus[error.statusCode];
    throw reason ? objection(undecidedMessage(reason)) : error;
  }
}

/** The values of a request that must not change while the user decides. */
export const relevantValuesOf = ({ RequestStatus, RequestedHours, PayTypeId, days }: ToDecide) => [
  RequestStatus,
  RequestedHours,
  PayTypeId,
  days.map(({ TimeOffRequestDetailID, StartDateTime }) => [TimeOffRequestDetailID, StartDateTime]),
];

export interface DeniedDays {
  denied: readonly (Day | `${number}`)[];
}
/** Identifies a day by its date if it has one, as its id changes when the request is edited. */
export const dayIdOf = ({ StartDateTime, TimeOffRequestDetailID }: RequestedDay) =>
  dayIn(StartDateTime) || (`${TimeOffRequestDetailID}` as const);

type DaysDecided = Pick<
  Decision<RequestedTimeOff, DeniedDays>,
  'record' | 'entered' | 'isApproved'
>;
/**
 * Returns whether each day is approved, in the order of the record. The days may have changed since
 * the drawer opened.
 */
export const approvalsOf = ({ record, entered, isApproved }: DaysDecided): readonly boolean[] =>
  record.days.map((day) => isApproved && !entered.denied.includes(dayIdOf(day)));

export const timeOff: TaskKind<RequestedTimeOff, DeniedDays> = {
  loadMeasure: {
    name: 'TimeOffRequest',
    tag: 'TimeOffRequest',
    transaction: measuredTransactions.LOAD_ADMIN_TASK_TOR_DRAWER,
  },
  read: async ({ account, task }, step) => {
    const { timeOffRequestID = 0 } = task.TaskTypeObject;
    const request = await account.record(
      'ADMIN.TIMEOFF.GET_REQUEST',
      { timeOffRequestID, customerId: task.CustomerID },
      step,
    );
    return { recordToDecide: withUndecidedDays(request), settledRecord: withAllDays(request) };
  },
  initialValues: () => ({ denied: [] }),
  comment: (decision) => {
    if (!approvalsOf(decision).includes(true)) return 'deny';
    return decision.isByDay ? 'submit' : 'approve';
  },
  relevantValues: relevantValuesOf,
  sendMeasure: {
    name: 'TimeOffRequest',
    tag: 'TimeOffRequest',
    transaction: measuredTransactions.ADMIN_TIMEOFF_ACTION_TIMEOFF_REQUEST,
  },
  send: (decision, step) =>
    decideTimeOff(decision.account, decision.record, approvalsOf(decision), decision.comment, step),
  isSameDecision: ({ days: settledDays, RequestStatus }, decision) => {
    const approvals = approvalsOf(decision);
    const isApproved = ({ TimeOffRequestDetailID: id }: RequestedDay) => {
      const settledDay = settledDays.find((day) => day.TimeOffRequestDetailID === id);
      return isGranted(settledDay?.DetailStatus ?? RequestStatus);
    };
    return decision.record.days.every((day, index) => isApproved(day) === approvals[index]);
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
  /** The balance of today, if it is known. */
  available?: Seconds;
}

/**
 * Loads what helps to decide a request. If the request lacks a value that is needed, the result is
 * unknown.
 */
export const timeOffInsights = (
  account: TimeAccount,
  { userId, PayTypeID, StartDateTime, EndDateTime, available }: InsightsSubject,
) => ({
  /** Returns the expected balance on the last day of the time off. */
  async balance(): Promise<Seconds> {
    if (!EndDateTime || PayTypeID === undefined) return orNaN(undefined);
    const AsOfDate = dayIn(EndDateTime);
    if (available !== undefined && AsOfDate <= today()) return available;
    const params = { TLRUserID: userId, PayTypeID, AsOfDate };
    const { ProjectedBalance } = await account.call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES',
      params,
    );
    return orNaN(ProjectedBalance);
  },
  /** Returns other employees who are away on the same days. */
  async othersAway() {
    if (!StartDateTime || !EndDateTime) return undefined;
    const { ApprovedTimeOffRequests: requests } = await account.call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS',
      { StartDateTime, EndDateTime },
    );
    return requests?.filter(({ UserID }) => UserID !== userId) ?? [];
  },
});
