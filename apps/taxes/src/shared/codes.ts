export const taskTypes = {
  checklist: 'CHECKLIST',
  occupationCodes: 'OCCUPATION_CODES',
  numbers: 'SOCIAL_SECURITY_NUMBERS',
  agencies: 'AGENCY_IDS',
} as const;
export const dateTypes = {
  holiday: 'HOLIDAY',
  quarter: 'QUARTER_DEADLINE',
  otl: 'OTL_DEADLINE',
} as const;
export const itemStatuses = {
  incomplete: 'INCOMPLETE',
  complete: 'COMPLETE',
  notApplicable: 'NOT_APPLICABLE',
} as const;
/** The checklist items for which the page has instructions. */
export const checklistItems = {
  taxIds: 'CONFIRM_TAX_IDS',
  workers: 'CONFIRM_WORKERS',
  sickPay: 'REPORT_SICK_PAY',
  bonuses: 'REPORT_OTHER_PAY',
} as const;
/** The status of a closed penalty, in lower case. */
export const closedPenalty = 'closed';

export const taxSwitches = {
  occupationCodes: 'TAX_CENTER_WEB_MISSING_SOC_CODE_TOGGLE',
  penalties: 'TAX_CENTER_WEB_PEST_TOGGLE',
  notifications: 'TAXES_ADMIN_NOTIFICATION_USER_PREF',
  /** Limits Middesk to some states and to unemployment taxes. */
  fewerMiddeskStates: 'TAX_CENTER_WEB_MIDDESK_RESTRICTED_TOGGLE',
} as const;
/**
 * The settings of the beta test for penalties. While `overrideSwitch` is on, all companies can use
 * the penalty tracker except those with `overrideType`. Otherwise, if `typeSwitch` is on, only
 * companies with `type` can.
 */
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
  /** The page with the company's numbers at its agencies, and the guide to a new number. */
  agencies: 'TaxCenterAgencyGuideApp',
  /** The page with the agencies that the firm pays, and the guide that sets this up. */
  payments: 'TaxCenterFiskonEligibleAgenciesApp',
} as const;
