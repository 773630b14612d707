import { type ApprovalRequest, approvals, changeTypes } from '@vandrel/company/approvals';
import { logAndSwallow } from '@vandrel/framework/errors';
import { numbersSeen, rightsOf } from '@vandrel/framework/rights';
import { UserInfoHelper } from '@vandrel/framework/user';

const codes = { numbers: 'V1_WORKER_BANK_ACCOUNT_NUMBERS' } as const;

/** What waits, or has been decided, with as much of others’ account numbers as the user may see. Without an id one can’t be decided. */
export async function requestsOf(caid: string, state: 'current' | 'history'): Promise<ApprovalRequest[]> {
  const rights = rightsOf(caid, codes).catch(logAndSwallow('Account numbers stay hidden.'));
  const [requests, found] = await Promise.all([approvals.requests({ caid, state }), rights]);
  const { guid } = UserInfoHelper.helper.getUserInfo();
  const isHidden = ({ changeType, about, requestedBy }: ApprovalRequest) =>
    changeType === changeTypes.directDeposit && (about ?? requestedBy)?.guid !== guid;
  const seen = (text: string | undefined) => text && numbersSeen(text, found?.numbers);
  return requests
    .filter(({ id }) => id)
    .map((one) =>
      isHidden(one)
        ? { ...one, changes: one.changes?.map(({ before, after, ...change }) => ({ ...change, before: seen(before), after: seen(after) })) }
        : one,
    );
}
