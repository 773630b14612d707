import { type AppManifest, component } from '@vandrel/framework/manifests';

const dashboard = component(() => import('./dashboard').then(({ DashboardApp }) => DashboardApp));

export const manifest: AppManifest = {
  texts: [(locale) => (locale === 'es' ? import('./texts/es').then(({ es }) => es) : import('./texts/en').then(({ en }) => en))],
  applications: {
    DASHBOARD_ADM: dashboard,
    DASHBOARD_EMP: dashboard,
    DASHBOARD_ADMINT: dashboard,
    DASHBOARD_CPA: dashboard,
  },
};
