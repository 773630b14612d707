/** The codes that the hiring service uses for candidates. */

/** The `source` if the drawer is opened from a feedback task. It then opens with the rating. */
export const taskSource = 'Tasks';
/**
 * The `source` if the drawer is opened from the search. The time to load the job is then measured.
 */
export const searchSource = 'CandidateSearch';

/**
 * The registry's key for the address of the scheduler's script, which defines
 * `cronofy-scheduler-button`. Its host must be one of `SCRIPT_HOSTS`.
 */
export const schedulerScriptKey = 'quon.hiring.cronofy.url';

/** Where to look for the search words. If missing, everywhere. */
export const searchTypes = { everywhere: 'ALL', person: 'PERSON', resume: 'RESUME' } as const;
/** The parts of a resume, for `searchResumeSubtypes`. If missing, the whole resume is searched. */
export const resumeParts = {
  experience: 'EXPERIENCE',
  education: 'EDUCATION',
  skills: 'SKILLS',
} as const;

export const hireTypes = {
  employee: 'EMPLOYEE',
  independentContractor: 'INDEPENDENT_CONTRACTOR',
  companyContractor: 'COMPANY_CONTRACTOR',
} as const;
/**
 * What else can happen with a hire. `closeJob`: nobody can apply any more. `tellOthers`: all other
 * applicants are rejected and get a message.
 */
export const hireActions = { closeJob: 'CLOSE_JOB', tellOthers: 'TELL_OTHERS' } as const;

export const offerStates = {
  sent: 'SENT',
  accepted: 'ACCEPTED',
  declined: 'DECLINED',
  withdrawn: 'WITHDRAWN',
} as const;
