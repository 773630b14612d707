/** The codes that the services for notes and goals use. */

export const noteTags = [
  'Career',
  'Compensation',
  'Feedback',
  'Goals',
  'Performance',
  'Recognition',
  'Schedule',
  'Training',
] as const;

/** The error code if an administrator asks for notes about themselves. */
export const selfAccessErrorCode = 'ERROR_ADMIN_SELF_ACCESS';

export const goalStatuses = { completed: 'Completed', unknown: 'Unknown' } as const;
