import type { ApprovalRequest } from '@vandrel/company/approvals';

/** Whom a request is about, where that isn’t whoever has made it. */
export const aboutOther = ({ about, requestedBy }: ApprovalRequest): string | undefined =>
  about?.name === requestedBy?.name ? undefined : about?.name;
