import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyHostedComponent } from '@vandrel/framework/manifests';

const dashboard = lazyHostedComponent(() => import('./dashboard'), 'DashboardApp');

export const texts = bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') });

/**
 * Loaded when the portal starts. The tiles have a separate manifest, `tiles/manifest.ts`, which is
 * loaded later.
 */
export const manifest: AppManifest = {
  texts: [texts],
  applications: {
    DASHBOARD_ADM: dashboard,
    DASHBOARD_EMP: dashboard,
    DASHBOARD_ADMINT: dashboard,
    DASHBOARD_CPA: dashboard,
  },
};
