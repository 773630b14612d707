/** What the services of notes and goals and the page call by the same names. */

/** By which notes are found again. Goals have the same. */
export const noteTags = ['Career', 'Compensation', 'Feedback', 'Goals', 'Performance', 'Recognition', 'Schedule', 'Training'] as const;

/** Why nobody gets the notes about themselves as an administrator. */
export const selfAccessErrorCode = 'ERROR_ADMIN_SELF_ACCESS';

export const goalStatuses = { completed: 'Completed', unknown: 'Unknown' } as const;
