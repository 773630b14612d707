import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen, tile } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./shared/texts/en'), es: () => import('./shared/texts/es') }),
    bilingual({ en: () => import('./entry/texts/en'), es: () => import('./entry/texts/es') }),
    bilingual({
      en: () => import('./employees/texts/en'),
      es: () => import('./employees/texts/es'),
    }),
    bilingual({ en: () => import('./census/texts/en'), es: () => import('./census/texts/es') }),
    bilingual({ en: () => import('./plan/texts/en'), es: () => import('./plan/texts/es') }),
    bilingual({ en: () => import('./form5500/texts/en'), es: () => import('./form5500/texts/es') }),
    bilingual({
      en: () => import('./form5500/filing/texts/en'),
      es: () => import('./form5500/filing/texts/es'),
    }),
    bilingual({
      en: () => import('./compliance/texts/en'),
      es: () => import('./compliance/texts/es'),
    }),
    bilingual({ en: () => import('./loans/texts/en'), es: () => import('./loans/texts/es') }),
    bilingual({ en: () => import('./activity/texts/en'), es: () => import('./activity/texts/es') }),
    bilingual({ en: () => import('./account/texts/en'), es: () => import('./account/texts/es') }),
    bilingual({ en: () => import('./payroll/texts/en'), es: () => import('./payroll/texts/es') }),
    bilingual({
      en: () => import('./allocations/texts/en'),
      es: () => import('./allocations/texts/es'),
    }),
  ],
  applications: {
    RetirementLandingPageApp: lazyScreen(
      () => import('./entry/landing-app'),
      'RetirementLandingPageApp',
    ),
    RetirementDashboardApp: lazyScreen(
      () => import('./entry/dashboard-app'),
      'RetirementDashboardApp',
    ),
    RetirementEmployeeDataApp: lazyScreen(
      () => import('./employees/employee-data-app'),
      'RetirementEmployeeDataApp',
    ),
    RetirementPlanInfoApp: lazyScreen(
      () => import('./plan/plan-info-app'),
      'RetirementPlanInfoApp',
    ),
    PlanSummaryApp: lazyScreen(() => import('./plan/summary/plan-summary-app'), 'PlanSummaryApp'),
    AmendmentApprovalApp: lazyScreen(
      () => import('./plan/amendment/amendment-approval-app'),
      'AmendmentApprovalApp',
    ),
    AmendmentApprovalVerifyStepApp: lazyScreen(
      () => import('./plan/amendment/amendment-approval-app'),
      'AmendmentApprovalApp',
    ),
    DocsAndFormsApp: lazyScreen(
      () => import('./plan/documents/docs-and-forms-app'),
      'DocsAndFormsApp',
    ),
    InvestmentLineupApp: lazyScreen(() => import('./plan/funds/lineup-app'), 'InvestmentLineupApp'),
    BenchmarksApp: lazyScreen(() => import('./plan/funds/benchmarks-app'), 'BenchmarksApp'),
    AssetsByFundApp: lazyScreen(() => import('./plan/funds/assets-app'), 'AssetsByFundApp'),
    DefaultsApp: lazyScreen(() => import('./plan/funds/defaults-app'), 'DefaultsApp'),
    ClientReportResultsApp: lazyScreen(
      () => import('./plan/reports/client-reports-app'),
      'ClientReportResultsApp',
    ),
    Form5500App: lazyScreen(() => import('./form5500/form5500-app'), 'Form5500App'),
    RetirementComplianceApp: lazyScreen(
      () => import('./compliance/compliance-app'),
      'RetirementComplianceApp',
    ),
    VerifyStepPageApp: lazyScreen(
      () => import('./compliance/correction/correction-apps'),
      'VerifyStepPageApp',
    ),
    AdpAcpCorrectionApp: lazyScreen(
      () => import('./compliance/correction/correction-apps'),
      'VerifyStepPageApp',
    ),
    TopHeavyVerifyStepApp: lazyScreen(
      () => import('./compliance/correction/correction-apps'),
      'TopHeavyVerifyStepApp',
    ),
    Form8955SSAApp: lazyScreen(() => import('./form5500/filing/form8955-app'), 'Form8955SSAApp'),
    EmployeeLoansApp: lazyScreen(() => import('./loans/employee-loans-app'), 'EmployeeLoansApp'),
    LoanDetailsApp: lazyScreen(() => import('./loans/loan-details-app'), 'LoanDetailsApp'),
    LoansAndDistributionsApp: lazyScreen(
      () => import('./loans/loans-and-distributions-app'),
      'LoansAndDistributionsApp',
    ),
    RolloverAndWithdrawalApp: lazyScreen(
      () => import('./loans/rollover-and-withdrawal-app'),
      'RolloverAndWithdrawalApp',
    ),
    DistributionDetailsApp: lazyScreen(
      () => import('./loans/distribution-details-app'),
      'DistributionDetailsApp',
    ),
    PlanActivityApp: lazyScreen(() => import('./activity/plan-activity-app'), 'PlanActivityApp'),
    EmployeeTransactionDetailsApp: lazyScreen(
      () => import('./activity/employee-transactions-app'),
      'EmployeeTransactionDetailsApp',
    ),
    EmployeeDetailsApp: lazyScreen(
      () => import('./account/overview/employee-details-app'),
      'EmployeeDetailsApp',
    ),
    AccountActivityApp: lazyScreen(
      () => import('./account/entries/account-activity-app'),
      'AccountActivityApp',
    ),
    ContributionsAndEligibilityApp: lazyScreen(
      () => import('./account/eligibility/contributions-and-eligibility-app'),
      'ContributionsAndEligibilityApp',
    ),
    EmployeeInvestmentsApp: lazyScreen(
      () => import('./account/investments/employee-investments-app'),
      'EmployeeInvestmentsApp',
    ),
    PayrollApp: lazyScreen(() => import('./payroll/payroll-app'), 'PayrollApp'),
    NewPayrollApp: lazyScreen(() => import('./payroll/new-payroll-app'), 'NewPayrollApp'),
    ImportPayrollApp: lazyScreen(
      () => import('./payroll/import/import-payroll-app'),
      'ImportPayrollApp',
    ),
    PayrollHistoryDetailsApp: lazyScreen(
      () => import('./payroll/details-app'),
      'PayrollHistoryDetailsApp',
    ),
    AnnualPayrollTotalsApp: lazyScreen(
      () => import('./payroll/totals-app'),
      'AnnualPayrollTotalsApp',
    ),
    ERContributionsApp: lazyScreen(
      () => import('./allocations/contributions-app'),
      'ERContributionsApp',
    ),
    ERContributionsDetailsApp: lazyScreen(
      () => import('./allocations/contribution-details-app'),
      'ERContributionsDetailsApp',
    ),
    MakePSContributionApp: lazyScreen(
      () => import('./allocations/make-contribution-app'),
      'MakePSContributionApp',
    ),
  },
  drawers: {
    BillingStatementDeliveryReportsDrawer: lazyScreen(
      () => import('./plan/reports/billing-statement-delivery-drawer'),
      'BillingStatementDeliveryReportsDrawer',
    ),
    AddEmployeeDrawer: lazyScreen(
      () => import('./census/add-employee-drawer'),
      'AddEmployeeDrawer',
    ),
    AddEmployeesDrawer: lazyScreen(
      () => import('./census/add-employees-drawer'),
      'AddEmployeesDrawer',
    ),
    EditEmployeeDrawer: lazyScreen(
      () => import('./census/edit-employee-drawer'),
      'EditEmployeeDrawer',
    ),
    EmployeeClassificationDrawer: lazyScreen(
      () => import('./census/classification-drawer'),
      'EmployeeClassificationDrawer',
    ),
    EmployeeProfileDrawer: lazyScreen(
      () => import('./census/profile-drawer'),
      'EmployeeProfileDrawer',
    ),
    InvestmentDetailsDrawer: lazyScreen(
      () => import('./account/investments/investment-details-drawer'),
      'InvestmentDetailsDrawer',
    ),
  },
  tiles: {
    RetirementAdminTile: tile(
      lazyScreen(() => import('./entry/retirement-tile'), 'RetirementAdminTile'),
      {
        title: 'retirement.tile',
        pages: ['DASHBOARD_ADM'],
        position: 35,
        requires: { products: ['RETIREMENT'], apps: ['RetirementLandingPageApp'] },
      },
    ),
  },
};
