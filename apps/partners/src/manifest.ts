import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, page, tile } from '@vandrel/framework/manifests';
import type { ApplicationsDrawerContext } from './applications/drawer';
import type { PartnerDrawerContext } from './offers/partner-drawer';
import type { EmployeesContext } from './plans/employees-drawer';
import type { PlansContext } from './plans/plans-drawer';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./offers/texts/en'), es: () => import('./offers/texts/es') }),
    bilingual({ en: () => import('./plans/texts/en'), es: () => import('./plans/texts/es') }),
  ],
  applications: {
    IntegratedApplicationsAppV2: component(() => import('./applications/stage'), 'IntegratedApplicationsAppV2'),
    HNB_ADMIN: page(() => import('./plans/checklist'), 'PlansChecklist'),
    MyOffers: component(() => import('./offers/my-offers'), 'MyOffers'),
  },
  drawers: {
    // It may be handed applications, and frames their pages.
    IntegratedApplicationsDrawerV2: component(() => import('./applications/drawer'), 'IntegratedApplicationsDrawerV2'),
    // They show what they are handed.
    'vandrel.app.hnb.drawer.plans': page(() => import('./plans/plans-drawer'), 'PlansDrawer'),
    'vandrel.app.hnb.drawer.employees': page(() => import('./plans/employees-drawer'), 'EmployeesDrawer'),
    // What it says of a partner would read as the firm's own word.
    'vandrel.app.conappmgt.drawers.partnerDrawerV2': page(() => import('./offers/partner-drawer'), 'PartnerDrawer'),
  },
  tiles: {
    ANNUAL_CHECKUP_EMP: tile(
      page(() => import('./checkup/checkup-tile'), 'CheckupTile'),
      { title: 'checkup.title', on: ['DASHBOARD_EMP'], for: { apps: ['MyOffers'] } },
    ),
    TakeActionBannerStandalone: tile(
      component(() => import('./coverage/coverage-tile'), 'TakeActionBannerStandalone'),
      // At the end: most companies lack nothing, and then no other tile moves.
      { title: 'coverage.title', on: ['DASHBOARD_ADM'], at: 1000, for: { apps: ['IntegratedApplicationsAppV2'] } },
    ),
    TTJumpstartInsertStandalone: tile(
      component(() => import('./jumpstart/jumpstart-tile'), 'TTJumpstartInsertStandalone'),
      { title: 'connectedApps.jumpstart.title', on: ['DASHBOARD_ADM'], for: { apps: ['IntegratedApplicationsAppV2'] } },
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.hnb.drawer.plans': PlansContext;
    'vandrel.app.hnb.drawer.employees': EmployeesContext;
    IntegratedApplicationsDrawerV2: ApplicationsDrawerContext;
    'vandrel.app.conappmgt.drawers.partnerDrawerV2': PartnerDrawerContext;
  }
}
