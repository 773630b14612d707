import { type Day, today } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import { isRefusal } from '@vandrel/framework/sent-once';
import { type TimeAccount, TimeRefusal, wordsIn } from '@vandrel/time/account';
import { dayIn, orUnknown } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import type { Seconds, UserId, WallClock } from '@vandrel/time/records';
import type { RequestedDay, TimeOffToDecide } from '@vandrel/time/tasks';
import { isEqual } from 'es-toolkit';
import { type Decision, gone, type Step } from './task-kind';
import type { Key } from './texts/en';
import { isGranted, type RequestedTimeOff } from './time-off-request';

const own = 'vandrel.app.time.admin.timeOff';
/** `unsure`: its answer was lost. */
type Reason = 'locked' | 'closed' | 'maxNegative' | 'overtaken' | 'failed' | 'unsure';

/** For these the service gives a number only. */
const reasons: Partial<Record<number, Reason>> = {
  [statusCodes.CANNOT_EDIT_LOCKED_TIMECARD]: 'locked',
  [statusCodes.CANNOT_EDIT_CLOSED_TIMECARD]: 'closed',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_PROJECTED_BALANCE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_AVAILABLE_BALANCE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_BALANCE_BEFORE_LAST_ROLL_OVER]: 'maxNegative',
};

/** Why a decision was not taken. */
export function undecided(reason: Reason): VandrelMessage {
  const close = { actionId: 'CLOSE', actionName: `${own}.gotIt` satisfies Key, isDefault: true };
  const header = `${own}.refused.${reason}` satisfies Key;
  return new VandrelMessage(`timeOff.${reason}.dialog`, `${own}.refused.${reason}.text` satisfies Key, 'WARNING', [close], header);
}

export const toasts = {
  approved: 'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.approved.message',
  denied: 'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.denied.message',
  partly: 'vandrel.app.time.admin.tasks.partly',
} as const satisfies Record<string, Key>;

type ToDecide = Pick<TimeOffToDecide, 'RequestID' | 'RequestStatus' | 'RequestedHours' | 'PayTypeId'> & {
  days: readonly Pick<RequestedDay, 'TimeOffRequestDetailID' | 'StartDateTime'>[];
};

/** Grants or denies each day of a request, in their order, with what is said about it. */
export async function decide(account: TimeAccount, request: ToDecide, approvals: readonly boolean[], MgrNotes: string, step?: Step) {
  const { RequestID: TimeOffRequestID, days } = request;
  const Days = days.map(({ TimeOffRequestDetailID }, at) => ({ TimeOffRequestDetailID, IsApproved: approvals[at]! }));
  try {
    await account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', { TimeOffRequestID, Days, MgrNotes }, step);
  } catch (error) {
    const reason = error instanceof TimeRefusal && reasons[error.statusCode];
    throw reason ? objection(undecided(reason)) : error;
  }
}

/** A colleague has decided or changed it since it was read. */
export const isOvertaken = (error: unknown): boolean =>
  error instanceof TimeRefusal &&
  !wordsIn(error) &&
  (error.statusCode === statusCodes.INVALID_REQUEST || error.statusCode === statusCodes.FAILED_HASH_CHECK);

/** What of a request a decision is about. */
export const matterOf = ({ RequestStatus, RequestedHours, PayTypeId, days }: ToDecide) => [
  RequestStatus,
  RequestedHours,
  PayTypeId,
  days.map(({ TimeOffRequestDetailID, StartDateTime }) => [TimeOffRequestDetailID, StartDateTime]),
];

/** Before a decision: the service also takes one that comes after another one. `now` finds nothing once that is made. */
export async function mustStillStand<R>(record: R, now: () => Promise<R | undefined>, matter: (record: R) => unknown): Promise<void> {
  const standing = await now().catch((error) => {
    throw isRefusal(error) ? error : objection(undecided('failed'));
  });
  if (!standing) throw gone();
  if (!isEqual(matter(standing), matter(record))) throw new TimeRefusal({ Success: false, StatusCode: statusCodes.FAILED_HASH_CHECK });
}

/** Which of its days are not granted. */
export interface DeniedDays {
  denied: readonly (Day | `${number}`)[];
}
/** A day that is entered anew gets another id. */
export const nameOf = ({ StartDateTime, TimeOffRequestDetailID }: RequestedDay) =>
  dayIn(StartDateTime) || (`${TimeOffRequestDetailID}` as const);

type DaysDecided = Pick<Decision<RequestedTimeOff, DeniedDays>, 'record' | 'entered' | 'isApproved'>;
/** Of each day, in their order. They may have been changed since it was opened. */
export const approvalsOf = ({ record, entered, isApproved }: DaysDecided): readonly boolean[] =>
  record.days.map((day) => isApproved && !entered.denied.includes(nameOf(day)));

/** Whether a request was settled as it was decided here. */
export const isAsDecided = (settled: RequestedTimeOff, { days }: RequestedTimeOff, approvals: readonly boolean[]): boolean => {
  const statuses = new Map(settled.days.map((day) => [day.TimeOffRequestDetailID, day.DetailStatus]));
  const statusOf = (at: number) => statuses.get(days[at]!.TimeOffRequestDetailID) ?? settled.RequestStatus;
  return approvals.every((isApproved, at) => isGranted(statusOf(at)) === isApproved);
};

interface Prospects {
  userId: UserId;
  PayTypeID: number | undefined;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  /** Today, where that is known. */
  available?: Seconds;
}

/** What speaks for days off, and against them. Whatever the request doesn’t tell enough for is not known. */
export const prospects = (account: TimeAccount, { userId, PayTypeID, StartDateTime, EndDateTime, available }: Prospects) => ({
  /** What there will be on the last of the days. */
  async balance(): Promise<Seconds> {
    if (!EndDateTime || PayTypeID === undefined) return orUnknown(undefined);
    const AsOfDate = dayIn(EndDateTime);
    if (available !== undefined && AsOfDate <= today()) return available;
    const asked = { TLRUserID: userId, PayTypeID, AsOfDate };
    return orUnknown((await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES', asked)).ProjectedBalance);
  },
  /** Who else is away on these days. */
  async others() {
    if (!StartDateTime || !EndDateTime) return undefined;
    const asked = { StartDateTime, EndDateTime };
    const found = await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS', asked);
    return found.ApprovedTimeOffRequests?.filter(({ UserID }) => UserID !== userId) ?? [];
  },
});
