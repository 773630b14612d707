/** Codes that both the documents service and the page use. */

/**
 * The rights to a company's documents: `visible` to see them, `enabled` to change them,
 * `enableFull` to delete them.
 */
export const documentAdministrationRight = 'DOCMANAGEMENT_ADMINISTRATION';

/** The configurations of a company's platform group that stand for the two editions. */
export const editionConfigurationIds = {
  full: 'DOCMANAGEMENT',
  light: 'DOCMANAGEMENT_LIGHT',
} as const;
export const hasLightEdition = (sold: readonly string[]): boolean =>
  sold.includes(editionConfigurationIds.light) && !sold.includes(editionConfigurationIds.full);

/** The configuration of companies that have documents for new employees. */
export const onboardingDocuments = 'DOCMANAGEMENT_ONBOARDING';

export const switches = {
  library: 'DOCMANAGEMENT_LIBRARY',
  notifications: 'DOCMANAGEMENT_NOTIFICATION_TOGGLE',
  /** Lets the user choose how readers are notified when a document is shared. */
  overrides: 'ADMIN_OVERRIDE_NOTIFICATIONS',
  /** The onboarding task of a tax or bank form is updated while the employee signs the form. */
  formTasks: 'PEO_ONBRD_ENHCMNTS_FEDW4_TOGGLE',
} as const;

/** Features that some companies get earlier than others. */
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

/**
 * Every employer organization has at least two documents for new employees: a contract and a
 * notice.
 */
export const minTemplateCount = 2;

/** The `filterType` for all documents of a person that an administrator may see. */
export const administratorFilterType = 'ADMIN';
/**
 * The `filterType` for what the person sees themselves. The service needs the parameter, but
 * without a value.
 */
export const readerFilterType = '';

/**
 * The id of the group with all employees. It is used for several companies, and for a company that
 * names no such group.
 */
export const defaultShareAllId = 'SHARE_ALL';

/** A part of the service's error message when the category of a document was deleted. */
export const categoryGoneText = 'The category has been deleted';

/** The number of days that stands for "no reminder" before a document expires. */
export const noReminder = -1;
