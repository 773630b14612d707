import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { isStaff } from '@vandrel/framework/runtime-config';

const { DASHBOARD_ADMIN, DASHBOARD_ADMINT, HRO_ADM_APP_CODE } = ApplicationConstants;

/** Where reports lead back to, as they are told: a card may stand on either of two pages. */
export function wayBackFromReports(isMainDashboard: boolean): { app: string; title: string } {
  return isMainDashboard
    ? { app: isStaff() ? DASHBOARD_ADMINT : DASHBOARD_ADMIN, title: 'qel.landing.label.leftnav.applications.name.DASHBOARD_ADM' }
    : { app: isStaff() ? 'HRO_ADMINT' : HRO_ADM_APP_CODE, title: 'vandrel.app.humanresources.title' };
}
