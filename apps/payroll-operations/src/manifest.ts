import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  type LazyScreen,
  lazyHostedComponent,
  lazyScreen,
  tile,
} from '@vandrel/framework/manifests';
import type { StubDrawerContext } from './check-stubs/stub-actions';
import type { AccountDocumentDrawerContext } from './invoice/account-document-drawer';

/**
 * Turns a tile into a component that other pages can embed. The component has another name than the
 * tile.
 */
const embedded = ({ load }: LazyScreen) =>
  lazyHostedComponent(async () => {
    const [{ embeddable }, Tile] = await Promise.all([import('./shared/embeddable'), load()]);
    return embeddable(Tile);
  });
const payrollCard = lazyScreen(
  () => import('./card/payroll-dashboard-tile'),
  'PayrollDashboardStandalone',
);
const recommendations = lazyScreen(
  () => import('./recommendations/recommendations-tile'),
  'IntelligentDashboardContainerStandalone',
);
const latestStubs = lazyScreen(
  () => import('./check-stubs/check-stubs-tile'),
  'CheckStubsSummaryTile',
);

const issues = lazyScreen(() => import('./health/issue-list'), 'IssueList');
const statusManager = lazyScreen(
  () => import('./status-manager/payroll-status-manager'),
  'PayrollStatusManagerApp',
);

/** The payroll tiles of the dashboard, and the applications that settle a payroll's issues. */
export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts-en'), es: () => import('./texts-es') })],
  tiles: {
    PAYROLL_TILE: tile(payrollCard, {
      title: 'payrollCard.title',
      pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
      isWide: true,
      requires: { apps: ['PAYROLL_HTML'] },
    }),
    RECOMMENDATIONS_TILE: tile(
      recommendations,
      // This tile is last. It may be missing, and then no other tile moves.
      {
        title: 'recommendations.title',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        position: 1000,
        requires: { apps: ['PAYROLL_REMEDIATION'] },
      },
    ),
  },
  applications: {
    PAYROLL_REMEDIATION: issues,
    /** The older id of the same application. */
    PayrollHealthIssueRemediationApp: issues,
    MissingPayrateRemediationApp: lazyScreen(
      () => import('./health/pay-rates/missing-pay-rates'),
      'MissingPayRates',
    ),
    OutstandingApprovalsRemediationApp: lazyScreen(
      () => import('./health/bank-changes/bank-changes'),
      'BankChanges',
    ),
    MakeAPaymentApp: lazyScreen(() => import('./invoice/make-a-payment'), 'MakeAPayment'),
  },
  components: {
    PayrollDashboardStandalone: embedded(payrollCard),
    IntelligentDashboardContainerStandalone: embedded(recommendations),
    IntelligentTimeTrackingStandalone: lazyHostedComponent(
      () => import('./time-import/time-import'),
      'IntelligentTimeTrackingStandalone',
    ),
  },
  drawers: {
    PopAccountFileUploadDrawer: lazyScreen(
      () => import('./invoice/account-document-drawer'),
      'AccountDocumentDrawer',
    ),
  },
};

/** Check stubs: what employees were paid, and how it was calculated. */
export const checkStubsManifest: AppManifest = {
  texts: [
    bilingual({
      en: () => import('./check-stubs/texts/en'),
      es: () => import('./check-stubs/texts/es'),
    }),
  ],
  tiles: {
    CHECK_STUBS_TILE: tile(
      latestStubs,
      // This tile comes after the time clock, which employees use every day.
      {
        title: 'stubs.ownTitle',
        pages: ['DASHBOARD_EMP'],
        position: 35,
        requires: { products: ['PAYROLL'], apps: ['CHECK_STUBS_EMP'] },
      },
    ),
  },
  applications: {
    CHECK_STUBS_ADM: lazyScreen(() => import('./check-stubs/check-stubs-app'), 'CheckStubs'),
    CHECK_STUBS_EMP: lazyScreen(() => import('./check-stubs/check-stubs-app'), 'OwnCheckStubs'),
  },
  components: {
    CheckStubsSummaryTile: embedded(latestStubs),
    CheckStubsListStandalone: lazyHostedComponent(
      () => import('./check-stubs/standalones'),
      'CheckStubsListStandalone',
    ),
    CheckDetailsStandalone: lazyHostedComponent(
      () => import('./check-stubs/standalones'),
      'CheckDetailsStandalone',
    ),
  },
  drawers: {
    'vandrel.app.payroll.drawer.checkStub': lazyScreen(
      () => import('./check-stubs/check-stub-drawer'),
      'CheckStubDrawer',
    ),
  },
};

/** The application that voids a check. */
export const voidManifest: AppManifest = {
  texts: [
    bilingual({
      en: () => import('./void-check/texts/en'),
      es: () => import('./void-check/texts/es'),
    }),
  ],
  applications: {
    VoidCheckStubApp: lazyScreen(() => import('./void-check/void-check'), 'VoidCheckStubApp'),
  },
};

/** The list of all companies' payrolls, for the firm's staff. */
export const staffManifest: AppManifest = {
  texts: [
    bilingual({
      en: () => import('./status-manager/texts/en'),
      es: () => import('./status-manager/texts/es'),
    }),
  ],
  applications: {
    PAYROLL_STATUS_MANAGER: statusManager,
    /** The older id of the same application. */
    PayrollStatusManagerApp: statusManager,
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.payroll.drawer.checkStub': StubDrawerContext;
    PopAccountFileUploadDrawer: AccountDocumentDrawerContext;
  }
}
