import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen, tile } from '@vandrel/framework/manifests';
import type { ArrangeDrawerContext } from '../arrange/arrange-drawer';
import { texts } from '../manifest';
import { engagementCodes } from '../records/tiles';

export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('../arrange/texts/en'), es: () => import('../arrange/texts/es') }),
  ],
  tiles: {
    COMPANIES_TILE: tile(
      lazyScreen(() => import('./companies-tile'), 'CompaniesTile'),
      { title: 'companies.title', on: ['DASHBOARD_CPA'], at: 1 },
    ),
    ExpUserSummaryTile: tile(
      lazyScreen(() => import('./expenses-tile'), 'ExpensesTile'),
      {
        title: 'expUserSummaryApprove.title',
        on: ['DASHBOARD_ADM', 'TASKS'],
        at: 27,
        mayBeEmpty: true,
      },
    ),
    ReportDesignerDashTile: tile(
      lazyScreen(() => import('./report-designer-tile'), 'ReportDesignerTile'),
      {
        title: 'reportDesigner.title',
        on: ['DASHBOARD_ADM'],
        at: 90,
        for: { products: ['ONLINE_REPORTS'], apps: ['RPTCTR_HTML'] },
      },
    ),
    EngageCardComponentTile: tile(
      lazyScreen(() => import('./engage-tile'), 'EngageTile'),
      {
        title: 'engage.title',
        on: ['DASHBOARD_ADM', 'DASHBOARD_EMP'],
        at: 95,
        for: { configurations: [engagementCodes.eligible, engagementCodes.employeesEnabled] },
      },
    ),
    AllyDeskTile: tile(
      lazyScreen(() => import('./ally-desk-tile'), 'AllyDeskTile'),
      { title: 'allyDeskTitle', on: ['DASHBOARD_CPA'] },
    ),
    MARKETING_TILE: tile(
      lazyScreen(() => import('./marketing-tile'), 'MarketingTile'),
      { title: 'marketing.title', on: ['DASHBOARD_CPA'] },
    ),
  },
  drawers: {
    'vandrel.app.drawer.customDashboardDrawer': lazyScreen(
      () => import('../arrange/arrange-drawer'),
      'ArrangeDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.drawer.customDashboardDrawer': ArrangeDrawerContext;
  }
}
