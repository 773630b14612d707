/** What the tax service and the page call by the same names. */

export const taskTypes = {
  checklist: 'CHECKLIST',
  occupationCodes: 'OCCUPATION_CODES',
  numbers: 'SOCIAL_SECURITY_NUMBERS',
  agencies: 'AGENCY_IDS',
} as const;
export const dateTypes = { holiday: 'HOLIDAY', quarter: 'QUARTER_DEADLINE', otl: 'OTL_DEADLINE' } as const;
export const itemStatuses = { incomplete: 'INCOMPLETE', complete: 'COMPLETE', notApplicable: 'NOT_APPLICABLE' } as const;
/** Of these the page has instructions. */
export const checklistItems = {
  taxIds: 'CONFIRM_TAX_IDS',
  workers: 'CONFIRM_WORKERS',
  sickPay: 'REPORT_SICK_PAY',
  bonuses: 'REPORT_OTHER_PAY',
} as const;
/** The status of a penalty that is settled, in lower case. */
export const closedPenalty = 'closed';

/** What stands behind a switch of the page. */
export const taxSwitches = {
  occupationCodes: 'TAX_CENTER_WEB_MISSING_SOC_CODE_TOGGLE',
  penalties: 'TAX_CENTER_WEB_PEST_TOGGLE',
  notifications: 'TAXES_ADMIN_NOTIFICATION_USER_PREF',
  /** Middesk registers companies in some states only, and for unemployment taxes. */
  fewerMiddeskStates: 'TAX_CENTER_WEB_MIDDESK_RESTRICTED_TOGGLE',
} as const;
/** Which companies can follow their penalties: those of the type or, with the other switch on, all but those of the other type. */
export const penaltyBeta = {
  type: 'TAX_CENTER_PEST_BETA_ELIG_TYPE',
  typeSwitch: taxSwitches.penalties,
  overrideType: 'TAX_CENTER_PEST_OFF_BETA_ELIG_TYPE',
  overrideSwitch: 'TAX_CENTER_WEB_PEST_OVERRIDE_TOGGLE',
} as const;

export const taxApps = {
  checklist: 'TaxCenterTaxChecklistApp',
  occupationCodes: 'TaxCenterMissingSOCCodeApp',
  numbers: 'TaxCenterMissingSSNApp',
  penalties: 'TaxCenterPenaltyTrackerApp',
  /** Numbers on file, and the guide to a registration. */
  agencies: 'TaxCenterAgencyGuideApp',
  /** Whom the firm pays, and the guide to that. */
  payments: 'TaxCenterFiskonEligibleAgenciesApp',
} as const;
