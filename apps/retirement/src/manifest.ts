import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, page, tile } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./shared/texts/en'), es: () => import('./shared/texts/es') }),
    bilingual({ en: () => import('./entry/texts/en'), es: () => import('./entry/texts/es') }),
    bilingual({ en: () => import('./employees/texts/en'), es: () => import('./employees/texts/es') }),
    bilingual({ en: () => import('./census/texts/en'), es: () => import('./census/texts/es') }),
    bilingual({ en: () => import('./plan/texts/en'), es: () => import('./plan/texts/es') }),
    bilingual({ en: () => import('./form5500/texts/en'), es: () => import('./form5500/texts/es') }),
    bilingual({ en: () => import('./form5500/filing/texts/en'), es: () => import('./form5500/filing/texts/es') }),
    bilingual({ en: () => import('./compliance/texts/en'), es: () => import('./compliance/texts/es') }),
    bilingual({ en: () => import('./loans/texts/en'), es: () => import('./loans/texts/es') }),
    bilingual({ en: () => import('./activity/texts/en'), es: () => import('./activity/texts/es') }),
    bilingual({ en: () => import('./account/texts/en'), es: () => import('./account/texts/es') }),
    bilingual({ en: () => import('./payroll/texts/en'), es: () => import('./payroll/texts/es') }),
    bilingual({ en: () => import('./allocations/texts/en'), es: () => import('./allocations/texts/es') }),
  ],
  applications: {
    RetirementLandingPageApp: page(() => import('./entry/landing-app').then(({ RetirementLandingPageApp }) => RetirementLandingPageApp)),
    RetirementDashboardApp: page(() => import('./entry/dashboard-app').then(({ RetirementDashboardApp }) => RetirementDashboardApp)),
    RetirementEmployeeDataApp: page(() =>
      import('./employees/employee-data-app').then(({ RetirementEmployeeDataApp }) => RetirementEmployeeDataApp),
    ),
    RetirementPlanInfoApp: page(() => import('./plan/plan-info-app').then(({ RetirementPlanInfoApp }) => RetirementPlanInfoApp)),
    PlanSummaryApp: page(() => import('./plan/summary/plan-summary-app').then(({ PlanSummaryApp }) => PlanSummaryApp)),
    AmendmentApprovalApp: page(() =>
      import('./plan/amendment/amendment-approval-app').then(({ AmendmentApprovalApp }) => AmendmentApprovalApp),
    ),
    AmendmentApprovalVerifyStepApp: page(() =>
      import('./plan/amendment/amendment-approval-app').then(({ AmendmentApprovalApp }) => AmendmentApprovalApp),
    ),
    DocsAndFormsApp: page(() => import('./plan/documents/docs-and-forms-app').then(({ DocsAndFormsApp }) => DocsAndFormsApp)),
    InvestmentLineupApp: page(() => import('./plan/funds/lineup-app').then(({ InvestmentLineupApp }) => InvestmentLineupApp)),
    BenchmarksApp: page(() => import('./plan/funds/benchmarks-app').then(({ BenchmarksApp }) => BenchmarksApp)),
    AssetsByFundApp: page(() => import('./plan/funds/assets-app').then(({ AssetsByFundApp }) => AssetsByFundApp)),
    DefaultsApp: page(() => import('./plan/funds/defaults-app').then(({ DefaultsApp }) => DefaultsApp)),
    ClientReportResultsApp: page(() =>
      import('./plan/reports/client-reports-app').then(({ ClientReportResultsApp }) => ClientReportResultsApp),
    ),
    Form5500App: page(() => import('./form5500/form5500-app').then(({ Form5500App }) => Form5500App)),
    RetirementComplianceApp: page(() =>
      import('./compliance/compliance-app').then(({ RetirementComplianceApp }) => RetirementComplianceApp),
    ),
    VerifyStepPageApp: page(() => import('./compliance/correction/correction-apps').then(({ VerifyStepPageApp }) => VerifyStepPageApp)),
    AdpAcpCorrectionApp: page(() => import('./compliance/correction/correction-apps').then(({ VerifyStepPageApp }) => VerifyStepPageApp)),
    TopHeavyVerifyStepApp: page(() =>
      import('./compliance/correction/correction-apps').then(({ TopHeavyVerifyStepApp }) => TopHeavyVerifyStepApp),
    ),
    Form8955SSAApp: page(() => import('./form5500/filing/form8955-app').then(({ Form8955SSAApp }) => Form8955SSAApp)),
    EmployeeLoansApp: page(() => import('./loans/employee-loans-app').then(({ EmployeeLoansApp }) => EmployeeLoansApp)),
    LoanDetailsApp: page(() => import('./loans/loan-details-app').then(({ LoanDetailsApp }) => LoanDetailsApp)),
    LoansAndDistributionsApp: page(() =>
      import('./loans/loans-and-distributions-app').then(({ LoansAndDistributionsApp }) => LoansAndDistributionsApp),
    ),
    RolloverAndWithdrawalApp: page(() =>
      import('./loans/rollover-and-withdrawal-app').then(({ RolloverAndWithdrawalApp }) => RolloverAndWithdrawalApp),
    ),
    DistributionDetailsApp: page(() =>
      import('./loans/distribution-details-app').then(({ DistributionDetailsApp }) => DistributionDetailsApp),
    ),
    PlanActivityApp: page(() => import('./activity/plan-activity-app').then(({ PlanActivityApp }) => PlanActivityApp)),
    EmployeeTransactionDetailsApp: page(() =>
      import('./activity/employee-transactions-app').then(({ EmployeeTransactionDetailsApp }) => EmployeeTransactionDetailsApp),
    ),
    EmployeeDetailsApp: page(() => import('./account/overview/employee-details-app').then(({ EmployeeDetailsApp }) => EmployeeDetailsApp)),
    AccountActivityApp: page(() => import('./account/entries/account-activity-app').then(({ AccountActivityApp }) => AccountActivityApp)),
    ContributionsAndEligibilityApp: page(() =>
      import('./account/eligibility/contributions-and-eligibility-app').then(
        ({ ContributionsAndEligibilityApp }) => ContributionsAndEligibilityApp,
      ),
    ),
    EmployeeInvestmentsApp: page(() =>
      import('./account/investments/employee-investments-app').then(({ EmployeeInvestmentsApp }) => EmployeeInvestmentsApp),
    ),
    PayrollApp: page(() => import('./payroll/payroll-app').then(({ PayrollApp }) => PayrollApp)),
    NewPayrollApp: page(() => import('./payroll/new-payroll-app').then(({ NewPayrollApp }) => NewPayrollApp)),
    ImportPayrollApp: page(() => import('./payroll/import/import-payroll-app').then(({ ImportPayrollApp }) => ImportPayrollApp)),
    PayrollHistoryDetailsApp: page(() => import('./payroll/details-app').then(({ PayrollHistoryDetailsApp }) => PayrollHistoryDetailsApp)),
    AnnualPayrollTotalsApp: page(() => import('./payroll/totals-app').then(({ AnnualPayrollTotalsApp }) => AnnualPayrollTotalsApp)),
    ERContributionsApp: page(() => import('./allocations/contributions-app').then(({ ERContributionsApp }) => ERContributionsApp)),
    ERContributionsDetailsApp: page(() =>
      import('./allocations/contribution-details-app').then(({ ERContributionsDetailsApp }) => ERContributionsDetailsApp),
    ),
    MakePSContributionApp: page(() =>
      import('./allocations/make-contribution-app').then(({ MakePSContributionApp }) => MakePSContributionApp),
    ),
  },
  drawers: {
    BillingStatementDeliveryReportsDrawer: closedToLinks(
      page(() =>
        import('./plan/reports/billing-statement-delivery-drawer').then(
          ({ BillingStatementDeliveryReportsDrawer }) => BillingStatementDeliveryReportsDrawer,
        ),
      ),
    ),
    AddEmployeeDrawer: closedToLinks(page(() => import('./census/add-employee-drawer').then(({ AddEmployeeDrawer }) => AddEmployeeDrawer))),
    AddEmployeesDrawer: closedToLinks(
      page(() => import('./census/add-employees-drawer').then(({ AddEmployeesDrawer }) => AddEmployeesDrawer)),
    ),
    EditEmployeeDrawer: closedToLinks(
      page(() => import('./census/edit-employee-drawer').then(({ EditEmployeeDrawer }) => EditEmployeeDrawer)),
    ),
    EmployeeClassificationDrawer: closedToLinks(
      page(() => import('./census/classification-drawer').then(({ EmployeeClassificationDrawer }) => EmployeeClassificationDrawer)),
    ),
    EmployeeProfileDrawer: closedToLinks(
      page(() => import('./census/profile-drawer').then(({ EmployeeProfileDrawer }) => EmployeeProfileDrawer)),
    ),
    InvestmentDetailsDrawer: closedToLinks(
      page(() => import('./account/investments/investment-details-drawer').then(({ InvestmentDetailsDrawer }) => InvestmentDetailsDrawer)),
    ),
  },
  tiles: {
    RetirementAdminTile: tile(
      page(() => import('./entry/retirement-tile').then(({ RetirementAdminTile }) => RetirementAdminTile)),
      { title: 'retirement.tile', on: ['DASHBOARD_ADM'], at: 35, for: { products: ['RETIREMENT'], apps: ['RetirementLandingPageApp'] } },
    ),
  },
};
