import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  tile,
} from '@vandrel/framework/manifests';
import type { ApplicationsDrawerContext } from './applications/drawer';
import type { PartnerDrawerContext } from './offers/partner-drawer';
import type { CoveredEmployeesDrawerContext } from './plans/employees-drawer';
import type { PlansDrawerContext } from './plans/plans-drawer';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./offers/texts/en'), es: () => import('./offers/texts/es') }),
    bilingual({ en: () => import('./plans/texts/en'), es: () => import('./plans/texts/es') }),
  ],
  applications: {
    IntegratedApplicationsAppV2: lazyHostedComponent(
      () => import('./applications/stage'),
      'IntegratedApplicationsAppV2',
    ),
    HNB_ADMIN: lazyScreen(() => import('./plans/checklist'), 'PlansChecklist'),
    MyOffers: lazyHostedComponent(() => import('./offers/my-offers'), 'MyOffers'),
  },
  drawers: {
    // Not open to links, because a link could pass any address as an application, and the drawer
    // would embed that page.
    IntegratedApplicationsDrawerV2: lazyHostedComponent(
      () => import('./applications/drawer'),
      'IntegratedApplicationsDrawerV2',
    ),
    // Not open to links. Both drawers show only their context, and a link could pass false data.
    'vandrel.app.hnb.drawer.plans': lazyScreen(() => import('./plans/plans-drawer'), 'PlansDrawer'),
    'vandrel.app.hnb.drawer.employees': lazyScreen(
      () => import('./plans/employees-drawer'),
      'EmployeesDrawer',
    ),
    // Not open to links. The drawer shows what its context says about a partner, and users would
    // trust a false text as the firm's own.
    'vandrel.app.conappmgt.drawers.partnerDrawerV2': lazyScreen(
      () => import('./offers/partner-drawer'),
      'PartnerDrawer',
    ),
  },
  tiles: {
    ANNUAL_CHECKUP_EMP: tile(
      lazyScreen(() => import('./checkup/checkup-tile'), 'CheckupTile'),
      { title: 'checkup.title', pages: ['DASHBOARD_EMP'], requires: { apps: ['MyOffers'] } },
    ),
    TakeActionBannerStandalone: tile(
      lazyHostedComponent(() => import('./coverage/coverage-tile'), 'TakeActionBannerStandalone'),
      // Near the end of the dashboard, because most companies have nothing to see here. When the
      // tile hides itself, no other tile moves.
      {
        title: 'coverage.title',
        pages: ['DASHBOARD_ADM'],
        position: 1000,
        requires: { apps: ['IntegratedApplicationsAppV2'] },
      },
    ),
    TTJumpstartInsertStandalone: tile(
      lazyHostedComponent(
        () => import('./jumpstart/jumpstart-tile'),
        'TTJumpstartInsertStandalone',
      ),
      {
        title: 'connectedApps.jumpstart.title',
        pages: ['DASHBOARD_ADM'],
        requires: { apps: ['IntegratedApplicationsAppV2'] },
      },
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.hnb.drawer.plans': PlansDrawerContext;
    'vandrel.app.hnb.drawer.employees': CoveredEmployeesDrawerContext;
    IntegratedApplicationsDrawerV2: ApplicationsDrawerContext;
    'vandrel.app.conappmgt.drawers.partnerDrawerV2': PartnerDrawerContext;
  }
}
