/** What the retirement service and the page call by the same names. */

/** By these, companies and people link to what can be asked about them. */
export const rels = {
  /** Of a company: GET answers `RetirementWorkers`. */
  workers: 'retirementWorkers',
  /** Of a company: `/employees` below it is read, added to, patched; `/employees/bulk` takes a spreadsheet, `/templates/nprCensus` answers an empty one. */
  census: 'employeeCensus',
  /** Of a company: GET answers `PlanElections`, whose envelope may link to the draft, a PDF, as `planAmendment`. */
  elections: 'planElections',
  amendment: 'planAmendment',
  /** Of a company: whom it can ask. */
  contacts: 'planContacts',
  /** Of a company: what its plan holds and allows; see `plan-records.ts`. */
  planActivity: 'recordKeeperPlanSummary',
  planSummary: 'planSummary',
  lineup: 'investmentLineup',
  assets: 'assetsByFund',
  loans: 'loans',
  distributions: 'distributionHistory',
  documents: 'planDocuments',
  reports: 'clientReports',
  billing: 'billingDelivery',
  /** Of a company: what comes in from payrolls, from the employer, and by tests; see `contribution-records.ts`. */
  payrolls: 'payrollContributions',
  correctTotals: 'correctPayrollTotals',
  import: 'nonPayrollImport',
  contributions: 'employerContributions',
  makeContribution: 'makeContribution',
  compliance: 'compliance',
  /** Of one of these contributions. */
  contributionAllocation: 'contributionAllocation',
  changeContribution: 'changeContribution',
  /** Of an allocation. GET of the first one answers it anew, until it is worked out. */
  allocation: 'allocation',
  updateAllocation: 'updateAllocation',
  bankInfo: 'bankInfo',
  submitAllocation: 'submitAllocation',
  allocationReport: 'allocationReport',
  /** Of a year’s tests. */
  adpAcpReport: 'adpAcpReport',
  topHeavyReport: 'topHeavyReport',
  correctAdpAcp: 'correctAdpAcp',
  correctTopHeavy: 'correctTopHeavy',

  /** Of the envelope of its elections, for whoever may say yes. */
  amendmentApproval: 'amendmentApproval',

  /** Of a person: GET answers `PlanClassification`, PATCH takes it. */
  classification: 'employeeClassification',
  /** Of a person: their account; see `account-records.ts`. */
  overview: 'employeeOverview',
  activity: 'accountActivity',
  participantActivity: 'recordKeeperParticipantSummary',
  statements: 'employeeStatements',
  account: 'retirementAccount',
  employeeLoans: 'employeeLoans',
  employeeDistributions: 'employeeDistributions',
  /** Of a loan. */
  schedule: 'loanSchedule',
  /** Of a fund. */
  factSheet: 'externalFundFactSheet',
  prospectus: 'externalProspectus',
  /** Of a document that the firm itself keeps. */
  staticDocument: 'retirementStaticDocument',
} as const;

export const employmentStatuses = { ACTIVE: 'ACTIVE', INACTIVE: 'INACTIVE', TERMINATED: 'TERMINATED' } as const;
export const taxPayerIdTypes = { SSN: 'SSN' } as const;

/** What moves in an account. The last one is worked out by the page. */
export const activities = {
  STARTING_BALANCE: 'STARTING_BALANCE',
  CONTRIBUTIONS: 'CONTRIBUTIONS',
  GAINS_LOSSES: 'GAINS_LOSSES',
  GAINS_LOSSES_2: 'GAINS_LOSSES_2',
  FEES: 'FEES',
  LOANS: 'LOANS',
  LOAN_REPAYMENTS: 'LOAN_REPAYMENTS',
  ROLLOVERS: 'ROLLOVERS',
  WITHDRAWALS: 'WITHDRAWALS',
  FORFEITURES: 'FORFEITURES',
  ENDING_BALANCE: 'ENDING_BALANCE',
  GAINS_LOSSES_TOTAL: 'GAINS_LOSSES_TOTAL',
} as const;
/** Where contributed money comes from. */
export const fundSources = ['preTax', 'roth', 'catchUp', 'employerMatch', 'profitSharing', 'rollover'] as const;
/** How much a provider of advice does for somebody's investments. */
export const adviceLevels = ['selfDirected', 'guided', 'managed'] as const;
/** What a fund invests in. */
export const assetClasses = ['LARGE_CAP', 'MID_CAP', 'SMALL_CAP', 'INTERNATIONAL', 'BOND', 'TARGET_DATE', 'MONEY_MARKET'] as const;
/** Of a loan. One that is only asked for has no payments yet. */
export const loanStatuses = ['requested', 'repayment', 'paidOff', 'defaulted'] as const;
/** Why somebody can't borrow now. */
export const loanObstacles = ['maxLoans', 'lateLoan', 'balanceTooLow', 'notEmployed'] as const;
/** What the recordkeeper says when it can't answer, or not with all. */
export const recordkeeperErrors = {
  DOWN: 'sgScheduledDowntime',
  DOWN_UNPLANNED: 'sgUnscheduledDowntime',
  TOO_MANY: 'sgTransactHistoryDataThresholdExceeded',
} as const;

/** Highly compensated, and why. The first one isn’t. */
export const hceTypes = { NON_HCE: 1, COMPENSATION: 2, OWNER: 3, FAMILY: 4 } as const;
/** A key employee, and why. The first one isn’t. */
export const keyTypes = { NON_KEY: 1, OFFICER: 2, FIVE_PERCENT_OWNER: 3, ONE_PERCENT_OWNER: 4, FAMILY: 5 } as const;
/** Why somebody takes no part in the plan. */
export const excludeTypes = {
  NONE: 'NONE',
  UNION: 'UNION',
  NONRESIDENT: 'NONRESIDENT',
  LEASED: 'LEASED',
  PLAN_TERMS: 'PLAN_TERMS',
} as const;
export const wageEarnerTypes = { HOURLY: 'HOURLY', SALARIED: 'SALARIED', COMMISSIONED: 'COMMISSIONED' } as const;

/** The same two, as a classification knows them. */
export const highlyCompensatedEmployeeTypes = ['nonHighlyCompensated', 'compensation', 'owner', 'familyOfOwner'] as const;
export const keyEmployeeTypes = ['nonKey', 'officer', 'fivePercentOwner', 'onePercentOwner', 'familyOfOwner'] as const;

/** What an administrator may open. */
export const retirementApps = {
  landing: 'RetirementLandingPageApp',
  dashboard: 'RetirementDashboardApp',
  employees: 'RetirementEmployeeDataApp',

  planInfo: 'RetirementPlanInfoApp',
  planActivity: 'PlanActivityApp',
  planSummary: 'PlanSummaryApp',
  amendmentApproval: 'AmendmentApprovalApp',
  documents: 'DocsAndFormsApp',
  lineup: 'InvestmentLineupApp',
  benchmarks: 'BenchmarksApp',
  assets: 'AssetsByFundApp',
  defaults: 'DefaultsApp',
  reports: 'ClientReportResultsApp',
  loansAndDistributions: 'LoansAndDistributionsApp',

  compliance: 'RetirementComplianceApp',
  form5500: 'Form5500App',
  form8955: 'Form8955SSAApp',

  payroll: 'PayrollApp',
  newPayroll: 'NewPayrollApp',
  importPayroll: 'ImportPayrollApp',
  payrollDetails: 'PayrollHistoryDetailsApp',
  payrollTotals: 'AnnualPayrollTotalsApp',
  contributions: 'ERContributionsApp',
  contribution: 'ERContributionsDetailsApp',
  profitSharing: 'MakePSContributionApp',
  correction: 'VerifyStepPageApp',
  formerCorrection: 'AdpAcpCorrectionApp',
  topHeavyCorrection: 'TopHeavyVerifyStepApp',

  employee: 'EmployeeDetailsApp',
  accountActivity: 'AccountActivityApp',
  transactions: 'EmployeeTransactionDetailsApp',
  eligibility: 'ContributionsAndEligibilityApp',
  investments: 'EmployeeInvestmentsApp',
  loans: 'EmployeeLoansApp',
  loan: 'LoanDetailsApp',
  withdrawals: 'RolloverAndWithdrawalApp',
  distribution: 'DistributionDetailsApp',
} as const;

/** What the help center explains, by the ids of its articles. */
export const helpArticles = {
  classifications: 'retirement-classifications',
  employeeData: 'retirement-employee-data',
  limits: 'retirement-contribution-limits',
  profitSharing: 'retirement-profit-sharing',
  integratedProfitSharing: 'retirement-profit-sharing-integrated',
  safeHarbor: 'retirement-safe-harbor',
} as const;
