import type { Key } from './texts/en';

interface RetirementPage {
  /** The text in the breadcrumbs. */
  label: Key;
  parentId?: string;
  /** True for pages about one employee. All others are about the plan. */
  isOfPerson?: true;
  /** True if the page has amounts that reveal pay. Users who may not see pay get a note. */
  hasPay?: true;
  /** True if no card leads to the page. It is only opened from pages that need it. */
  isUnlisted?: true;
  /** True if the breadcrumbs end with the parent page, as the title already has the name. */
  isUntrailed?: true;
  /**
   * The id of the application under which analytics counts the page. By default, it is the page's
   * own id.
   */
  root?: string;
  /** The test id in the breadcrumbs. */
  testId: string;
}

/**
 * All pages of a plan, by the ids of their applications. Pages that aren't available yet have no
 * links to them.
 */
export const pages = {
  RetirementDashboardApp: {
    label: 'retirement.page.plan',
    testId: 'planInfo.retirementBreadcrumbLabel',
  },

  RetirementPlanInfoApp: {
    label: 'retirement.page.planInfo',
    parentId: 'RetirementDashboardApp',
    testId: 'planInfo.planInfoBreadcrumbLabel',
  },
  PlanActivityApp: {
    label: 'retirement.page.planActivity',
    parentId: 'RetirementPlanInfoApp',
    testId: 'planActivity.breadcrumbLabel',
  },
  PlanSummaryApp: {
    label: 'retirement.page.planSummary',
    parentId: 'RetirementPlanInfoApp',
    testId: 'planSummary.breadcrumbLabel',
  },
  AmendmentApprovalApp: {
    label: 'retirement.page.amendment',
    parentId: 'RetirementPlanInfoApp',
    isUnlisted: true,
    testId: 'amendmentApproval.breadcrumbLabel',
  },
  AmendmentApprovalVerifyStepApp: {
    label: 'retirement.page.amendment',
    parentId: 'RetirementPlanInfoApp',
    isUnlisted: true,
    root: 'AmendmentApprovalApp',
    testId: 'amendmentApproval.verifyBreadcrumbLabel',
  },
  DocsAndFormsApp: {
    label: 'retirement.page.documents',
    parentId: 'RetirementPlanInfoApp',
    testId: 'docsAndForms.breadcrumbLabel',
  },
  ClientReportResultsApp: {
    label: 'retirement.page.reports',
    parentId: 'RetirementPlanInfoApp',
    testId: 'clientReports.breadcrumbLabel',
  },
  InvestmentLineupApp: {
    label: 'retirement.page.lineup',
    parentId: 'RetirementPlanInfoApp',
    testId: 'investmentLineup.investmentLineupBreadcrumbLabel',
  },
  AssetsByFundApp: {
    label: 'retirement.page.assets',
    parentId: 'InvestmentLineupApp',
    testId: 'investmentLineup.investmentLineupAssetsbyfundBreadcrumbLabel',
  },
  BenchmarksApp: {
    label: 'retirement.page.benchmarks',
    parentId: 'InvestmentLineupApp',
    testId: 'investmentLineup.investmentLineupBenchmarksBreadcrumbLabel',
  },
  DefaultsApp: {
    label: 'retirement.page.defaults',
    parentId: 'InvestmentLineupApp',
    testId: 'investmentLineup.investmentLineupDefaultsBreadcrumbLabel',
  },
  ERContributionsApp: {
    label: 'retirement.page.contributions',
    parentId: 'RetirementPlanInfoApp',
    testId: 'planInfo.erContributions.breadcrumbLabel',
  },
  ERContributionsDetailsApp: {
    label: 'retirement.page.contribution',
    parentId: 'ERContributionsApp',
    isUntrailed: true,
    testId: 'planInfo.erContributions.details',
  },
  MakePSContributionApp: {
    label: 'retirement.page.profitSharing',
    parentId: 'ERContributionsApp',
    isUntrailed: true,
    testId: 'planInfo.erContributions.chooseContribution',
  },

  PayrollApp: {
    label: 'retirement.page.payroll',
    parentId: 'RetirementDashboardApp',
    hasPay: true,
    testId: 'payrollApp.breadcrumbLabel',
  },
  NewPayrollApp: {
    label: 'retirement.page.newPayroll',
    parentId: 'PayrollApp',
    isUnlisted: true,
    testId: 'newPayrollApp.breadcrumbLabel',
  },
  ImportPayrollApp: {
    label: 'retirement.page.importPayroll',
    parentId: 'PayrollApp',
    isUnlisted: true,
    testId: 'importPayroll.breadcrumbLabel',
  },
  PayrollHistoryDetailsApp: {
    label: 'retirement.page.payrollDetails',
    parentId: 'PayrollApp',
    hasPay: true,
    isUnlisted: true,
    testId: 'payrollHistoryDetails.breadcrumbLabel',
  },
  AnnualPayrollTotalsApp: {
    label: 'retirement.page.payrollTotals',
    parentId: 'PayrollApp',
    hasPay: true,
    testId: 'annualPayrollTotalsApp.breadcrumbLabel',
  },

  RetirementComplianceApp: {
    label: 'retirement.page.compliance',
    parentId: 'RetirementDashboardApp',
    testId: 'complianceApp.breadcrumbLabel',
  },
  Form5500App: {
    label: 'retirement.page.form5500',
    parentId: 'RetirementComplianceApp',
    isUnlisted: true,
    testId: 'form5500.breadcrumbLabel',
  },
  Form8955SSAApp: {
    label: 'retirement.page.form8955',
    parentId: 'RetirementComplianceApp',
    hasPay: true,
    isUnlisted: true,
    testId: 'form8955.breadcrumbLabel',
  },
  AdpAcpCorrectionApp: {
    label: 'retirement.page.correction',
    parentId: 'RetirementComplianceApp',
    root: 'RetirementComplianceApp',
    testId: 'adpAcp.breadcrumbLabel',
  },

  VerifyStepPageApp: {
    label: 'retirement.page.correction',
    parentId: 'RetirementComplianceApp',
    isUnlisted: true,
    root: 'RetirementComplianceApp',
    testId: 'adpAcp.verifyBreadcrumbLabel',
  },
  TopHeavyVerifyStepApp: {
    label: 'retirement.page.topHeavyCorrection',
    parentId: 'RetirementComplianceApp',
    isUnlisted: true,
    root: 'RetirementComplianceApp',
    testId: 'topHeavy.breadcrumbLabel',
  },

  RetirementEmployeeDataApp: {
    label: 'retirement.page.employees',
    parentId: 'RetirementDashboardApp',
    testId: 'employeeData.breadcrumbLabel',
  },
  LoansAndDistributionsApp: {
    label: 'retirement.page.loansAndDistributions',
    parentId: 'RetirementEmployeeDataApp',
    testId: 'loansAndDistributions.breadcrumbLabel',
  },
  EmployeeDetailsApp: {
    label: 'retirement.page.employee',
    parentId: 'RetirementEmployeeDataApp',
    isOfPerson: true,
    hasPay: true,
    testId: 'employeeDetails.breadcrumbLabel',
  },
  AccountActivityApp: {
    label: 'retirement.page.activity',
    parentId: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'employeeDetails.accountActivity',
  },
  EmployeeTransactionDetailsApp: {
    label: 'retirement.page.transactions',
    parentId: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'employeeDetails.transactions',
  },
  ContributionsAndEligibilityApp: {
    label: 'retirement.page.eligibility',
    parentId: 'EmployeeDetailsApp',
    isOfPerson: true,
    hasPay: true,
    testId: 'contributionsAndEligibility.breadcrumbLabel',
  },
  EmployeeInvestmentsApp: {
    label: 'retirement.page.investments',
    parentId: 'EmployeeDetailsApp',
    isOfPerson: true,
    hasPay: true,
    testId: 'employeeInvestments.breadcrumbLabel',
  },
  EmployeeLoansApp: {
    label: 'retirement.page.loans',
    parentId: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'employeeLoans.breadcrumbLabel',
  },
  LoanDetailsApp: {
    label: 'retirement.page.loan',
    parentId: 'EmployeeLoansApp',
    isOfPerson: true,
    testId: 'loanDetails.breadcrumbLabel',
  },
  RolloverAndWithdrawalApp: {
    label: 'retirement.page.withdrawals',
    parentId: 'EmployeeDetailsApp',
    isOfPerson: true,
    testId: 'rolloverAndWithdrawal.breadcrumbLabel',
  },
  DistributionDetailsApp: {
    label: 'retirement.page.distribution',
    parentId: 'RolloverAndWithdrawalApp',
    isOfPerson: true,
    testId: 'distributionDetails.breadcrumbLabel',
  },
} as const satisfies Record<string, RetirementPage>;
export type RetirementPageId = keyof typeof pages;

export const pageOf = (id: RetirementPageId): RetirementPage => pages[id];

/** Returns the ids of the pages above a page, starting with the plan. */
export function parentPageIdsOf(id: RetirementPageId): RetirementPageId[] {
  const parentId = pageOf(id).parentId as RetirementPageId | undefined;
  return parentId ? [...parentPageIdsOf(parentId), parentId] : [];
}

/** Returns the ids of the pages that have cards on this page. */
export function pageIdsBelow(id: RetirementPageId): RetirementPageId[] {
  const allIds = Object.keys(pages) as RetirementPageId[];
  return allIds.filter((pageId) => {
    const { parentId, isUnlisted } = pageOf(pageId);
    return parentId === id && !isUnlisted;
  });
}
