import { pageVariables } from '@vandrel/framework/page';

/** Fixed for each release of the app: an older one must not meet what it cannot do. */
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
});

/** In the phone app they take the place of the server's switches. */
export function addInNativeFeatureSwitches(): void {
  if (!pageVariables.jspVars.isPhoneGap) return;
  pageVariables.publish({ vandrelDynamic: { landing: { featureSwitches: nativeFeatureSwitchOverride() } } });
}
