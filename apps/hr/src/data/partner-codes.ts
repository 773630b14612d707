/** The applications beside the HR Center, which opens them. */
export const partnerApplications = {
  compliance: 'COMPLIANCE',
  connect: 'CONNECT_ISSUES_ADM',
  /** The same for the firm's staff. */
  connectInternal: 'CONNECT_ISSUES_ADMINT',
  formI9: 'I9EVERIFY',
} as const;

/** How far an issue is that was raised for a company. */
export const issueStatuses = { open: 'OPEN', inProgress: 'IN_PROGRESS', waiting: 'WAITING', resolved: 'RESOLVED' } as const;
