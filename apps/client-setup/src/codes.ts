export { securityRoles } from '@vandrel/company/codes';

// What the onboarding service and the page call by the same names.

/** Areas of the set-up, each with an application of its own. */
export const templateNames = {
  company: 'CSO_Company_Setup',
  fullServiceCompany: 'CSO_Full_Service_Company_Setup',
  payroll: 'CSO_Payroll_Setup',
  people: 'CSO_People_Setup',
  taxes: 'CSO_Tax_Setup',
  signing: 'CSO_Document_Signing',
  /** The firm’s own. */
  vandrel: 'CSO_Vandrel_Setup',
} as const;

/** Of the company’s set-up. */
export const companyActivityNames = {
  firstSteps: 'CS_What_To_Have_Ready',
  information: 'CS_Company_Information',
  bankAccount: 'CS_Bank_Account',
  mainContact: 'CS_Main_Contact',
} as const;

/** Of the people’s set-up. */
export const peopleActivityNames = {
  firstSteps: 'PS_What_To_Have_Ready',
  paySchedule: 'PS_Pay_Schedule',
  stateTaxes: 'PS_State_And_Local_Taxes',
  workers: 'PS_Add_Worker',
} as const;
/** Of the payroll’s: those for whom the firm does more have all of them there. */
export const payrollActivityNames = {
  firstSteps: 'PY_What_To_Have_Ready',
  paySchedule: 'PY_Pay_Schedule',
  workers: 'PY_Add_Worker',
  history: 'PY_Prior_Payroll',
  federalFiling: 'PY_Federal_Filing',
  stateTaxes: 'PY_State_And_Local_Taxes',
} as const;
export const taxActivityNames = {
  firstSteps: 'TS_What_To_Have_Ready',
  federalFiling: 'TS_Federal_Filing',
  options: 'TS_Options',
  documents: 'TS_Sign_Documents',
} as const;
/** Of the company’s where the firm does more: what it has paid before belongs to it, and when it pays. */
export const fullServiceActivityNames = { paySchedule: 'CS_Pay_Schedule', history: 'CS_Prior_Payroll' } as const;
export const signingActivityNames = { documents: 'DS_Sign_Documents', submit: 'DS_Submit' } as const;
/** Of the firm’s own, which clients find locked. */
export const firmActivityNames = { paySchedule: 'VS_Pay_Schedule', review: 'VS_Company_Review' } as const;

/** Of these activities, in the order in which they are done. Several areas have the same ones. */
export const taskNames = {
  firstSteps: 'FIRST_STEPS_V2',
  /** The same, of those who began earlier. */
  formerFirstSteps: 'FIRST_STEPS',
  generalInformation: 'GENERAL_INFORMATION',
  legalInformation: 'LEGAL_INFORMATION',
  bankAccount: 'BANK_ACCOUNT',
  mainContact: 'MAIN_CONTACT',
  peopleFirstSteps: 'PEOPLE_FIRST_STEPS',
  payrollFirstSteps: 'PAYROLL_FIRST_STEPS',
  taxFirstSteps: 'TAX_FIRST_STEPS',
  paySchedule: 'PAY_SCHEDULE',
  workers: 'ADD_WORKER',
  history: 'PRIOR_PAYROLL',
  federalFiling: 'FEDERAL_FILING_INFORMATION',
  stateTaxes: 'STATE_LOCAL_TAX_INFORMATION',
  optionalProducts: 'OPTIONAL_PRODUCTS',
  physicalAddress: 'PHYSICAL_ADDRESS',
  signatory: 'AUTHORIZED_SIGNATORY',
  documents: 'SELECT_DOCUMENTS',
  serviceAgreement: 'DOCUMENT_ESIG_SERVICE_AGREEMENTS',
  recommended: 'RECOMMENDED_ITEMS',
  submit: 'SUBMIT_ONBOARDING',
  companyReview: 'COMPANY_REVIEW',
} as const;

/** Of the last step, once the client has taken it: the firm checks it, or puts right what has failed. */
export const submissionHoldReasons: readonly string[] = ['SUBMIT_SUCCESS', 'SUBMIT_FAIL'];
/** Why a task of signing is on hold. What it shows then says more. */
export const signingHoldReasons: readonly string[] = [...submissionHoldReasons, 'KBA_PAUSE'];

/** Staff who have it at a client’s branch find these activities locked. */
export const restrictedRoleId: string = '00DCE1NVJJFUN3OODIAM';
export const restrictedActivityNames: readonly string[] = [companyActivityNames.bankAccount];

/** By which the entitlements tell what somebody may see and change of the set-up. */
export const rights = { company: 'CSO_COMPANY_SETUP', bankAccount: 'CSO_BANK_ACCOUNT', payroll: 'CSO_PAYROLL_SETUP' } as const;
export type RightName = keyof typeof rights;

/** Companies that are being set up carry it. */
export const onboardingConfigurationId = 'CLIENT_ONBOARDING';

/** The message by which the service keeps a company from being without its last super administrator. */
export const lastSuperAdministratorMessageId = 'SETUP301';

/** Of the firm, which decides by it what can still be chosen of a year. */
export const firmTimeZone = 'America/New_York';
