import type { GlobalState } from '../global-state/types';

/** Ids that several applications use. */
export const ApplicationConstants = {
  DASHBOARD_ADM: 'DASHBOARD_ADM',
  DASHBOARD_ADMIN: 'DASHBOARD_ADM',
  DASHBOARD_ADMINT: 'DASHBOARD_ADMINT',
  DASHBOARD_CPA: 'DASHBOARD_CPA',
  DASHBOARD_EMP: 'DASHBOARD_EMP',
  COMPLIANCE_APP_CODE: 'COMPLIANCE',
  HRO_ADM_APP_CODE: 'HRO_ADM',
  HRO_PERF_APP_CODE: 'HRO_PERF',
  HTML_REPORTING_APP_CODE: 'RPTCTR_HTML',
  ONLINE_REPORTS_ID: 'ONLINE_REPORTS',
} as const;

/**
 * Sent when the user's notifications or requests have changed. Lists of them reload, and so does
 * the badge for new ones.
 */
export const COMMUNICATIONS_CHANGED = 'vandrel.app.inappcomm.changed';

/**
 * Returns the id of the application that shows the firm's notifications, for the user's current
 * role.
 */
export const inboxAppOf = ({ mode }: Pick<GlobalState, 'mode'>): string =>
  mode === 'admin' ? 'InAppCommNotificationsAdmApp' : 'InAppCommNotificationsApp';
