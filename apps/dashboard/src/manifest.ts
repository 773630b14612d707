import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyHostedComponent } from '@vandrel/framework/manifests';

const dashboard = lazyHostedComponent(() => import('./dashboard'), 'DashboardApp');

export const texts = bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') });

/** What the page begins with. The dashboards' tiles come once there is something to see: `tiles/manifest.ts`. */
export const manifest: AppManifest = {
  texts: [texts],
  applications: {
    DASHBOARD_ADM: dashboard,
    DASHBOARD_EMP: dashboard,
    DASHBOARD_ADMINT: dashboard,
    DASHBOARD_CPA: dashboard,
  },
};
