import { today } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import { isRefusal } from '@vandrel/framework/sent-once';
import { type TimeAccount, TimeRefusal, wordsIn } from '@vandrel/time/account';
import { dayIn, orUnknown } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import type { Seconds, UserId, WallClock } from '@vandrel/time/records';
import type { RequestedDay, TimeOffToDecide } from '@vandrel/time/tasks';
import { isEqual } from 'es-toolkit';
import type { Step } from './task-drawer';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.timeOff';
type Reason = 'locked' | 'closed' | 'maxNegative' | 'overtaken' | 'failed';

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

type ToDecide = Pick<TimeOffToDecide, 'RequestID' | 'RequestStatus' | 'RequestedHours' | 'PayTypeId'> & {
  days: readonly Pick<RequestedDay, 'TimeOffRequestDetailID' | 'StartDateTime'>[];
};
interface Decision {
  /** As it was read. */
  request: ToDecide;
  /** As it stands now: the service also takes a decision that comes after another one. Nothing once that is made. */
  now(): Promise<ToDecide | undefined>;
  /** Of each day, in their order. */
  approvals: readonly boolean[];
  MgrNotes: string;
}

/** Grants or denies each day of a request, with what is said about it. */
export async function decide(account: TimeAccount, { request, now, approvals, MgrNotes }: Decision, step?: Step): Promise<void> {
  const { RequestID: TimeOffRequestID, days } = request;
  const Days = days.map(({ TimeOffRequestDetailID }, at) => ({ TimeOffRequestDetailID, IsApproved: approvals[at]! }));
  await mustStillStand(request, now);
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

const matterOf = ({ RequestStatus, RequestedHours, PayTypeId, days }: ToDecide) => [
  RequestStatus,
  RequestedHours,
  PayTypeId,
  days.map(({ TimeOffRequestDetailID, StartDateTime }) => [TimeOffRequestDetailID, StartDateTime]),
];
async function mustStillStand(request: ToDecide, now: Decision['now']): Promise<void> {
  const standing = await now().catch((error) => {
    throw isRefusal(error) ? error : objection(undecided('failed'));
  });
  if (!standing) throw new TimeRefusal({ Success: false, StatusCode: statusCodes.INVALID_REQUEST });
  if (!isEqual(matterOf(standing), matterOf(request))) throw new TimeRefusal({ Success: false, StatusCode: statusCodes.FAILED_HASH_CHECK });
}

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
