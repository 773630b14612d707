import type { ApprovalRequest } from '@vandrel/company/approvals';

/** Whom a request concerns: whoever has made it, unless it names somebody else. */
export const concernedName = ({ about, requestedBy }: ApprovalRequest): string | undefined => about?.name ?? requestedBy?.name;

/** Who has made it, where that is somebody else. */
export const otherRequesterName = (request: ApprovalRequest): string | undefined => {
  const name = request.requestedBy?.name;
  return name === concernedName(request) ? undefined : name;
};
