import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, openToLinks, page } from '@vandrel/framework/manifests';
import type { EarningsLayoutContext, EarningsLayoutsContext, PayeeFilterContext, PayeeFiltersContext } from './arrange/drawer-contexts';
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
    bilingual({ en: () => import('./pay-entry/texts/en'), es: () => import('./pay-entry/texts/es') }),
    bilingual({ en: () => import('./pay-entry/spreadsheet/texts/en'), es: () => import('./pay-entry/spreadsheet/texts/es') }),
    bilingual({ en: () => import('./arrange/texts/en'), es: () => import('./arrange/texts/es') }),
    bilingual({ en: () => import('./assignments/texts/en'), es: () => import('./assignments/texts/es') }),
    bilingual({ en: () => import('./payees/texts/en'), es: () => import('./payees/texts/es') }),
    bilingual({ en: () => import('./review/texts/en'), es: () => import('./review/texts/es') }),
    bilingual({ en: () => import('./check-detail/texts/en'), es: () => import('./check-detail/texts/es') }),
    bilingual({ en: () => import('./check-detail/taxes/texts/en'), es: () => import('./check-detail/taxes/texts/es') }),
    bilingual({ en: () => import('./check-detail/pay/texts/en'), es: () => import('./check-detail/pay/texts/es') }),
    bilingual({ en: () => import('./check-detail/print/texts/en'), es: () => import('./check-detail/print/texts/es') }),
  ],
  applications: {
    PAYROLL_HTML: page(() => import('./stage/stage'), 'Stage'),
  },
  /** The steps of an open payroll: `steps/views.ts` has their order. */
  components: {
    START_PAYROLL_VIEW: page(() => import('./start/start-payroll-view'), 'StartPayrollView'),
    PAYROLL_ENTRY_VIEW: page(() => import('./pay-entry/grid-view-router'), 'GridViewRouter'),
    REVIEW_PAYROLL_VIEW: page(() => import('./review/review-payroll-view'), 'ReviewPayrollView'),
    PAYROLL_ITT_VIEW: page(() => import('./time-import/payroll-itt-view'), 'PayrollITTView'),
  },
  drawers: {
    'vandrel.app.payroll.drawer.checkDetail': page(() => import('./check-detail/check-detail-drawer'), 'CheckDetailDrawer'),
    'vandrel.app.payroll.drawer.checkPreview': page(() => import('./check-detail/print/check-preview-drawer'), 'CheckPreviewDrawer'),
    'vandrel.app.payroll.drawer.printList': page(() => import('./check-detail/print/print-list-drawer'), 'PrintListDrawer'),
    'vandrel.app.payroll.drawer.checkTemplates': page(() => import('./check-detail/pay/check-templates-drawer'), 'CheckTemplatesDrawer'),
    'vandrel.app.payroll.drawer.payrollPreferences': page(() => import('./arrange/preferences-drawer'), 'PreferencesDrawer'),
    'vandrel.app.payroll.drawer.payrollOptions': page(() => import('./arrange/payroll-options-drawer'), 'PayrollOptionsDrawer'),
    'vandrel.app.payroll.drawer.earningsLayouts': page(() => import('./arrange/earnings-layouts-drawer'), 'EarningsLayoutsDrawer'),
    'vandrel.app.payroll.drawer.earningsLayout': page(() => import('./arrange/earnings-layout-drawer'), 'EarningsLayoutDrawer'),
    'vandrel.app.payroll.drawer.payeeFilters': page(() => import('./arrange/payee-filters-drawer'), 'PayeeFiltersDrawer'),
    'vandrel.app.payroll.drawer.payeeFilter': page(() => import('./arrange/payee-filter-drawer'), 'PayeeFilterDrawer'),
    'vandrel.app.payroll.drawer.assignments': page(() => import('./assignments/assignments-drawer'), 'AssignmentsDrawer'),
    'vandrel.app.payroll.drawer.autoDistribution': page(() => import('./assignments/auto-distribution-drawer'), 'AutoDistributionDrawer'),
    'vandrel.app.payroll.drawer.endMultipleJobs': page(() => import('./assignments/end-jobs-drawer'), 'EndJobsDrawer'),
    'vandrel.app.payroll.drawer.addPayees': page(() => import('./payees/add-payees-drawer'), 'AddPayeesDrawer'),
    'vandrel.app.payroll.drawer.payAll': page(() => import('./payees/pay-all-drawer'), 'PayAllDrawer'),
    'vandrel.app.payroll.drawer.editPayPeriod': page(() => import('./payees/pay-period-drawer'), 'EditPayPeriodDrawer'),
    'vandrel.app.payroll.drawer.moreOptions': page(() => import('./payees/more-options-drawer'), 'MoreOptionsDrawer'),
    'vandrel.app.payroll.drawer.printLog': page(() => import('./payees/print-log-drawer'), 'PrintLogDrawer'),
    'vandrel.app.payroll.drawer.stateAllocation': page(() => import('./check-detail/taxes/tax-shares-drawer'), 'StateAllocationDrawer'),
    'vandrel.app.payroll.drawer.localPercentOfEarningsTaxed': page(
      () => import('./check-detail/taxes/tax-shares-drawer'),
      'LocalPercentOfEarningsTaxedDrawer',
    ),
    'vandrel.app.payroll.drawer.quickPaymentOptions': openToLinks(
      page(() => import('./review/payment/quick-payment-options-drawer'), 'QuickPaymentOptionsDrawer'),
    ),
    'vandrel.app.payroll.drawer.manageReports': openToLinks(
      page(() => import('./review/reports/manage-reports-drawer'), 'ManageReportsDrawer'),
    ),
    'vandrel.app.payroll.drawer.wireThreshold': page(() => import('./review/wire-threshold-drawer'), 'WireThresholdDrawer'),
    'vandrel.app.payroll.drawer.viewDetailsDrawer': page(() => import('./review/payroll-details-drawer'), 'PayrollDetailsDrawer'),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** Shows the check that is selected in the payroll's state. */
    'vandrel.app.payroll.drawer.checkDetail': Record<never, never>;
    'vandrel.app.payroll.drawer.checkPreview': CheckPreviewContext;
    'vandrel.app.payroll.drawer.printList': PrintListContext;
    'vandrel.app.payroll.drawer.checkTemplates': CheckTemplatesContext;
    'vandrel.app.payroll.drawer.payrollPreferences': Record<never, never>;
    'vandrel.app.payroll.drawer.payrollOptions': PayrollOptionsContext;
    'vandrel.app.payroll.drawer.earningsLayouts': EarningsLayoutsContext;
    'vandrel.app.payroll.drawer.earningsLayout': EarningsLayoutContext;
    'vandrel.app.payroll.drawer.payeeFilters': PayeeFiltersContext;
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
    /** None before it is known. */
    'vandrel.app.payroll.drawer.wireThreshold': WireThresholdContext;
    'vandrel.app.payroll.drawer.viewDetailsDrawer': PayrollDetailsContext;
  }
}
