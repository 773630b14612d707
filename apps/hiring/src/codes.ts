/**
 * The codes that the company's own hiring service uses. Those for types of jobs and pay are in
 * `job-board/codes`.
 */

export const hiringAppId = 'HIRING';
/**
 * The right to hiring. `enabled` allows to edit postings. `enableFull` is needed to add, publish,
 * close or delete them, to send offers, and to change the company's hiring preferences.
 */
export const hiringRight = 'V1_HIRING';

export const jobPhases = {
  draft: 'DRAFT',
  publishing: 'PUBLISHING',
  failed: 'PUBLICATION_FAILED',
  published: 'PUBLISHED',
} as const;
/** Whether people can apply for a published posting. */
export const jobStates = { active: 'ACTIVE', closed: 'CLOSED' } as const;
export const workplaceTypes = { onSite: 'ON_SITE', hybrid: 'HYBRID', remote: 'REMOTE' } as const;

/** The job boards that the page offers. The service may know others. */
export const jobBoards = {
  INDEED: { label: 'Indeed' },
  ZIPRECRUITER: { label: 'ZipRecruiter' },
  LINKEDIN: { label: 'LinkedIn' },
} as const;

/** The events that start an action, and the types of actions. */
export const actionTriggers = { reached: 'STAGE_REACHED' } as const;
export const actionTypes = { thank: 'SEND_MESSAGE', askFeedback: 'REQUEST_FEEDBACK' } as const;
