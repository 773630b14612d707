import { type ApprovalRequest, approvals, changeTypes, type RequestedChange } from '@vandrel/company/approvals';
import { isDay } from '@vandrel/core/day';
import { asSeen, maskNumbers, type Right, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { userInfo } from '@vandrel/framework/user';

const accounts = rightCodes.workerAccounts;

/** Of a number somebody may see the end, of a date nothing. */
const partOf = (text: string, right: Right | undefined) =>
  right && /^[\d•* -]+$/.test(text) && !isDay(text) && right.visible && right.partialMask ? maskNumbers(text, right) : null;

/** What waits, or has been decided, with as much of others’ numbers and birth dates as the user may see. Without an id one can’t be decided. */
export async function requestsOf(caid: string, state: 'current' | 'history'): Promise<ApprovalRequest[]> {
  const found = (await approvals.requests({ caid, state })).filter(({ id }) => id);
  const guids = found.flatMap(({ changes = [] }) => changes.flatMap(({ securityGuid }) => securityGuid ?? []));
  const rights = await rightsOrNone(caid, Object.fromEntries([accounts, ...guids].map((code) => [code, code])));
  const { guid } = userInfo();
  const seen = (text: string, { securityGuid }: RequestedChange, { changeType }: ApprovalRequest) => {
    if (!securityGuid) return changeType === changeTypes.directDeposit ? maskNumbers(text, rights[accounts]) : text;
    return rights[securityGuid]?.isMasked === false ? text : partOf(text, rights[securityGuid]);
  };
  return asSeen(
    rights,
    {
      changes: (changes, _, request) =>
        (request.about ?? request.requestedBy)?.guid === guid
          ? changes
          : changes.map((change) => ({
              ...change,
              before: change.before && seen(change.before, change, request),
              after: change.after && seen(change.after, change, request),
            })),
    },
    found,
  );
}
