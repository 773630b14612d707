/** Codes and names that the retirement service and the page share. */

/**
 * The names of the links in responses. Only `GET /retirement-rem/plans` has a fixed address, and
 * returns a `PlanList`. All other requests use links, `{ rel, href, operations }`. The companies of
 * a plan have links, and so do the records behind them. If the user may not do something, the link
 * is missing, and the page doesn't offer the action.
 *
 * The comments say what each link takes and returns. The method is GET unless they name another
 * one. A path such as "/employees" is added to the address of the link. The records are described
 * in the files that the comments name. The service returns them in `content`, next to `metadata`,
 * `links` and `errors`, or without this envelope. `[]` means a list.
 */
export const rels = {
  // ── Links of a company: `records.ts` ──
  /** Returns `RetirementWorkers`. With `?missingInfo=true`, only employees with missing data. */
  workers: 'retirementWorkers',
  /** Returns `PlanElections`, with the links `planAmendment` and `amendmentApproval`. */
  elections: 'planElections',
  /** Returns `PlanContacts`. The address can belong to another service, `/retirementquon-rem/…`. */
  contacts: 'planContacts',

  // Records in `census-records.ts`.
  /**
   * - POST `/employees`: `CensusEmployee` → the same with its number, and `metadata.confirmationNumber`
   * - `/employees/:employeeNumber`: `CensusEmployee[]`, with one
   * - PATCH `/employees`: `CensusPatch` → `CensusEmployee`
   * - POST `/employees/bulk`: a form with `importFile` and `validateOnly` → `metadata` with `totalErrors`, `totalValidImports` and, unless `validateOnly`
   *   was true, `confirmationNumber`; 422: `BulkRefusal`
   * - `/templates/nprCensus`: an empty spreadsheet
   */
  census: 'employeeCensus',

  // Records in `plan-records.ts`.
  /** Returns `PlanSummary`. */
  planSummary: 'planSummary',
  /** Returns `PlanFund[]`. */
  lineup: 'investmentLineup',
  /** Returns `PlanAssets`. */
  assets: 'assetsByFund',
  /**
   * Returns `PlanLoan[]`. If there are too many, the list is cut off, and
   * `metadata.maxCountExceeded` is true.
   */
  loans: 'loans',
  /** Returns `PlanDistribution[]`. Long lists are cut off, as with loans. */
  distributions: 'distributionHistory',
  /** Returns `PlanDocuments`. */
  documents: 'planDocuments',
  /** Returns `ClientReport[]`. */
  reports: 'clientReports',
  /** Returns `BillingDelivery`. PATCH takes `{ billDelivery }`. */
  billing: 'billingDelivery',

  // Records in `account-records.ts`.
  /**
   * Returns `PlanActivity`. The parameters are `startDate`, `endDate` and `forfeitureAccount`,
   * which is "true" to include forfeitures.
   */
  planActivity: 'recordKeeperPlanSummary',

  // Records in `contribution-records.ts`.
  /**
   * - `PayrollSubmission[]`
   * - `/submissions/:confirmationNumber?checkDate`: `PayrollDetails`; `/file` below it: the same as a spreadsheet
   * - `/changes`: `ParticipantCountSummary`; `/changes/report`: a PDF of it
   * - `/new`: `NewPayrollFacts`
   * - `/totals?planYear`: `YearTotals[]`
   */
  payrolls: 'payrollContributions',
  /** PATCH `/:employeeNumber` takes `TotalsChange`. */
  correctTotals: 'correctPayrollTotals',
  /**
   * - POST: a form with `importFile` and `checkDate` (`?clientId&caseNumber`) → `StartedImport`
   * - `/employees`: `SelectableEmployee[]`; POST `/employees?checkDate`: `{ employeeNumbers }` → `StartedImport`
   * - `/:importId/status?clientId&caseNumber`: `ImportStatus`; PATCH `/:importId/employees/:employeeNumber`: `EntryChange` → `ImportStatus`
   * - `/review/:importId`: `ImportReview`; POST `/:importId/submission`: nothing → `SubmittedImport`
   * - `/template`: an empty spreadsheet
   */
  import: 'nonPayrollImport',
  /** Returns `EmployerContribution[]`. */
  contributions: 'employerContributions',
  /** POST takes `AllocationOrder` and returns `Allocation`. */
  makeContribution: 'makeContribution',
  /** Returns `Compliance`. */
  compliance: 'compliance',

  // Records in `form5500/records.ts`.
  /** Returns `Filing[]`, the latest first. */
  filings: 'form5500Filings',
  /** A PDF of a pooled plan's return. The header `companyId` has to name the company. */
  pooledReport: 'pep5500Report',

  // ── Links of `PlanElections`: `plan-records.ts` ──
  /** Returns the draft as a PDF. */
  amendment: 'planAmendment',
  /** POST takes `AmendmentApproval` and returns `ApprovedAmendment`. */
  amendmentApproval: 'amendmentApproval',

  // ── Links of an `EmployerContribution`: `contribution-records.ts` ──
  /** Returns `ContributionDetails`. */
  contributionAllocation: 'contributionAllocation',
  /** PATCH takes `{ achDate }` or `{ isCancelled: true }`. */
  changeContribution: 'changeContribution',

  // ── Links of an `Allocation` ──
  /** Returns the same `Allocation`. Used until its calculation is finished. */
  allocation: 'allocation',
  /** POST takes `AllocationOrder` and returns `Allocation`. */
  updateAllocation: 'updateAllocation',
  /** Returns `BankInfo`. */
  bankInfo: 'bankInfo',
  /** POST takes `{ requestId }` and returns `SubmittedAllocation`. */
  submitAllocation: 'submitAllocation',
  /** Returns a PDF. */
  allocationReport: 'allocationReport',

  // ── Links of a year's tests, `ComplianceParams` ──
  /** Both return a PDF. */
  adpAcpReport: 'adpAcpReport',
  topHeavyReport: 'topHeavyReport',
  /** Returns `CorrectionOffer`. POST takes `CorrectionOrder` and returns `SubmittedAllocation`. */
  correctAdpAcp: 'correctAdpAcp',
  /**
   * The same as `correctAdpAcp`. In addition, POST `/allocation` takes `{ profitSharingPercent }`
   * and returns `Allocation`.
   */
  correctTopHeavy: 'correctTopHeavy',

  // ── Links of an employee, `RetirementWorker`: `account-records.ts` ──
  /** Returns `PlanClassification` from `census-records.ts`. PATCH takes and returns the same. */
  classification: 'employeeClassification',
  /**
   * Returns `EmployeeOverview`. If the recordkeeper's values are missing, `errors` in the same
   * response has the reason.
   */
  overview: 'employeeOverview',
  /** Returns `AccountEntry[]`. */
  activity: 'accountActivity',
  /** Returns `PlanActivity`. The parameters are `startDate` and `endDate`. */
  participantActivity: 'recordKeeperParticipantSummary',
  /** Returns `Statement[]`. */
  statements: 'employeeStatements',
  /** Returns `RetirementAccount`. */
  account: 'retirementAccount',
  /** Returns `EmployeeLoans`. */
  employeeLoans: 'employeeLoans',
  /** Returns `Distribution[]`. */
  employeeDistributions: 'employeeDistributions',

  // ── Links of a `Loan` ──
  /** Returns `LoanPayment[]`. */
  schedule: 'loanSchedule',

  // ── Links to files ──
  /**
   * Links of an `AccountFund` or a `PlanFund`. They lead to a file, or to a page on another
   * website.
   */
  factSheet: 'externalFundFactSheet',
  prospectus: 'externalProspectus',
  /**
   * Links of a `Statement`, a `ClientReport` and a `PlanDocument`. The page uses the first link of
   * these records, whatever its name is.
   */
  statement: 'employeeStatement',
  report: 'clientReport',
  document: 'planDocument',
  /** The link of a `PlanDocument` on the firm's own website, `VITE_DOWNLOAD_SITE`. */
  staticDocument: 'retirementStaticDocument',

  // ── Links of a `Filing`: `form5500/records.ts` ──
  /**
   * Returns `FilingRecord`. `/pages` returns `FormPage[]`, `/answers` returns `FilingAnswers`, and
   * `/attachments` returns `FilingAttachments`.
   */
  form5500: 'form5500',
  /**
   * - POST `/answers`: `UpdateDocument` → `FilingAnswers`; `/validation`: nothing → `FilingAnswers`, once they are checked
   * - POST `/prerequisites`: `PrerequisiteAnswers` → `FilingRecord`
   * - POST `/warnings`: `{ errorCodes }` of the warnings that the user dismisses
   * - POST `/attachments`: a form with `file`, and an `attachmentTypeCodes` for each type; `/attachments/:id/removal`: nothing; `/attachments/missing`:
   *   `{ reason: 1 | 2 }`. Each → `FilingAttachments`
   */
  saveForm5500: 'saveForm5500',
  /** POST takes `Signatures` and returns `Submission`. */
  submitForm5500: 'submitForm5500',
  /** `/:year` returns a PDF. */
  form5500Report: '5500Report',
  /** Returns `Form8955`. `/report` returns a PDF. */
  form8955: 'form8955Ssa',
  /** PATCH takes a part of `Form8955`, and returns all of it. */
  saveForm8955: 'saveForm8955Ssa',
} as const;

/**
 * The names that services use for a SIMPLE 401(k) plan. Such a plan doesn't need the yearly tests.
 */
export const simplePlans: readonly (string | undefined)[] = ['SMP', 'simple401k'];

export const employmentStatuses = {
  ACTIVE: 'ACTIVE',
  INACTIVE: 'INACTIVE',
  TERMINATED: 'TERMINATED',
} as const;
export const taxPayerIdTypes = { SSN: 'SSN' } as const;

/** The activity codes of an account. The page calculates the last one. */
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
/** The sources of contributions. */
export const fundSources = [
  'preTax',
  'roth',
  'catchUp',
  'employerMatch',
  'profitSharing',
  'rollover',
] as const;
/** How much an advisor decides about an employee's investments. */
export const adviceLevels = ['selfDirected', 'guided', 'managed'] as const;
export const assetClasses = [
  'LARGE_CAP',
  'MID_CAP',
  'SMALL_CAP',
  'INTERNATIONAL',
  'BOND',
  'TARGET_DATE',
  'MONEY_MARKET',
] as const;
/** The statuses of a loan. A requested loan has no payments yet. */
export const loanStatuses = ['requested', 'repayment', 'paidOff', 'defaulted'] as const;
/** The reasons why an employee can't take a loan. */
export const loanObstacles = ['maxLoans', 'lateLoan', 'balanceTooLow', 'notEmployed'] as const;
/** The recordkeeper's error codes, for when it is unavailable or returns only a part. */
export const recordkeeperErrors = {
  DOWN: 'sgScheduledDowntime',
  DOWN_UNPLANNED: 'sgUnscheduledDowntime',
  TOO_MANY: 'sgTransactHistoryDataThresholdExceeded',
} as const;

/** Whether an employee is highly compensated, and why. `NON_HCE` means no. */
export const hceTypes = { NON_HCE: 1, COMPENSATION: 2, OWNER: 3, FAMILY: 4 } as const;
/** Whether an employee is a key employee, and why. `NON_KEY` means no. */
export const keyTypes = {
  NON_KEY: 1,
  OFFICER: 2,
  FIVE_PERCENT_OWNER: 3,
  ONE_PERCENT_OWNER: 4,
  FAMILY: 5,
} as const;
/** The reasons why an employee is excluded from the plan. */
export const excludeTypes = {
  NONE: 'NONE',
  UNION: 'UNION',
  NONRESIDENT: 'NONRESIDENT',
  LEASED: 'LEASED',
  PLAN_TERMS: 'PLAN_TERMS',
} as const;
export const wageEarnerTypes = {
  HOURLY: 'HOURLY',
  SALARIED: 'SALARIED',
  COMMISSIONED: 'COMMISSIONED',
} as const;

/** The names for `hceTypes` and `keyTypes` in a `PlanClassification`, in the same order. */
export const highlyCompensatedEmployeeTypes = [
  'nonHighlyCompensated',
  'compensation',
  'owner',
  'familyOfOwner',
] as const;
export const keyEmployeeTypes = [
  'nonKey',
  'officer',
  'fivePercentOwner',
  'onePercentOwner',
  'familyOfOwner',
] as const;

/** The ids of the applications for administrators. */
export const retirementApps = {
  landing: 'RetirementLandingPageApp',
  dashboard: 'RetirementDashboardApp',
  employees: 'RetirementEmployeeDataApp',

  planInfo: 'RetirementPlanInfoApp',
  planActivity: 'PlanActivityApp',
  planSummary: 'PlanSummaryApp',
  amendmentApproval: 'AmendmentApprovalApp',
  amendmentApprovalStep: 'AmendmentApprovalVerifyStepApp',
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

/** The ids of articles in the help center. */
export const helpArticles = {
  classifications: 'retirement-classifications',
  employeeData: 'retirement-employee-data',
  limits: 'retirement-contribution-limits',
  profitSharing: 'retirement-profit-sharing',
  integratedProfitSharing: 'retirement-profit-sharing-integrated',
  safeHarbor: 'retirement-safe-harbor',
} as const;
