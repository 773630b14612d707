/** What the company's service and the page call by the same names. */

/** Components whose rights say what somebody may do with a part of a company's settings: look (`visible`), or change it (`enabled`). */
export const settingsRights = {
  packages: 'V1_PACKAGES_SECURITY_GUID',
  jobs: 'V1_JOB_COSTING',
  laborAssignments: 'V1_LABOR_DISTRIBUTION',
  profile: 'V1_COMPANY_PROFILE',
  organizations: 'V1_COMPANY_ORGANIZATIONS',
  places: 'V1_COMPANY_LOCATIONS',
  positions: 'V1_COMPANY_POSITIONS',
  taxes: 'V1_COMPANY_TAXES',
  taxCenter: 'V1_TAX_CENTER',
  accounts: 'V1_COMPANY_BANK_ACCOUNTS',
  /** History and saved mappings, for whoever has all of it. */
  imports: '00K2YZNBHR0OVC17LJU5',
} as const;

const method = (deliveryMethodName: string, deliveryMethodType: string, deliveryMethodCode: string) => ({
  deliveryMethodName,
  deliveryMethodType,
  deliveryMethodCode,
});
/** How a package goes out. The last two take no other way, and no address. */
export const deliveryMethods = {
  fedex: method('FedEx', 'Priority overnight', 'FEDEX.PO'),
  ups: method('UPS', 'Next day air', 'UPS.NDA'),
  usps: method('USPS', 'First-Class', 'USPS.USMFC'),
  online: method('Online', 'Reports', 'ONLINE'),
  fax: method('Fax', 'Reports', 'FAX'),
} as const;

export const addressTypes = { postal: 'POSTAL', electronic: 'ELECTRONIC', telecom: 'TELECOM' } as const;
export const postalAddressTypes = { street: 'STREET_ADDRESS', box: 'PO_BOX_ADDRESS' } as const;
/** What is in a package: a payroll, the returns of a quarter, the forms W-2 of a year. */
export const packageTypes = { payroll: 'PAYROLL', quarter: 'QE', year: 'W2' } as const;
/** By the kind of client: one that runs its payroll alone, with the firm's help, or as a member of an employer organization. */
export const productCodes = { CORE: 'PAYROLL', ASO: 'VARLONE', PEO: 'KDS' } as const;

/** What an address of a company is to it. Packages go to all but its agent’s. */
export const addressRoles = { legal: 'LEGAL', location: 'LOCATION', mailing: 'MAILING', agent: 'AGENT' } as const;

/** Of a company’s addresses a search brings these members, and those of companies that aren’t closed. */
export const addressSearchDefaults = { projections: ['clientPostalAddress'], clientAccountStatuses: ['ACTIVE', 'PENDING'] } as const;

/** What a contact is to the company. There is one main contact at most. */
export const contactTypes = {
  main: { type: 'MAIN_CONTACT', name: 'Main contact' },
  general: { type: 'GENERAL_CONTACT', name: 'General contact' },
} as const;
/** Of whoever has helped to set the company up. */
export const onboardingResponsibility = { id: 'ONBOARDING', name: 'Onboarding' } as const;
/** Whose number a company pays its taxes under: its own, or its owner’s. */
export const taxIdTypes = { employer: 'EIN', person: 'SSN' } as const;

/** The kinds of a company’s taxes. A `TaxInfoGroup` has them by these names. */
const taxTypes = {
  federalUnemployment: 'federalUnemployment',
  stateIncomeTax: 'stateIncomeTax',
  stateUnemployment: 'stateUnemployment',
  stateSurcharge: 'stateSurcharge',
  stateDisability: 'stateDisability',
  statePaidLeave: 'statePaidLeave',
  stateLongTermCare: 'stateLongTermCare',
  stateTransit: 'stateTransit',
  stateWorkersCompensation: 'stateWorkersCompensation',
} as const;
export type TaxType = keyof typeof taxTypes;
/** By state: nobody has one of such taxes without the others. */
export const linkedTaxes: Readonly<Record<string, readonly (readonly TaxType[])[]>> = {
  CALIFORNIA: [['stateUnemployment', 'stateSurcharge', 'stateDisability']],
  COLORADO: [['stateUnemployment', 'stateSurcharge']],
  KENTUCKY: [['stateUnemployment', 'stateSurcharge']],
  NEW_JERSEY: [['stateUnemployment', 'stateDisability', 'statePaidLeave']],
  NEW_YORK: [['stateDisability', 'statePaidLeave']],
  OREGON: [['stateIncomeTax', 'stateTransit']],
  WASHINGTON: [['statePaidLeave', 'stateLongTermCare']],
};
/** In place of a taxpayer id that the company still has to tell. */
export const missingTaxpayerId = 'Missing';

/** By this a search for workers says that it has found none. */
export const noWorkersFoundId = 'ENT-WORKER-NO-SEARCH-RESULTS';

/** Of a file with jobs. */
export const jobFileType = 'SCDI_COMPANY_JOB';
/** The heads of its columns, in any order. A company's own names for the segments are understood, too. */
export const jobFileColumns = {
  segmentOne: 'Segment 1',
  segmentTwo: 'Segment 2',
  segmentThree: 'Segment 3',
  startDate: 'Start date',
  endDate: 'End date',
  taxStates: 'State',
  shift: 'Shift',
  workerCompClassCode: 'Class code',
} as const;
/** What became of a file that was read: all of it can be saved, some rows have to be corrected, or there is nothing to read in it. */
export const importStatuses = { READY: 'READY', WITH_ERRORS: 'WITH_ERRORS', FAILED: 'FAILED' } as const;

/** Who may do what for a company: `securityRoleID`s, and the `role.id` of an administrator. */
export const securityRoles = {
  superAdministrator: 'SUPER_ADMIN',
  companyAdministrator: 'COMPANY_ADMIN',
  hrAdministrator: 'HR_ADMIN',
  payrollAdministrator: 'PAYROLL_ADMIN',
} as const;
