import { type AppManifest, component, page } from '@vandrel/framework/manifests';

const dashboard = component(() => import('./dashboard').then(({ DashboardApp }) => DashboardApp));
const notifications = component(() => import('./notifications-app').then(({ NotificationsApp }) => NotificationsApp));

export const manifest: AppManifest = {
  texts: [(locale) => (locale === 'es' ? import('./texts/es').then(({ es }) => es) : import('./texts/en').then(({ en }) => en))],
  applications: {
    DASHBOARD_ADM: dashboard,
    DASHBOARD_EMP: dashboard,
    DASHBOARD_ADMINT: dashboard,
    DASHBOARD_CPA: dashboard,
    InAppCommNotificationsAdmApp: notifications,
    InAppCommNotificationsApp: notifications,
  },
  tiles: {
    COMPANIES_TILE: page(() => import('./companies-tile').then(({ CompaniesTile }) => CompaniesTile)),
    NOTIFICATIONS_TILE: page(() => import('./notifications-tile').then(({ NotificationsTile }) => NotificationsTile)),
  },
};
