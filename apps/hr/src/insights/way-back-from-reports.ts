import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { isStaff } from '@vandrel/framework/runtime-config';

const { DASHBOARD_ADMIN, DASHBOARD_ADMINT, HRO_ADM_APP_CODE } = ApplicationConstants;

/** Returns the dashboard to which reports lead back. The same card can be on two dashboards. */
export function wayBackFromReports(isMainDashboard: boolean): { app: string; title: string } {
  return isMainDashboard
    ? {
        app: isStaff() ? DASHBOARD_ADMINT : DASHBOARD_ADMIN,
        title: 'qel.landing.label.leftnav.applications.name.DASHBOARD_ADM',
      }
    : {
        app: isStaff() ? 'HRO_ADMINT' : HRO_ADM_APP_CODE,
        title: 'vandrel.app.humanresources.title',
      };
}
