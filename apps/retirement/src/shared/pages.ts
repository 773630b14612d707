import type { Key } from './texts/en';

interface RetirementPage {
  /** Of its step in a trail. */
  label: Key;
  /** The page above it. */
  above?: string;
  /** Whose pages they are. Left out, those of the plan. */
  isOfPerson?: true;
  /** It has amounts that go by pay: whoever is shown none is told so. */
  hasPay?: true;
  /** Only what needs it leads there: no card does. */
  isUnlisted?: true;
  /** Its trail ends above it: only the title names it. */
  isUntrailed?: true;
  /** Under whose name its records go to the analytics. Left out, its own. */
  root?: string;
  /** For tests and automation: of its step. */
  testId: string;
}

/** All pages of a plan, by the ids of their applications. Those that nobody offers yet lead nowhere. */
export const pages = {
  RetirementDashboardApp: { label: 'retirement.page.plan', testId: 'planInfo.retirementBreadcrumbLabel' },

  RetirementPlanInfoApp: {
    label: 'retirement.page.planInfo',
    above: 'RetirementDashboardApp',
    testId: 'planInfo.planInfoBreadcrumbLabel',
  },
  PlanActivityApp: {
    label: 'retirement.page.planActivity',
    above: 'RetirementPlanInfoApp',
    testId: 'planActivity.breadcrumbLabel',
  },
  PlanSummaryApp: {
    label: 'retirement.page.planSummary',
    above: 'RetirementPlanInfoApp',
    testId: 'planSummary.breadcrumbLabel',
  },
  AmendmentApprovalApp: {
    label: 'retirement.page.amendment',
    above: 'RetirementPlanInfoApp',
    isUnlisted: true,
    testId: 'amendmentApproval.breadcrumbLabel',
  },
  AmendmentApprovalVerifyStepApp: {
    label: 'retirement.page.amendment',
    above: 'RetirementPlanInfoApp',
    isUnlisted: true,
    root: 'AmendmentApprovalApp',
    testId: 'amendmentApproval.verifyBreadcrumbLabel',
  },
  DocsAndFormsApp: {
    label: 'retirement.page.documents',
    above: 'RetirementPlanInfoApp',
    testId: 'docsAndForms.breadcrumbLabel',
  },
  ClientReportResultsApp: {
    label: 'retirement.page.reports',
    above: 'RetirementPlanInfoApp',
    testId: 'clientReports.breadcrumbLabel',
  },
  InvestmentLineupApp: {
    label: 'retirement.page.lineup',
    above: 'RetirementPlanInfoApp',
    testId: 'investmentLineup.investmentLineupBreadcrumbLabel',
  },
  AssetsByFundApp: {
    label: 'retirement.page.assets',
    above: 'InvestmentLineupApp',
    testId: 'investmentLineup.investmentLineupAssetsbyfundBreadcrumbLabel',
  },
  BenchmarksApp: {
    label: 'retirement.page.benchmarks',
    above: 'InvestmentLineupApp',
    testId: 'investmentLineup.investmentLineupBenchmarksBreadcrumbLabel',
  },
  DefaultsApp: {
    label: 'retirement.page.defaults',
    above: 'InvestmentLineupApp',
    testId: 'investmentLineup.investmentLineupDefaultsBreadcrumbLabel',
  },
  ERContributionsApp: {
    label: 'retirement.page.contributions',
    above: 'RetirementPlanInfoApp',
    testId: 'planInfo.erContributions.breadcrumbLabel',
  },
  ERContributionsDetailsApp: {
    label: 'retirement.page.contribution',
    above: 'ERContributionsApp',
    isUntrailed: true,
    testId: 'planInfo.erContributions.details',
  },
  MakePSContributionApp: {
    label: 'retirement.page.profitSharing',
    above: 'ERContributionsApp',
    isUntrailed: true,
    testId: 'planInfo.erContributions.chooseContribution',
  },

  PayrollApp: {
    label: 'retirement.page.payroll',
    above: 'RetirementDashboardApp',
    hasPay: true,
    testId: 'payrollApp.breadcrumbLabel',
  },
  NewPayrollApp: {
    label: 'retirement.page.newPayroll',
    above: 'PayrollApp',
    isUnlisted: true,
    testId: 'newPayrollApp.breadcrumbLabel',
  },
  ImportPayrollApp: {
    label: 'retirement.page.importPayroll',
    above: 'PayrollApp',
    isUnlisted: true,
    testId: 'importPayroll.breadcrumbLabel',
  },
  PayrollHistoryDetailsApp: {
    label: 'retirement.page.payrollDetails',
    above: 'PayrollApp',
    hasPay: true,
    isUnlisted: true,
    testId: 'payrollHistoryDetails.breadcrumbLabel',
  },
  AnnualPayrollTotalsApp: {
    label: 'retirement.page.payrollTotals',
    above: 'PayrollApp',
    hasPay: true,
    testId: 'annualPayrollTotalsApp.breadcrumbLabel',
  },

  RetirementComplianceApp: {
    label: 'retirement.page.compliance',
    above: 'RetirementDashboardApp',
    testId: 'complianceApp.breadcrumbLabel',
  },
  Form5500App: {
    label: 'retirement.page.form5500',
    above: 'RetirementComplianceApp',
    isUnlisted: true,
    testId: 'form5500.breadcrumbLabel',
  },
  Form8955SSAApp: {
    label: 'retirement.page.form8955',
    above: 'RetirementComplianceApp',
    hasPay: true,
    isUnlisted: true,
    testId: 'form8955.breadcrumbLabel',
  },
  AdpAcpCorrectionApp: {
    label: 'retirement.page.correction',
    above: 'RetirementComplianceApp',
    root: 'RetirementComplianceApp',
    testId: 'adpAcp.breadcrumbLabel',
  },

  VerifyStepPageApp: {
    label: 'retirement.page.correction',
    above: 'RetirementComplianceApp',
    isUnlisted: true,
    root: 'RetirementComplianceApp',
    testId: 'adpAcp.verifyBreadcrumbLabel',
  },
  TopHeavyVerifyStepApp: {
    label: 'retirement.page.topHeavyCorrection',
    above: 'RetirementComplianceApp',
    isUnlisted: true,
    root: 'RetirementComplianceApp',
    testId: 'topHeavy.breadcrumbLabel',
  },

  RetirementEmployeeDataApp: {
    label: 'retirement.page.employees',
    above: 'RetirementDashboardApp',
    testId: 'employeeData.breadcrumbLabel',
  },
  LoansAndDistributionsApp: {
    label: 'retirement.page.loansAndDistributions',
    above: 'RetirementEmployeeDataApp',
    testId: 'loansAndDistributions.breadcrumbLabel',
  },
  EmployeeDetailsApp: {
    label: 'retirement.page.employee',
    above: 'RetirementEmployeeDataApp',
    isOfPerson: true,
    hasPay: true,
    testId: 'employeeDetails.breadcrumbLabel',
  },
  AccountActivityApp: {
    label: 'retirement.page.activity',
    above: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'employeeDetails.accountActivity',
  },
  EmployeeTransactionDetailsApp: {
    label: 'retirement.page.transactions',
    above: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'employeeDetails.transactions',
  },
  ContributionsAndEligibilityApp: {
    label: 'retirement.page.eligibility',
    above: 'EmployeeDetailsApp',
    isOfPerson: true,
    hasPay: true,
    testId: 'contributionsAndEligibility.breadcrumbLabel',
  },
  EmployeeInvestmentsApp: {
    label: 'retirement.page.investments',
    above: 'EmployeeDetailsApp',
    isOfPerson: true,
    hasPay: true,
    testId: 'employeeInvestments.breadcrumbLabel',
  },
  EmployeeLoansApp: {
    label: 'retirement.page.loans',
    above: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'employeeLoans.breadcrumbLabel',
  },
  LoanDetailsApp: {
    label: 'retirement.page.loan',
    above: 'EmployeeLoansApp',
    isOfPerson: true,
    testId: 'loanDetails.breadcrumbLabel',
  },
  RolloverAndWithdrawalApp: {
    label: 'retirement.page.withdrawals',
    above: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'rolloverAndWithdrawal.breadcrumbLabel',
  },
  DistributionDetailsApp: {
    label: 'retirement.page.distribution',
    above: 'RolloverAndWithdrawalApp',
    isOfPerson: true,
    testId: 'distributionDetails.breadcrumbLabel',
  },
} as const satisfies Record<string, RetirementPage>;
export type RetirementPageId = keyof typeof pages;

export const pageOf = (id: RetirementPageId): RetirementPage => pages[id];

/** The pages above one, from the plan down. */
export function above(id: RetirementPageId): RetirementPageId[] {
  const next = pageOf(id).above as RetirementPageId | undefined;
  return next ? [...above(next), next] : [];
}

export const pagesBelow = (id: RetirementPageId): RetirementPageId[] =>
  (Object.keys(pages) as RetirementPageId[]).filter((one) => pageOf(one).above === id && !pageOf(one).isUnlisted);
