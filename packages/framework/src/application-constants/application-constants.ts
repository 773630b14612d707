import type { GlobalState } from '../global-state/types';

/** Ids that several applications share. */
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

/** What somebody has been told, or asked to do, has changed: lists of it follow this, and so does the mark that there is something new. */
export const COMMUNICATIONS_CHANGED = 'vandrel.app.inappcomm.changed';

/** The application that shows what the firm has told the user, in the role that they are in. */
export const inboxAppOf = ({ mode }: Pick<GlobalState, 'mode'>): string =>
  mode === 'admin' ? 'InAppCommNotificationsAdmApp' : 'InAppCommNotificationsApp';
