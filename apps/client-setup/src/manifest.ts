import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, page, tile } from '@vandrel/framework/manifests';
import type { Administrator } from './client';
import { onboardingConfiguration } from './codes';
import { administrators, dashboard } from './open';
import { type SetupId, setups } from './setups';
import { stepTexts } from './steps/texts';

const setupScreen = (id: SetupId) => page(() => import('./frame/setup-page').then(({ setupPage }) => setupPage(id)));

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }), ...stepTexts],
  applications: {
    [dashboard]: page(() => import('./dashboard/dashboard-page').then(({ DashboardPage }) => DashboardPage)),
    [administrators]: page(() => import('./administrators/administrators-page').then(({ AdministratorsPage }) => AdministratorsPage)),
    ...Object.fromEntries((Object.keys(setups) as SetupId[]).map((id) => [id, setupScreen(id)])),
  },
  drawers: {
    'vandrel.app.clientSetup.drawer.administrator': page(() =>
      import('./administrators/administrator-drawer').then(({ AdministratorDrawer }) => AdministratorDrawer),
    ),
  },
  tiles: {
    CLIENT_SETUP_TILE: tile(
      page(() => import('./dashboard/setup-tile').then(({ SetupTile }) => SetupTile)),
      // Nothing else works before this is done.
      {
        title: 'setup.dashboard',
        on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        at: 1,
        for: { configurations: [onboardingConfiguration], apps: [dashboard] },
      },
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** Whom to change; without one, somebody is invited. */
    'vandrel.app.clientSetup.drawer.administrator': { administrator?: Administrator };
  }
}
