import type { OneOf } from '@vandrel/core/one-of';
import type { issueStatuses } from './partner-codes';

export interface ConnectIssue {
  id: string;
  title?: string;
  status?: OneOf<typeof issueStatuses>;
  /** Who takes care of it. */
  issueOwnerUEId?: string;
  hasAssignees?: boolean;
}

/** Whose employment data the user can report together, the company among them. */
export interface ReportingClient {
  caid: string;
  /** As people write it. */
  clientId?: string;
  clientName?: string;
  /** Left out for a company that is all in one place. */
  locations?: { id: string; name?: string }[];
}
