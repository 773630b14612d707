/** The IDs of the partner applications that the HR Center opens. */
export const partnerApplications = {
  compliance: 'COMPLIANCE',
  connect: 'CONNECT_ISSUES_ADM',
  /** The same application for the firm's staff. */
  connectInternal: 'CONNECT_ISSUES_ADMINT',
  formI9: 'I9EVERIFY',
} as const;

export const issueStatuses = {
  open: 'OPEN',
  inProgress: 'IN_PROGRESS',
  waiting: 'WAITING',
  resolved: 'RESOLVED',
} as const;
