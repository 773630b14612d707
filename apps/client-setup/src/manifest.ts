import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  tile,
} from '@vandrel/framework/manifests';
import type { Administrator } from './client';
import { onboardingConfigurationId } from './codes';
import {
  administratorsAppId,
  agreementAppId,
  dashboardAppId,
  payHistoryAppIds,
  type SetupAppId,
  setupAppIds,
} from './open';
import type { DocumentRequestDrawerContext } from './requested-documents/requests-service';

const setupScreen = (id: SetupAppId) =>
  lazyScreen(() => import('./frame/setup-page').then(({ setupPage }) => setupPage(id)));
const payHistory = lazyScreen(() => import('./pay-history/history-page'), 'HistoryPage');

export const manifest: AppManifest = {
  texts: [
    addressTexts,
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./steps/texts/en'), es: () => import('./steps/texts/es') }),
    bilingual({
      en: () => import('./first-steps/texts/en'),
      es: () => import('./first-steps/texts/es'),
    }),
    bilingual({
      en: () => import('./pay-schedule/texts/en'),
      es: () => import('./pay-schedule/texts/es'),
    }),
    bilingual({
      en: () => import('./pay-history/texts/en'),
      es: () => import('./pay-history/texts/es'),
    }),
    bilingual({
      en: () => import('./company-review/texts/en'),
      es: () => import('./company-review/texts/es'),
    }),
    bilingual({ en: () => import('./people/texts/en'), es: () => import('./people/texts/es') }),
    bilingual({
      en: () => import('./federal-filing/texts/en'),
      es: () => import('./federal-filing/texts/es'),
    }),
    bilingual({
      en: () => import('./state-taxes/texts/en'),
      es: () => import('./state-taxes/texts/es'),
    }),
    bilingual({
      en: () => import('./tax-options/texts/en'),
      es: () => import('./tax-options/texts/es'),
    }),
    bilingual({
      en: () => import('./requested-documents/texts/en'),
      es: () => import('./requested-documents/texts/es'),
    }),
    bilingual({ en: () => import('./coverage/texts/en'), es: () => import('./coverage/texts/es') }),
    bilingual({ en: () => import('./signing/texts/en'), es: () => import('./signing/texts/es') }),
  ],
  applications: {
    [dashboardAppId]: lazyScreen(() => import('./dashboard/dashboard-page'), 'DashboardPage'),
    [administratorsAppId]: lazyScreen(
      () => import('./administrators/administrators-page'),
      'AdministratorsPage',
    ),
    [agreementAppId]: lazyScreen(() => import('./signing/agreement-page'), 'AgreementPage'),
    PcdcTestApp: lazyScreen(() => import('./requested-documents/requests-page'), 'PcdcTestApp'),
    ...Object.fromEntries(setupAppIds.map((id) => [id, setupScreen(id)])),
    ...Object.fromEntries(payHistoryAppIds.map((id) => [id, payHistory])),
  },
  components: {
    PolicyCoverageStandalone: lazyHostedComponent(
      () => import('./coverage/coverage'),
      'PolicyCoverageStandalone',
    ),
  },
  drawers: {
    PcdcExampleDrawer: lazyScreen(
      () => import('./requested-documents/request-drawer'),
      'PcdcExampleDrawer',
    ),
    'vandrel.app.clientSetup.drawer.administrator': lazyScreen(
      () => import('./administrators/administrator-drawer'),
      'AdministratorDrawer',
    ),
  },
  tiles: {
    CLIENT_SETUP_TILE: tile(
      lazyScreen(() => import('./dashboard/setup-tile'), 'SetupTile'),
      // The first tile, because a new client can't use anything else before its set-up is done.
      {
        title: 'setup.dashboard',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        position: 1,
        requires: { configurations: [onboardingConfigurationId], apps: [dashboardAppId] },
      },
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** The administrator to change. Without one, the drawer invites a new administrator. */
    'vandrel.app.clientSetup.drawer.administrator': { administrator?: Administrator };
    PcdcExampleDrawer: DocumentRequestDrawerContext;
  }
}
