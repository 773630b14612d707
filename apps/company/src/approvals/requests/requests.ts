import {
  type ApprovalRequest,
  approvals,
  changeTypes,
  type RequestedChange,
} from '@vandrel/company/approvals';
import { isDay } from '@vandrel/core/day';
import {
  asSeen,
  maskNumbers,
  type Right,
  rightCodes,
  rightsOrNone,
} from '@vandrel/framework/rights';
import { userInfo } from '@vandrel/framework/user';

const accounts = rightCodes.workerAccounts;

/**
 * Returns a number with only its last digits visible, if the user has the right to see them. Dates
 * are hidden completely.
 */
const partOf = (text: string, right: Right | undefined) =>
  right && /^[\d•* -]+$/.test(text) && !isDay(text) && right.visible && right.partialMask
    ? maskNumbers(text, right)
    : null;

/**
 * Returns the open requests or the history. Numbers and birth dates of other people are masked as
 * the user's rights require. Requests without an id are left out, because no one can decide on
 * them.
 */
export async function requestsOf(
  caid: string,
  state: 'current' | 'history',
): Promise<ApprovalRequest[]> {
  const requests = await approvals.requests({ caid, state });
  const found = requests.filter(({ id }) => id);
  const guids = found.flatMap(({ changes = [] }) =>
    changes.flatMap(({ securityGuid }) => securityGuid ?? []),
  );
  const rights = await rightsOrNone(
    caid,
    Object.fromEntries([accounts, ...guids].map((code) => [code, code])),
  );
  const { guid } = userInfo();
  const seen = (
    text: string,
    { securityGuid }: RequestedChange,
    { changeType }: ApprovalRequest,
  ) => {
    if (!securityGuid)
      return changeType === changeTypes.directDeposit ? maskNumbers(text, rights[accounts]) : text;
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
