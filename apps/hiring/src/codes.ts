/** What the company’s own hiring service and the page call by the same names. Kinds of jobs and of pay stand in `data/job-codes`. */

export const hiringAppId = 'HIRING';
/**
 * Whose right is `enabled` changes what stands in a posting. `enableFull` is needed to add, publish, close or delete one, to send an offer,
 * and for how the whole company hires.
 */
export const hiringRight = 'V1_HIRING';

export const jobPhases = { draft: 'DRAFT', publishing: 'PUBLISHING', failed: 'PUBLICATION_FAILED', published: 'PUBLISHED' } as const;
/** Whether somebody can apply, once it is published. */
export const jobStates = { active: 'ACTIVE', closed: 'CLOSED' } as const;
export const workplaceTypes = { onSite: 'ON_SITE', hybrid: 'HYBRID', remote: 'REMOTE' } as const;

/** Where postings go, beside the company’s own page for them. The service may know others. */
export const jobBoards = {
  INDEED: { label: 'Indeed' },
  ZIPRECRUITER: { label: 'ZipRecruiter' },
  LINKEDIN: { label: 'LinkedIn' },
} as const;

/** What happens by itself, and when. */
export const actionTriggers = { reached: 'STAGE_REACHED' } as const;
export const actionTypes = { thank: 'SEND_MESSAGE', askFeedback: 'REQUEST_FEEDBACK' } as const;
