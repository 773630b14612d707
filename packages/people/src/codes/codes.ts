/** Names and codes that the people services and the portal share. */

/**
 * The component whose permissions control what a user can do with a company's people: see them,
 * request changes (`enabled`), or change them directly (`enableFull`).
 */
export const peopleAdministrationRight = 'PEOPLE_ADMINISTRATION';

/** Personal data that only some users can see, with the components that contain the permissions. */
export const guardedFieldRights = {
  taxId: '00K2YZNBHR0OVC17LJT2',
  birthDate: '00K2YZNBHR0OVC17LJT3',
  genderIdentity: '00K2YZNBHR0OVC17LJT0',
} as const;

/** The date of a person's first record. Users can't choose it. */
export const firstRecordDay = '1800-01-01';

/** The uses of an address. */
export const addressUses = { delivery: 'DELIVERY', residential: 'RESIDENTIAL' } as const;

export const genderIdentities = ['WOMAN', 'MAN', 'NON_BINARY', 'OTHER', 'NOT_DISCLOSED'] as const;
export const ethnicOrigins = [
  'ASIAN',
  'BLACK',
  'HISPANIC',
  'NATIVE',
  'PACIFIC',
  'WHITE',
  'SEVERAL',
  'NOT_DISCLOSED',
] as const;

/** The tasks of new employees. */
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
  /**
   * Forms that the service creates for the person to sign: one for taxes, one for direct deposit.
   */
  TAX_FORM: 'GENERATE_FT_ESIGN',
  BANK_FORM: 'GENERATE_DD_ESIGN',
} as const;

/**
 * A company with this configuration checks whether its new employees may work in the country. Users
 * need the permission for `right` to do that.
 */
export const formI9 = { configuration: 'FORM_I9_SETUP', right: 'FORM_I9' } as const;
