import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, page, tile } from '@vandrel/framework/manifests';

const dashboard = component(() => import('./dashboard').then(({ DashboardApp }) => DashboardApp));
const notifications = component(() => import('./notifications-app').then(({ NotificationsApp }) => NotificationsApp));

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    DASHBOARD_ADM: dashboard,
    DASHBOARD_EMP: dashboard,
    DASHBOARD_ADMINT: dashboard,
    DASHBOARD_CPA: dashboard,
    InAppCommNotificationsAdmApp: notifications,
    InAppCommNotificationsApp: notifications,
  },
  tiles: {
    COMPANIES_TILE: tile(
      page(() => import('./companies-tile').then(({ CompaniesTile }) => CompaniesTile)),
      { on: ['DASHBOARD_CPA'] },
    ),
    NOTIFICATIONS_TILE: tile(
      page(() => import('./notifications-tile').then(({ NotificationsTile }) => NotificationsTile)),
      { on: ['DASHBOARD_ADM', 'DASHBOARD_EMP'], for: { apps: ['InAppCommNotificationsAdmApp', 'InAppCommNotificationsApp'] } },
    ),
  },
};
