import { type AppManifest, closedToLinks, page, tile } from '@vandrel/framework/manifests';
import type {
  ManageReportsContext,
  PayrollDetailsContext,
  QuickPaymentOptionsContext,
  WireThresholdContext,
} from './review/drawer-contexts';

/**
 * Where things are in this application:
 *
 * - `stage`: the frame around the payroll center and the views of an open payroll. A new view begins in `stage/views.ts`.
 * - `center`, `start`, `time-import`, `pay-entry`, `review`: these views. `tile`: the tile on the dashboard.
 * - `state`: the open payroll, shared by all views: begin with `PayrollState`. `model`: its payees and checks, with unsaved edits.
 * - `services`: what several views do with it, such as saving checks. `data`: the requests to the payroll service.
 */
export const manifest: AppManifest = {
  texts: [
    (locale) => (locale === 'es' ? import('./texts/es').then(({ es }) => es) : import('./texts/en').then(({ en }) => en)),
    (locale) =>
      locale === 'es' ? import('./pay-entry/texts/es').then(({ es }) => es) : import('./pay-entry/texts/en').then(({ en }) => en),
    (locale) => (locale === 'es' ? import('./review/texts/es').then(({ es }) => es) : import('./review/texts/en').then(({ en }) => en)),
  ],
  applications: {
    PAYROLL_HTML: page(() => import('./stage/stage').then(({ Stage }) => Stage)),
  },
  tiles: {
    PAYROLL_TILE: tile(
      page(() => import('./tile/payroll-tile').then(({ PayrollTile }) => PayrollTile)),
      { on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'], for: { apps: ['PAYROLL_HTML'] } },
    ),
  },
  drawers: {
    'vandrel.app.payroll.drawer.quickPaymentOptions': page(() =>
      import('./review/payment/quick-payment-options-drawer').then((drawer) => drawer.QuickPaymentOptionsDrawer),
    ),
    'vandrel.app.payroll.drawer.manageReports': page(() =>
      import('./review/reports/manage-reports-drawer').then((drawer) => drawer.ManageReportsDrawer),
    ),
    'vandrel.app.payroll.drawer.wireThreshold': closedToLinks(
      page(() => import('./review/wire-threshold-drawer').then((drawer) => drawer.WireThresholdDrawer)),
    ),
    'vandrel.app.payroll.drawer.viewDetailsDrawer': closedToLinks(
      page(() => import('./review/payroll-details-drawer').then((drawer) => drawer.PayrollDetailsDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.payroll.drawer.quickPaymentOptions': QuickPaymentOptionsContext;
    'vandrel.app.payroll.drawer.manageReports': ManageReportsContext;
    /** None before it is known. */
    'vandrel.app.payroll.drawer.wireThreshold': WireThresholdContext;
    'vandrel.app.payroll.drawer.viewDetailsDrawer': PayrollDetailsContext;
  }
}
