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
      { title: 'companies.title', pages: ['DASHBOARD_CPA'], position: 1 },
    ),
    ExpUserSummaryTile: tile(
      lazyScreen(() => import('./expenses-tile'), 'ExpensesTile'),
      {
        title: 'expUserSummaryApprove.title',
        pages: ['DASHBOARD_ADM', 'TASKS'],
        position: 27,
        mayBeEmpty: true,
      },
    ),
    ReportDesignerDashTile: tile(
      lazyScreen(() => import('./report-designer-tile'), 'ReportDesignerTile'),
      {
        title: 'reportDesigner.title',
        pages: ['DASHBOARD_ADM'],
        position: 90,
        requires: { products: ['ONLINE_REPORTS'], apps: ['RPTCTR_HTML'] },
      },
    ),
    EngageCardComponentTile: tile(
      lazyScreen(() => import('./engage-tile'), 'EngageTile'),
      {
        title: 'engage.title',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_EMP'],
        position: 95,
        requires: { configurations: [engagementCodes.eligible, engagementCodes.employeesEnabled] },
      },
    ),
    AllyDeskTile: tile(
      lazyScreen(() => import('./ally-desk-tile'), 'AllyDeskTile'),
      { title: 'allyDeskTitle', pages: ['DASHBOARD_CPA'] },
    ),
    MARKETING_TILE: tile(
      lazyScreen(() => import('./marketing-tile'), 'MarketingTile'),
      { title: 'marketing.title', pages: ['DASHBOARD_CPA'] },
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
