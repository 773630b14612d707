/** What the people services and the page call by the same names. */

/** The component whose rights say what somebody may do with the people of a company: look, ask for changes (`enabled`), make them (`enableFull`). */
export const peopleAdministrationRight = 'PEOPLE_ADMINISTRATION';

/** What only some may see of a person, by the components that their rights are given for. */
export const guardedFieldRights = {
  taxId: '00K2YZNBHR0OVC17LJT2',
  birthDate: '00K2YZNBHR0OVC17LJT3',
  genderIdentity: '00K2YZNBHR0OVC17LJT0',
} as const;

/** The day by which the record is kept that a person began with. Nobody chooses it. */
export const firstRecordDay = '1800-01-01';

/** What an address is for. */
export const addressUses = { delivery: 'DELIVERY', residential: 'RESIDENTIAL' } as const;

export const genderIdentities = ['WOMAN', 'MAN', 'NON_BINARY', 'OTHER', 'NOT_DISCLOSED'] as const;
export const ethnicOrigins = ['ASIAN', 'BLACK', 'HISPANIC', 'NATIVE', 'PACIFIC', 'WHITE', 'SEVERAL', 'NOT_DISCLOSED'] as const;

/** What a new worker has to do. */
export const workerTaskTypes = {
  PERSONAL: 'PERSONAL',
  FEDERAL_TAXES: 'FEDERAL_TAXES',
  STATE_TAXES: 'STATE_TAXES',
  EMERGENCY_CONTACTS: 'EMERGENCY_CONTACTS',
  DIRECT_DEPOSIT: 'DIRECT_DEPOSIT',
  EEO: 'EEO',
  I9: 'FORM_I9',
  ONBOARDING_DOCS: 'ONBOARDING_DOCUMENTS',
  PEO_DOCUMENTS: 'PEO_DOCUMENTS',
  TAX_CREDIT: 'WORK_OPPORTUNITY_TAX_CREDIT',
  /** Forms that are made for them, to be signed: for taxes, and for direct deposit. */
  TAX_FORM: 'GENERATE_FT_ESIGN',
  BANK_FORM: 'GENERATE_DD_ESIGN',
} as const;

/** The configuration of companies that have their new people’s right to work checked, and the component whose right lets somebody do it. */
export const formI9 = { configuration: 'FORM_I9_SETUP', right: 'FORM_I9' } as const;
