/** What the performance service and the page call by the same names, of what people say in a review. */

export const dueDateStatuses = {
  notDue: 'notdue',
  overdue: 'overdue',
  today: 'duetoday',
  tomorrow: 'duetomorrow',
  thisWeek: 'duewithintheweek',
} as const;

/** Of reviews after somebody has been hired: there is no period that one could look up. */
export const newHireScheduleTypeId = 9;

export const importStatuses = {
  started: 'Started',
  validating: 'Validating',
  /** Its rows have been looked through, and what is right can be posted. */
  pendingApproval: 'PendingApproval',
  errorValidating: 'ErrorValidating',
  approved: 'Approved',
  posting: 'Posting',
  completed: 'Completed',
} as const;
/** It goes on by itself. */
export const runningImportStatuses: readonly string[] = [
  importStatuses.started,
  importStatuses.validating,
  importStatuses.approved,
  importStatuses.posting,
];

/** The columns of a file with past reviews, in their order. The first row names them. */
export const importColumns = {
  employeeId: 'Employee ID',
  reviewDate: 'Review Date',
  reviewerType: 'Reviewer Type',
  score: 'Score',
  reviewerId: 'Reviewer ID',
} as const;
