// What the onboarding service and the page call by the same names.

/** Areas of the set-up, each with an application of its own. */
export const templates = {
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
export const activities = {
  firstSteps: 'CS_What_To_Have_Ready',
  information: 'CS_Company_Information',
  bankAccount: 'CS_Bank_Account',
  mainContact: 'CS_Main_Contact',
} as const;

/** Of these activities, in the order in which they are done. */
export const tasks = {
  firstSteps: 'FIRST_STEPS_V2',
  /** The same, of those who began earlier. */
  formerFirstSteps: 'FIRST_STEPS',
  generalInformation: 'GENERAL_INFORMATION',
  legalInformation: 'LEGAL_INFORMATION',
  bankAccount: 'BANK_ACCOUNT',
  mainContact: 'MAIN_CONTACT',
} as const;

/** Who may do what of the set-up: `securityRoleID`s, and the `role.id` of an administrator. */
export const securityRoles = {
  superAdministrator: 'SUPER_ADMIN',
  companyAdministrator: 'COMPANY_ADMIN',
  hrAdministrator: 'HR_ADMIN',
  payrollAdministrator: 'PAYROLL_ADMIN',
} as const;

/** Staff who have it at a client’s branch find these activities locked. */
export const restrictedRole: string = '00DCE1NVJJFUN3OODIAM';
export const lockedActivities: readonly string[] = [activities.bankAccount];

/** Companies that are being set up carry it. */
export const onboardingConfiguration = 'CLIENT_ONBOARDING';

/** The message by which the service keeps a company from being without its last super administrator. */
export const lastSuperAdministrator = 'SETUP301';
