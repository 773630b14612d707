/** What the services for job postings and the page call by the same names. */

export const jobStatuses = { active: 'Active', paused: 'Paused', closed: 'Closed' } as const;
export const candidateStatuses = {
  new: 'New',
  reviewed: 'Reviewed',
  contacting: 'Contacting',
  hired: 'Hired',
  rejected: 'Rejected',
} as const;
export const sponsorshipPlans = { free: 'FREE', daily: 'DAILY', monthly: 'MONTHLY', other: 'OTHER' } as const;

export const jobCountry = 'US';
export const jobTypes = {
  fullTime: 'FULL_TIME',
  partTime: 'PART_TIME',
  temporary: 'TEMPORARY',
  contract: 'CONTRACT',
  internship: 'INTERNSHIP',
} as const;
export const payPeriods = { hour: 'HOUR', day: 'DAY', week: 'WEEK', month: 'MONTH', year: 'YEAR' } as const;
export const applyMethods = { email: 'EMAIL', url: 'URL' } as const;

/** The role of those who may connect their company to the job board. */
export const superAdministratorRole = 'SUPER_ADMIN';

/** The application of the hiring partner’s, beside the HR Center. */
export const hiringPartnerAppId = 'INDEED_HIRING';
/** Companies with the first, and neither of the others, post their jobs with the hiring partner, in an application of its own. */
export const hiringConfigurations = {
  controlled: 'AM_HRNG_CTRLD_ACCESS',
  managed: 'CM_HIRING_CONFIGURATION',
  classic: 'AM_CLASSIC_HIRING',
} as const;
