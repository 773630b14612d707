import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen, openToLinks } from '@vandrel/framework/manifests';
import type {
  EarningsLayoutContext,
  EarningsLayoutListContext,
  PayeeFilterContext,
  PayeeFilterListContext,
} from './arrange/drawer-contexts';
import type { PayrollOptionsContext } from './arrange/payroll-options';
import type { AssignmentsContext, AutoDistributionContext } from './assignments/drawer-contexts';
import type { CheckTemplatesContext } from './check-detail/pay/check-templates-drawer';
import type { CheckPreviewContext } from './check-detail/print/check-preview-drawer';
import type { PrintListContext } from './check-detail/print/print-list-controller';
import type { TaxSharesContext } from './check-detail/taxes/tax-shares-drawer';
import type { AddPayeesContext, PayAllContext } from './payees/drawer-contexts';
import type {
  ManageReportsContext,
  PayrollDetailsContext,
  QuickPaymentOptionsContext,
  WireThresholdContext,
} from './review/drawer-contexts';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({
      en: () => import('./pay-entry/texts/en'),
      es: () => import('./pay-entry/texts/es'),
    }),
    bilingual({
      en: () => import('./pay-entry/spreadsheet/texts/en'),
      es: () => import('./pay-entry/spreadsheet/texts/es'),
    }),
    bilingual({ en: () => import('./arrange/texts/en'), es: () => import('./arrange/texts/es') }),
    bilingual({
      en: () => import('./assignments/texts/en'),
      es: () => import('./assignments/texts/es'),
    }),
    bilingual({ en: () => import('./payees/texts/en'), es: () => import('./payees/texts/es') }),
    bilingual({ en: () => import('./review/texts/en'), es: () => import('./review/texts/es') }),
    bilingual({
      en: () => import('./check-detail/texts/en'),
      es: () => import('./check-detail/texts/es'),
    }),
    bilingual({
      en: () => import('./check-detail/taxes/texts/en'),
      es: () => import('./check-detail/taxes/texts/es'),
    }),
    bilingual({
      en: () => import('./check-detail/pay/texts/en'),
      es: () => import('./check-detail/pay/texts/es'),
    }),
    bilingual({
      en: () => import('./check-detail/print/texts/en'),
      es: () => import('./check-detail/print/texts/es'),
    }),
  ],
  applications: {
    PAYROLL_HTML: lazyScreen(() => import('./stage/stage'), 'Stage'),
  },
  /** The steps of an open payroll. `steps/views.ts` has their order. */
  components: {
    START_PAYROLL_VIEW: lazyScreen(() => import('./start/start-payroll-view'), 'StartPayrollView'),
    PAYROLL_ENTRY_VIEW: lazyScreen(() => import('./pay-entry/grid-view-router'), 'GridViewRouter'),
    REVIEW_PAYROLL_VIEW: lazyScreen(
      () => import('./review/review-payroll-view'),
      'ReviewPayrollView',
    ),
    PAYROLL_ITT_VIEW: lazyScreen(() => import('./time-import/payroll-itt-view'), 'PayrollITTView'),
  },
  drawers: {
    'vandrel.app.payroll.drawer.checkDetail': lazyScreen(
      () => import('./check-detail/check-detail-drawer'),
      'CheckDetailDrawer',
    ),
    'vandrel.app.payroll.drawer.checkPreview': lazyScreen(
      () => import('./check-detail/print/check-preview-drawer'),
      'CheckPreviewDrawer',
    ),
    'vandrel.app.payroll.drawer.printList': lazyScreen(
      () => import('./check-detail/print/print-list-drawer'),
      'PrintListDrawer',
    ),
    'vandrel.app.payroll.drawer.checkTemplates': lazyScreen(
      () => import('./check-detail/pay/check-templates-drawer'),
      'CheckTemplatesDrawer',
    ),
    'vandrel.app.payroll.drawer.payrollPreferences': lazyScreen(
      () => import('./arrange/preferences-drawer'),
      'PreferencesDrawer',
    ),
    'vandrel.app.payroll.drawer.payrollOptions': lazyScreen(
      () => import('./arrange/payroll-options-drawer'),
      'PayrollOptionsDrawer',
    ),
    'vandrel.app.payroll.drawer.earningsLayouts': lazyScreen(
      () => import('./arrange/earnings-layouts-drawer'),
      'EarningsLayoutsDrawer',
    ),
    'vandrel.app.payroll.drawer.earningsLayout': lazyScreen(
      () => import('./arrange/earnings-layout-drawer'),
      'EarningsLayoutDrawer',
    ),
    'vandrel.app.payroll.drawer.payeeFilters': lazyScreen(
      () => import('./arrange/payee-filters-drawer'),
      'PayeeFiltersDrawer',
    ),
    'vandrel.app.payroll.drawer.payeeFilter': lazyScreen(
      () => import('./arrange/payee-filter-drawer'),
      'PayeeFilterDrawer',
    ),
    'vandrel.app.payroll.drawer.assignments': lazyScreen(
      () => import('./assignments/assignments-drawer'),
      'AssignmentsDrawer',
    ),
    'vandrel.app.payroll.drawer.autoDistribution': lazyScreen(
      () => import('./assignments/auto-distribution-drawer'),
      'AutoDistributionDrawer',
    ),
    'vandrel.app.payroll.drawer.endMultipleJobs': lazyScreen(
      () => import('./assignments/end-jobs-drawer'),
      'EndJobsDrawer',
    ),
    'vandrel.app.payroll.drawer.addPayees': lazyScreen(
      () => import('./payees/add-payees-drawer'),
      'AddPayeesDrawer',
    ),
    'vandrel.app.payroll.drawer.payAll': lazyScreen(
      () => import('./payees/pay-all-drawer'),
      'PayAllDrawer',
    ),
    'vandrel.app.payroll.drawer.editPayPeriod': lazyScreen(
      () => import('./payees/pay-period-drawer'),
      'EditPayPeriodDrawer',
    ),
    'vandrel.app.payroll.drawer.moreOptions': lazyScreen(
      () => import('./payees/more-options-drawer'),
      'MoreOptionsDrawer',
    ),
    'vandrel.app.payroll.drawer.printLog': lazyScreen(
      () => import('./payees/print-log-drawer'),
      'PrintLogDrawer',
    ),
    'vandrel.app.payroll.drawer.stateAllocation': lazyScreen(
      () => import('./check-detail/taxes/tax-shares-drawer'),
      'StateAllocationDrawer',
    ),
    'vandrel.app.payroll.drawer.localPercentOfEarningsTaxed': lazyScreen(
      () => import('./check-detail/taxes/tax-shares-drawer'),
      'LocalPercentOfEarningsTaxedDrawer',
    ),
    'vandrel.app.payroll.drawer.quickPaymentOptions': openToLinks(
      lazyScreen(
        () => import('./review/payment/quick-payment-options-drawer'),
        'QuickPaymentOptionsDrawer',
      ),
    ),
    'vandrel.app.payroll.drawer.manageReports': openToLinks(
      lazyScreen(() => import('./review/reports/manage-reports-drawer'), 'ManageReportsDrawer'),
    ),
    'vandrel.app.payroll.drawer.wireThreshold': lazyScreen(
      () => import('./review/wire-threshold-drawer'),
      'WireThresholdDrawer',
    ),
    'vandrel.app.payroll.drawer.viewDetailsDrawer': lazyScreen(
      () => import('./review/payroll-details-drawer'),
      'PayrollDetailsDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** Shows the check that is selected in `PayrollState`. */
    'vandrel.app.payroll.drawer.checkDetail': Record<never, never>;
    'vandrel.app.payroll.drawer.checkPreview': CheckPreviewContext;
    'vandrel.app.payroll.drawer.printList': PrintListContext;
    'vandrel.app.payroll.drawer.checkTemplates': CheckTemplatesContext;
    'vandrel.app.payroll.drawer.payrollPreferences': Record<never, never>;
    'vandrel.app.payroll.drawer.payrollOptions': PayrollOptionsContext;
    'vandrel.app.payroll.drawer.earningsLayouts': EarningsLayoutListContext;
    'vandrel.app.payroll.drawer.earningsLayout': EarningsLayoutContext;
    'vandrel.app.payroll.drawer.payeeFilters': PayeeFilterListContext;
    'vandrel.app.payroll.drawer.payeeFilter': PayeeFilterContext;
    'vandrel.app.payroll.drawer.assignments': AssignmentsContext;
    'vandrel.app.payroll.drawer.autoDistribution': AutoDistributionContext;
    'vandrel.app.payroll.drawer.endMultipleJobs': Record<never, never>;
    'vandrel.app.payroll.drawer.addPayees': AddPayeesContext;
    'vandrel.app.payroll.drawer.payAll': PayAllContext;
    'vandrel.app.payroll.drawer.editPayPeriod': Record<never, never>;
    'vandrel.app.payroll.drawer.moreOptions': Record<never, never>;
    'vandrel.app.payroll.drawer.printLog': Record<never, never>;
    'vandrel.app.payroll.drawer.stateAllocation': TaxSharesContext;
    'vandrel.app.payroll.drawer.localPercentOfEarningsTaxed': TaxSharesContext;
    'vandrel.app.payroll.drawer.quickPaymentOptions': QuickPaymentOptionsContext;
    'vandrel.app.payroll.drawer.manageReports': ManageReportsContext;
    /** Undefined until the limit is loaded. */
    'vandrel.app.payroll.drawer.wireThreshold': WireThresholdContext;
    'vandrel.app.payroll.drawer.viewDetailsDrawer': PayrollDetailsContext;
  }
}
