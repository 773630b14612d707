import { type AppManifest, closedToLinks, page, tile } from '@vandrel/framework/manifests';
import type { AccountDocumentContext } from './invoice/account-document-drawer';

/** What payroll needs today: its card on the dashboard, and what would go wrong, settled right there. */
export const manifest: AppManifest = {
  texts: [
    (locale) => (locale === 'es' ? import('./card/texts/es').then(({ es }) => es) : import('./card/texts/en').then(({ en }) => en)),
    (locale) => (locale === 'es' ? import('./health/texts/es').then(({ es }) => es) : import('./health/texts/en').then(({ en }) => en)),
    (locale) => (locale === 'es' ? import('./invoice/texts/es').then(({ es }) => es) : import('./invoice/texts/en').then(({ en }) => en)),
  ],
  tiles: {
    PAYROLL_TILE: tile(
      page(() => import('./card/payroll-dashboard-tile').then(({ PayrollDashboardStandalone }) => PayrollDashboardStandalone)),
      { on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'], isWide: true, for: { apps: ['PAYROLL_HTML'] } },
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
