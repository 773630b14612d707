import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, page } from '@vandrel/framework/manifests';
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
    PAYROLL_HTML: page(() => import('./stage/stage').then(({ Stage }) => Stage)),
  },
  /** The steps of an open payroll: `steps/views.ts` has their order. */
  components: {
    START_PAYROLL_VIEW: page(() => import('./start/start-payroll-view').then((view) => view.StartPayrollView)),
    PAYROLL_ENTRY_VIEW: page(() => import('./pay-entry/grid-view-router').then((view) => view.GridViewRouter)),
    REVIEW_PAYROLL_VIEW: page(() => import('./review/review-payroll-view').then((view) => view.ReviewPayrollView)),
    PAYROLL_ITT_VIEW: page(() => import('./time-import/payroll-itt-view').then((view) => view.PayrollITTView)),
  },
  drawers: {
    'vandrel.app.payroll.drawer.checkDetail': closedToLinks(
      page(() => import('./check-detail/check-detail-drawer').then((drawer) => drawer.CheckDetailDrawer)),
    ),
    'vandrel.app.payroll.drawer.checkPreview': closedToLinks(
      page(() => import('./check-detail/print/check-preview-drawer').then((drawer) => drawer.CheckPreviewDrawer)),
    ),
    'vandrel.app.payroll.drawer.printList': closedToLinks(
      page(() => import('./check-detail/print/print-list-drawer').then((drawer) => drawer.PrintListDrawer)),
    ),
    'vandrel.app.payroll.drawer.checkTemplates': closedToLinks(
      page(() => import('./check-detail/pay/check-templates-drawer').then((drawer) => drawer.CheckTemplatesDrawer)),
    ),
    'vandrel.app.payroll.drawer.payrollPreferences': closedToLinks(
      page(() => import('./arrange/preferences-drawer').then((drawer) => drawer.PreferencesDrawer)),
    ),
    'vandrel.app.payroll.drawer.payrollOptions': closedToLinks(
      page(() => import('./arrange/payroll-options-drawer').then((drawer) => drawer.PayrollOptionsDrawer)),
    ),
    'vandrel.app.payroll.drawer.earningsLayouts': closedToLinks(
      page(() => import('./arrange/earnings-layouts-drawer').then((drawer) => drawer.EarningsLayoutsDrawer)),
    ),
    'vandrel.app.payroll.drawer.earningsLayout': closedToLinks(
      page(() => import('./arrange/earnings-layout-drawer').then((drawer) => drawer.EarningsLayoutDrawer)),
    ),
    'vandrel.app.payroll.drawer.payeeFilters': closedToLinks(
      page(() => import('./arrange/payee-filters-drawer').then((drawer) => drawer.PayeeFiltersDrawer)),
    ),
    'vandrel.app.payroll.drawer.payeeFilter': closedToLinks(
      page(() => import('./arrange/payee-filter-drawer').then((drawer) => drawer.PayeeFilterDrawer)),
    ),
    'vandrel.app.payroll.drawer.assignments': closedToLinks(
      page(() => import('./assignments/assignments-drawer').then((drawer) => drawer.AssignmentsDrawer)),
    ),
    'vandrel.app.payroll.drawer.autoDistribution': closedToLinks(
      page(() => import('./assignments/auto-distribution-drawer').then((drawer) => drawer.AutoDistributionDrawer)),
    ),
    'vandrel.app.payroll.drawer.endMultipleJobs': closedToLinks(
      page(() => import('./assignments/end-jobs-drawer').then((drawer) => drawer.EndJobsDrawer)),
    ),
    'vandrel.app.payroll.drawer.addPayees': closedToLinks(
      page(() => import('./payees/add-payees-drawer').then((drawer) => drawer.AddPayeesDrawer)),
    ),
    'vandrel.app.payroll.drawer.payAll': closedToLinks(page(() => import('./payees/pay-all-drawer').then((drawer) => drawer.PayAllDrawer))),
    'vandrel.app.payroll.drawer.editPayPeriod': closedToLinks(
      page(() => import('./payees/pay-period-drawer').then((drawer) => drawer.EditPayPeriodDrawer)),
    ),
    'vandrel.app.payroll.drawer.moreOptions': closedToLinks(
      page(() => import('./payees/more-options-drawer').then((drawer) => drawer.MoreOptionsDrawer)),
    ),
    'vandrel.app.payroll.drawer.printLog': closedToLinks(
      page(() => import('./payees/print-log-drawer').then((drawer) => drawer.PrintLogDrawer)),
    ),
    'vandrel.app.payroll.drawer.stateAllocation': closedToLinks(
      page(() => import('./check-detail/taxes/tax-shares-drawer').then((drawer) => drawer.StateAllocationDrawer)),
    ),
    'vandrel.app.payroll.drawer.localPercentOfEarningsTaxed': closedToLinks(
      page(() => import('./check-detail/taxes/tax-shares-drawer').then((drawer) => drawer.LocalPercentOfEarningsTaxedDrawer)),
    ),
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
