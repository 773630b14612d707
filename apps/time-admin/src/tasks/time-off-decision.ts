import { today } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { dayIn, orUnknown } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import type { Seconds, UserId, WallClock } from '@vandrel/time/records';
import type { Step } from './task-drawer';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.timeOff';
type Reason = 'locked' | 'closed' | 'maxNegative' | 'failed';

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

interface ToDecide {
  RequestID: number;
  days: readonly { TimeOffRequestDetailID: number }[];
}

/** Grants or denies each day of a request, in their order, with what is said about it. */
export async function decide(
  account: TimeAccount,
  { RequestID: TimeOffRequestID, days }: ToDecide,
  approvals: readonly boolean[],
  MgrNotes: string,
  step?: Step,
): Promise<void> {
  const Days = days.map(({ TimeOffRequestDetailID }, at) => ({ TimeOffRequestDetailID, IsApproved: approvals[at]! }));
  try {
    await account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', { TimeOffRequestID, Days, MgrNotes }, step);
  } catch (error) {
    const reason = error instanceof TimeRefusal && reasons[error.statusCode];
    throw reason ? objection(undecided(reason)) : error;
  }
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
