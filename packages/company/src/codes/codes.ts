/** Names and codes that the company service and the portal share. */

/**
 * The components whose permissions control each part of a company's settings: `visible` to see it,
 * `enabled` to change it.
 */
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
  /** The history of imports and the saved mappings. Needs full permission. */
  imports: '00K2YZNBHR0OVC17LJU5',
} as const;

const method = (
  deliveryMethodName: string,
  deliveryMethodType: string,
  deliveryMethodCode: string,
) => ({
  deliveryMethodName,
  deliveryMethodType,
  deliveryMethodCode,
});
/**
 * The delivery methods of packages. Packages that go online or by fax have no postal address, and
 * can't use another method.
 */
export const deliveryMethods = {
  fedex: method('FedEx', 'Priority overnight', 'FEDEX.PO'),
  ups: method('UPS', 'Next day air', 'UPS.NDA'),
  usps: method('USPS', 'First-Class', 'USPS.USMFC'),
  online: method('Online', 'Reports', 'ONLINE'),
  fax: method('Fax', 'Reports', 'FAX'),
} as const;

export const addressTypes = {
  postal: 'POSTAL',
  electronic: 'ELECTRONIC',
  telecom: 'TELECOM',
} as const;
export const postalAddressTypes = { street: 'STREET_ADDRESS', box: 'PO_BOX_ADDRESS' } as const;
/**
 * The contents of a package: a payroll, the tax returns of a quarter, or the W-2 forms of a year.
 */
export const packageTypes = { payroll: 'PAYROLL', quarter: 'QE', year: 'W2' } as const;
/**
 * The product codes for each kind of client: one that runs payroll itself, one that is helped by
 * the firm, and a member of a professional employer organization.
 */
export const productCodes = { CORE: 'PAYROLL', ASO: 'VARLONE', PEO: 'KDS' } as const;

/** What a company uses an address for. Packages can't be sent to the address of its agent. */
export const addressRoles = {
  legal: 'LEGAL',
  location: 'LOCATION',
  mailing: 'MAILING',
  agent: 'AGENT',
} as const;

/**
 * The default options of an address search: return the postal addresses, and leave out closed
 * accounts.
 */
export const addressSearchDefaults = {
  projections: ['clientPostalAddress'],
  clientAccountStatuses: ['ACTIVE', 'PENDING'],
} as const;

/** The kinds of contacts. A company has at most one main contact. */
export const contactTypes = {
  main: { type: 'MAIN_CONTACT', name: 'Main contact' },
  general: { type: 'GENERAL_CONTACT', name: 'General contact' },
} as const;
/** The responsibility of a contact who helps to set up the company. */
export const onboardingResponsibility = { id: 'ONBOARDING', name: 'Onboarding' } as const;
/**
 * The kind of tax id that a company uses: its own number, or the Social Security number of its
 * owner.
 */
export const taxIdTypes = { employer: 'EIN', person: 'SSN' } as const;

/** The kinds of taxes. They are also the names of the members in a `TaxInfoGroup`. */
export type TaxType =
  | 'federalUnemployment'
  | 'stateIncomeTax'
  | 'stateUnemployment'
  | 'stateSurcharge'
  | 'stateDisability'
  | 'statePaidLeave'
  | 'stateLongTermCare'
  | 'stateTransit'
  | 'stateWorkersCompensation';
/**
 * Taxes that only exist together, by state. If one of them is deleted, the others are deleted, too.
 */
export const linkedTaxes: Readonly<Record<string, readonly (readonly TaxType[])[]>> = {
  CALIFORNIA: [['stateUnemployment', 'stateSurcharge', 'stateDisability']],
  COLORADO: [['stateUnemployment', 'stateSurcharge']],
  KENTUCKY: [['stateUnemployment', 'stateSurcharge']],
  NEW_JERSEY: [['stateUnemployment', 'stateDisability', 'statePaidLeave']],
  NEW_YORK: [['stateDisability', 'statePaidLeave']],
  OREGON: [['stateIncomeTax', 'stateTransit']],
  WASHINGTON: [['statePaidLeave', 'stateLongTermCare']],
};
/** Sent instead of a tax id that the company hasn't entered yet. */
export const missingTaxpayerId = 'Missing';

/** The error code of a search that has found no employees. */
export const noWorkersFoundId = 'ENT-WORKER-NO-SEARCH-RESULTS';

export const jobFileType = 'SCDI_COMPANY_JOB';
/**
 * The column titles of that file, in any order. The company's own names for the segments are
 * accepted, too.
 */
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
/**
 * The result of reading a file: all rows can be saved, some rows have errors, or the file can't be
 * read.
 */
export const importStatuses = {
  READY: 'READY',
  WITH_ERRORS: 'WITH_ERRORS',
  FAILED: 'FAILED',
} as const;

/**
 * The roles of a company's users. They are used as `securityRoleID`, and as `role.id` of an
 * administrator.
 */
export const securityRoles = {
  superAdministrator: 'SUPER_ADMIN',
  companyAdministrator: 'COMPANY_ADMIN',
  hrAdministrator: 'HR_ADMIN',
  payrollAdministrator: 'PAYROLL_ADMIN',
} as const;
