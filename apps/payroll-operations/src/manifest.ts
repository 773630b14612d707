import { type AppManifest, closedToLinks, page, tile } from '@vandrel/framework/manifests';
import type { AccountDocumentContext } from './invoice/account-document-drawer';

/** What payroll needs today: its card on the dashboard, and what would go wrong, settled right there. */
export const manifest: AppManifest = {
  texts: [
    (locale) => (locale === 'es' ? import('./shared/texts-es').then(({ es }) => es) : import('./shared/texts-en').then(({ en }) => en)),
  ],
  tiles: {
    PAYROLL_TILE: tile(
      page(() => import('./card/payroll-dashboard-tile').then(({ PayrollDashboardStandalone }) => PayrollDashboardStandalone)),
      { on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'], isWide: true, for: { apps: ['PAYROLL_HTML'] } },
    ),
    RECOMMENDATIONS_TILE: tile(
      page(() =>
        import('./recommendations/recommendations-tile').then(
          ({ IntelligentDashboardContainerStandalone }) => IntelligentDashboardContainerStandalone,
        ),
      ),
      // At the end: nothing moves when there is nothing to say.
      { on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'], at: 1000, for: { apps: ['PAYROLL_REMEDIATION'] } },
    ),
  },
  applications: {
    PAYROLL_REMEDIATION: page(() => import('./health/issue-list').then(({ IssueList }) => IssueList)),
    MissingPayrateRemediationApp: page(() => import('./health/pay-rates/missing-pay-rates').then(({ MissingPayRates }) => MissingPayRates)),
    OutstandingApprovalsRemediationApp: page(() => import('./health/bank-changes/bank-changes').then(({ BankChanges }) => BankChanges)),
    MakeAPaymentApp: page(() => import('./invoice/make-a-payment').then(({ MakeAPayment }) => MakeAPayment)),
  },
  drawers: {
    PopAccountFileUploadDrawer: closedToLinks(
      page(() => import('./invoice/account-document-drawer').then(({ AccountDocumentDrawer }) => AccountDocumentDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    PopAccountFileUploadDrawer: AccountDocumentContext;
  }
}
