/** The codes that the performance service uses for assessments and imports. */

export const dueDateStatuses = {
  notDue: 'notdue',
  overdue: 'overdue',
  today: 'duetoday',
  tomorrow: 'duetomorrow',
  thisWeek: 'duewithintheweek',
} as const;

/** The schedule type of new-hire reviews, which have no review period. */
export const newHireScheduleTypeId = 9;

export const importStatuses = {
  started: 'Started',
  validating: 'Validating',
  /** The rows were checked, and the valid ones can be posted. */
  pendingApproval: 'PendingApproval',
  errorValidating: 'ErrorValidating',
  approved: 'Approved',
  posting: 'Posting',
  completed: 'Completed',
} as const;
/** The statuses in which the service is still working on the file. */
export const runningImportStatuses: readonly string[] = [
  importStatuses.started,
  importStatuses.validating,
  importStatuses.approved,
  importStatuses.posting,
];

/** The columns of an import file, in order. The first row contains these names. */
export const importColumns = {
  employeeId: 'Employee ID',
  reviewDate: 'Review Date',
  reviewerType: 'Reviewer Type',
  score: 'Score',
  reviewerId: 'Reviewer ID',
} as const;
