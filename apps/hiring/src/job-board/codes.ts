/** The codes that the services for job postings use. */

export const jobStatuses = { active: 'Active', paused: 'Paused', closed: 'Closed' } as const;
export const candidateStatuses = {
  new: 'New',
  reviewed: 'Reviewed',
  contacting: 'Contacting',
  hired: 'Hired',
  rejected: 'Rejected',
} as const;
export const sponsorshipPlans = {
  free: 'FREE',
  daily: 'DAILY',
  monthly: 'MONTHLY',
  other: 'OTHER',
} as const;

export const jobCountry = 'US';
export const jobTypes = {
  fullTime: 'FULL_TIME',
  partTime: 'PART_TIME',
  temporary: 'TEMPORARY',
  contract: 'CONTRACT',
  internship: 'INTERNSHIP',
} as const;
export const payPeriods = {
  hour: 'HOUR',
  day: 'DAY',
  week: 'WEEK',
  month: 'MONTH',
  year: 'YEAR',
} as const;
export const applyMethods = { email: 'EMAIL', url: 'URL' } as const;

/** The role of users who can connect their company to the job board. */
export const superAdministratorRole = 'SUPER_ADMIN';

/** The hiring partner's application, which the HR Center opens. */
export const hiringPartnerAppId = 'INDEED_HIRING';
/**
 * Companies that have `controlled` but neither of the others post their jobs in the hiring
 * partner's application.
 */
export const hiringConfigurations = {
  controlled: 'AM_HRNG_CTRLD_ACCESS',
  managed: 'CM_HIRING_CONFIGURATION',
  classic: 'AM_CLASSIC_HIRING',
} as const;
