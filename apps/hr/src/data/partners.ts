import type { OneOf } from '@vandrel/core/one-of';
import type { issueStatuses } from './partner-codes';

export interface ConnectIssue {
  id: string;
  title?: string;
  status?: OneOf<typeof issueStatuses>;
  /** The user who handles the issue. */
  issueOwnerUEId?: string;
  hasAssignees?: boolean;
}

/** A company whose employment data the user can report. The list includes the current company. */
export interface ReportingClient {
  caid: string;
  /** The company's ID as users know it. */
  clientId?: string;
  clientName?: string;
  /** Missing if the company has only one location. */
  locations?: { id: string; name?: string }[];
}
