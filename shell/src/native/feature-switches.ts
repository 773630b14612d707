import { pageVariables } from '@vandrel/framework/page';

/** Fixed for each release of the app: an older one must not meet what it cannot do. What the screens of this one ask for is named here, too. */
export const nativeFeatureSwitchOverride = () => ({
  PEOPLE_CHANGE_NOTIFICATION_TOGGLE: false,
  BETA_TOGGLE: false,
  ADD_QEL_MFA_PRODUCT: false,
  CLIENT_SELECTOR_TOGGLE: false,
  EMPLOYEE_EMPLOYMENT_HISTORY_TOGGLE: true,
  EMPLOYMENT_HISTORY_TOGGLE: true,
  PEOPLE_EMPLOYMENT_CUSTOM_EMPLOYMENT_TYPE_TOGGLE: true,
  PEOPLE_EMPLOYMENT_EDIT_TOGGLE: true,
  LOGIN_ASSISTANT_TOGGLE: false,
  HELP_CENTER_FAVORITE_ARTICLE_TOGGLE: true,
  HELP_CENTER_LEARNING_PATH_TOGGLE: true,
  HELP_CENTER_RELATED_ITEM_TOGGLE: true,
  HELP_CENTER_DEEP_LINKING_TOGGLE: true,
  HELP_CENTER_LANGUAGE_SPECIFIC_CONTENT_TOGGLE: true,
  HELP_CENTER_TAKE_ME_THERE_TOGGLE: true,
  ENABLE_APP_RATER_NATIVE_TOGGLE: true,
  USE_NEW_REPO_ENT: true,
  USE_NEW_REPO_PAYROLL: true,
  DOCMANAGEMENT_LIBRARY: true,
  DOCMANAGEMENT_NOTIFICATION_TOGGLE: true,
  KVX_PUNCH_BETA_ELIG_OVERRIDE: true,
  PAYROLL_AUTO_DISTRIBUTION_OVERRIDES_TOGGLE: true,
  PAYROLL_ITT_TOGGLE: true,
  PAYROLL_ITT_START_PAYROLL_UPDATES: true,
  PAYROLL_ITT_MORE_OPTIONS_ENTRYPOINT: true,
  PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT: true,
  PAYROLL_ITT_REVIEW_SAVED_CHECKS: true,
  PAYROLL_MINIMUM_WAGE_ADJUSTMENT: true,
  PAYROLL_MINUTES_ENTRY: true,
  PAYROLL_NATIONAL_ACCOUNTS_CODE_CHECK: true,
  PAYROLL_PREMIUM_PROCESSING_DEADLINES: true,
  PAYROLL_RECENT_CHECK_STUBS_OVERRIDE_TOGGLE: true,
  PAYROLL_REVISED_CHECK_STUBS_OVERRIDE_TOGGLE: true,
  PAYROLL_WIRE_TRANSFER_CHANGE: true,
  PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE: true,
});

/** In the phone app they take the place of the server's switches. */
export function addInNativeFeatureSwitches(): void {
  if (!pageVariables.jspVars.isPhoneGap) return;
  pageVariables.publish({ vandrelDynamic: { landing: { featureSwitches: nativeFeatureSwitchOverride() } } });
}
