/** What the documents service and the page call by the same names. */

/** The component whose rights say what somebody may do with a company's documents: look, change (`enabled`), delete (`enableFull`). */
export const documentAdministrationRight = 'DOCMANAGEMENT_ADMINISTRATION';

/** Which edition a company has, among the configurations of its platform group. */
export const editionConfigurationIds = { full: 'DOCMANAGEMENT', light: 'DOCMANAGEMENT_LIGHT' } as const;
export const hasLightEdition = (sold: readonly string[]): boolean =>
  sold.includes(editionConfigurationIds.light) && !sold.includes(editionConfigurationIds.full);

/** A company that has documents for new workers has this configuration, too. */
export const onboardingDocuments = 'DOCMANAGEMENT_ONBOARDING';

export const switches = {
  library: 'DOCMANAGEMENT_LIBRARY',
  notifications: 'DOCMANAGEMENT_NOTIFICATION_TOGGLE',
  /** Those who share a document may choose how its readers are told of it. */
  overrides: 'ADMIN_OVERRIDE_NOTIFICATIONS',
  /** The task that a tax or bank form is made for hears how far its signer is. */
  formTasks: 'PEO_ONBRD_ENHCMNTS_FEDW4_TOGGLE',
} as const;

/** What some companies have before others. */
export const betas = {
  signatures: {
    betaFlag: 'DOCMGMT_ESIGN_BETA_ELIG_TYPE',
    betaToggle: 'DOCMANAGEMENT_E_SIGNATURE_TOGGLE',
    betaOverrideFlag: 'DOCMGMT_ESIGN_ELIG_TYPE',
    betaOverrideToggle: 'DOCMANAGEMENT_E_SIGNATURE_BETA_OVERRIDE_TOGGLE',
  },
  forms: {
    betaFlag: 'CUSTOM_DOCS_DS_BETA_ELIG_TYPE',
    betaToggle: 'CUSTOM_DOCS_DS_TOGGLE',
    betaOverrideFlag: 'CUSTOM_DOCS_DS_OFF_BETA_ELIG_TYPE',
    betaOverrideToggle: 'CUSTOM_DOCS_DS_OVERRIDE_TOGGLE',
  },
  customFields: {
    betaFlag: 'DOCMGMT_CFCD_BETA_ELIG_TYPE',
    betaToggle: 'DOCMGMT_CUST_FIELDS_CUST_DOCS_TOGGLE',
    betaOverrideFlag: 'DOCMGMT_CFCD_OFF_ELIG_TYPE',
    betaOverrideToggle: 'DOCMGMT_CUST_FIELDS_CUST_DOCS_OVERRIDE_TOGGLE',
  },
} as const;

/** Every employer organization has a contract and a notice for somebody new. Some have more. */
export const leastTemplates = 2;

/** The `filterType` that asks for everything that those who run the company may see of a person. */
export const administratorFilterType = 'ADMIN';
/** And the one for what the person sees: it has to be there, and names nobody. */
export const readerFilterType = '';

/** Stands for the group that everybody in a company belongs to, where several companies are meant or a company names none. */
export const defaultShareAllId = 'SHARE_ALL';

/** Part of the service's reason where the category of a document has been deleted meanwhile. */
export const categoryGoneText = 'The category has been deleted';

/** Instead of the days before a document expires, where nobody is to be reminded. */
export const noReminder = -1;
