/** What screens and service call by the same names. */

/** The `source` of whoever comes from a request for feedback: the drawer begins with the rating. */
export const taskSource = 'Tasks';
/** And that of the search: how long the job takes is measured. */
export const searchSource = 'CandidateSearch';

/** Where the registry has the address of the outside scheduler’s script, which defines `cronofy-scheduler-button`. Its host is one of `SCRIPT_HOSTS`. */
export const schedulerScriptKey = 'quon.hiring.cronofy.url';

/** Where the words of a search are looked for; left out, everywhere. */
export const searchTypes = { everywhere: 'ALL', person: 'PERSON', resume: 'RESUME' } as const;
/** Of a resume, for `searchResumeSubtypes`: one or several. Left out, all of it. */
export const resumeParts = { experience: 'EXPERIENCE', education: 'EDUCATION', skills: 'SKILLS' } as const;

export const hireTypes = {
  employee: 'EMPLOYEE',
  independentContractor: 'INDEPENDENT_CONTRACTOR',
  companyContractor: 'COMPANY_CONTRACTOR',
} as const;
/** What can happen beside a hire: nobody else can apply for the job; all others who have are told, and are no longer in the running. */
export const hireActions = { closeJob: 'CLOSE_JOB', tellOthers: 'TELL_OTHERS' } as const;

/** What has become of an offer. */
export const offerStates = { sent: 'SENT', accepted: 'ACCEPTED', declined: 'DECLINED', withdrawn: 'WITHDRAWN' } as const;
