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
 * and other texts are hidden completely.
 */
function partlyMasked(text: string, right: Right | undefined): string | null {
  const isNumber = /^[\d•* -]+$/.test(text) && !isDay(text);
  return isNumber && right?.visible && right.partialMask ? maskNumbers(text, right) : null;
}

/**
 * Returns the open requests or the history. Numbers and birth dates of other people are masked as
 * the user's rights require. Requests without an id are left out, because no one can decide on
 * them.
 */
export async function loadRequests(
  caid: string,
  state: 'current' | 'history',
): Promise<ApprovalRequest[]> {
  const requests = await approvals.requests({ caid, state });
  const found = requests.filter(({ id }) => id);
  const allChanges = found.flatMap(({ changes = [] }) => changes);
  const codes = [accounts, ...allChanges.flatMap(({ securityGuid }) => securityGuid ?? [])];
  const rights = await rightsOrNone(caid, Object.fromEntries(codes.map((code) => [code, code])));

  const masked = (
    text: string,
    { securityGuid }: RequestedChange,
    { changeType }: ApprovalRequest,
  ) => {
    if (securityGuid) {
      const right = rights[securityGuid];
      return right?.isMasked === false ? text : partlyMasked(text, right);
    }
    return changeType === changeTypes.directDeposit ? maskNumbers(text, rights[accounts]) : text;
  };
  const { guid } = userInfo();
  const maskChanges = (
    changes: readonly RequestedChange[],
    _right: unknown,
    request: ApprovalRequest,
  ) => {
    const person = request.about ?? request.requestedBy;
    if (person?.guid === guid) return changes;
    return changes.map((change) => ({
      ...change,
      before: change.before && masked(change.before, change, request),
      after: change.after && masked(change.after, change, request),
    }));
  };
  return asSeen(rights, { changes: maskChanges }, found);
}
