import type { issueStatuses } from './partner-codes';

/** Both addresses answer `{ content }`, which is told here. */

/** GET /rest-connect/companies/:caid/issues answers a list of them. */
export interface ConnectIssue {
  id: string;
  title?: string;
  status?: (typeof issueStatuses)[keyof typeof issueStatuses];
  /** Who takes care of it. */
  issueOwnerUEId?: string;
  hasAssignees?: boolean;
}

/** GET /rest-compliance/companies/:caid/eeo1/clients: those whose employment data the user can report together, the company among them. */
export interface ReportingClient {
  caid: string;
  /** As people write it. */
  clientId?: string;
  clientName?: string;
  /** Left out for a company that is all in one place. */
  locations?: { id: string; name?: string }[];
}
