import type { ApprovalRequest } from '@vandrel/company/approvals';

/**
 * Returns the name of the person whom the request is about. If it names no one, this is the
 * requester.
 */
export const concernedName = ({ about, requestedBy }: ApprovalRequest): string | undefined =>
  about?.name ?? requestedBy?.name;

/** Returns the requester's name if the request is about another person. */
export const otherRequesterName = (request: ApprovalRequest): string | undefined => {
  const name = request.requestedBy?.name;
  return name === concernedName(request) ? undefined : name;
};
