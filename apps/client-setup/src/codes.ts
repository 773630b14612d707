export { securityRoles } from '@vandrel/company/codes';

// Names and codes that the onboarding service and the portal share.

/** The areas of the set-up. Each has its own application. */
export const templateNames = {
  company: 'CSO_Company_Setup',
  fullServiceCompany: 'CSO_Full_Service_Company_Setup',
  payroll: 'CSO_Payroll_Setup',
  people: 'CSO_People_Setup',
  taxes: 'CSO_Tax_Setup',
  signing: 'CSO_Document_Signing',
  /** The tasks of the firm's own staff. */
  vandrel: 'CSO_Vandrel_Setup',
} as const;

export const companyActivityNames = {
  firstSteps: 'CS_What_To_Have_Ready',
  information: 'CS_Company_Information',
  bankAccount: 'CS_Bank_Account',
  mainContact: 'CS_Main_Contact',
} as const;

export const peopleActivityNames = {
  firstSteps: 'PS_What_To_Have_Ready',
  paySchedule: 'PS_Pay_Schedule',
  stateTaxes: 'PS_State_And_Local_Taxes',
  workers: 'PS_Add_Worker',
} as const;
/**
 * The activities of the area "payroll". For full-service clients, this area replaces "people" and
 * "taxes".
 */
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
/**
 * Additional activities of the area "company" for full-service clients. Other clients have them in
 * other areas.
 */
export const fullServiceActivityNames = {
  paySchedule: 'CS_Pay_Schedule',
  history: 'CS_Prior_Payroll',
} as const;
export const signingActivityNames = {
  documents: 'DS_Sign_Documents',
  submit: 'DS_Submit',
} as const;
/** The activities of the firm's own area. Clients see them as locked. */
export const firmActivityNames = {
  paySchedule: 'VS_Pay_Schedule',
  review: 'VS_Company_Review',
} as const;

/**
 * The tasks of these activities, in the order in which they are done. Some tasks occur in several
 * areas.
 */
export const taskNames = {
  firstSteps: 'FIRST_STEPS_V2',
  /** The older name of `firstSteps`, for companies whose set-up began earlier. */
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

/**
 * Why the last task is on hold after the client has submitted: the firm checks the data, or
 * corrects a failure.
 */
export const submissionHoldReasons: readonly string[] = ['SUBMIT_SUCCESS', 'SUBMIT_FAIL'];
/**
 * Why a signing task can be on hold. The task can still be opened, because its view explains the
 * reason.
 */
export const signingHoldReasons: readonly string[] = [...submissionHoldReasons, 'KBA_PAUSE'];

/**
 * The id of a staff role. Staff with this role at the client's branch see the
 * `restrictedActivityNames` as locked.
 */
export const restrictedRoleId: string = '00DCE1NVJJFUN3OODIAM';
export const restrictedActivityNames: readonly string[] = [companyActivityNames.bankAccount];

/** The entitlements that control what the user can see and change in the set-up. */
export const rights = {
  company: 'CSO_COMPANY_SETUP',
  bankAccount: 'CSO_BANK_ACCOUNT',
  payroll: 'CSO_PAYROLL_SETUP',
} as const;
export type RightName = keyof typeof rights;

/** The start of the product code of a bundle, which combines several products. */
export const bundleCodePrefix = 'BDL';

/** A company has this configuration while it is being set up. */
export const onboardingConfigurationId = 'CLIENT_ONBOARDING';

/**
 * The id of the message with which the service refuses to remove a company's last super
 * administrator.
 */
export const lastSuperAdministratorMessageId = 'SETUP301';

/** The firm's time zone. It decides which dates of a year can still be chosen. */
export const firmTimeZone = 'America/New_York';
