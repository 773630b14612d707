/** What the retirement service and the page call by the same names. */

/**
 * The service’s calls. Only `GET /retirement-rem/plans` has an address of its own (`PlanList`); all others are links, `{ rel, href, operations }`, that
 * come with what they are about: the plans’ companies, and then whatever is answered behind their links. Who may not do something gets no link for it,
 * and the page offers nothing.
 *
 * Here stands what each takes and answers, GET where nothing else is said; "/…" goes below the link’s address. The records are in the files named beside
 * them. They come within `content`, with `metadata`, `links` and `errors` beside it; bare ones will do. `[]` is a list.
 */
export const rels = {
  // ── Of a company ── `records.ts`
  /** `RetirementWorkers`; with `?missingInfo=true` only of whom something is missing. */
  workers: 'retirementWorkers',
  /** `PlanElections`, with the links `planAmendment` and `amendmentApproval`. */
  elections: 'planElections',
  /** `PlanContacts`. Its address may be another service’s, `/retirementquon-rem/…`. */
  contacts: 'planContacts',

  // `census-records.ts`
  /**
   * - POST `/employees`: `CensusEmployee` → the same with its number, and `metadata.confirmationNumber`
   * - `/employees/:employeeNumber`: `CensusEmployee[]`, with one
   * - PATCH `/employees`: `CensusPatch` → `CensusEmployee`
   * - POST `/employees/bulk`: a form with `importFile` and `validateOnly` → `metadata` with `totalErrors`, `totalValidImports` and, where it was more than
   *   a trial, `confirmationNumber`; 422: `BulkRefusal`
   * - `/templates/nprCensus`: an empty spreadsheet
   */
  census: 'employeeCensus',

  // `plan-records.ts`
  /** `PlanSummary` */
  planSummary: 'planSummary',
  /** `PlanFund[]` */
  lineup: 'investmentLineup',
  /** `PlanAssets` */
  assets: 'assetsByFund',
  /** `PlanLoan[]`; of too many `metadata.maxCountExceeded` says so. */
  loans: 'loans',
  /** `PlanDistribution[]`, likewise */
  distributions: 'distributionHistory',
  /** `PlanDocuments` */
  documents: 'planDocuments',
  /** `ClientReport[]` */
  reports: 'clientReports',
  /** `BillingDelivery`; PATCH: `{ billDelivery }` */
  billing: 'billingDelivery',

  // `account-records.ts`
  /** `PlanActivity` with `?startDate`, `endDate` and `forfeitureAccount`, "true" for what has come back to the plan, too */
  planActivity: 'recordKeeperPlanSummary',

  // `contribution-records.ts`
  /**
   * - `PayrollSubmission[]`
   * - `/submissions/:confirmationNumber?checkDate`: `PayrollDetails`; `/file` below it: the same as a spreadsheet
   * - `/changes`: `ParticipantCountSummary`; `/changes/report`: a PDF of it
   * - `/new`: `NewPayrollFacts`
   * - `/totals?planYear`: `YearTotals[]`
   */
  payrolls: 'payrollContributions',
  /** PATCH `/:employeeNumber`: `TotalsChange` */
  correctTotals: 'correctPayrollTotals',
  /**
   * - POST: a form with `importFile` and `checkDate` (`?clientId&caseNumber`) → `StartedImport`
   * - `/employees`: `SelectableEmployee[]`; POST `/employees?checkDate`: `{ employeeNumbers }` → `StartedImport`
   * - `/:importId/status?clientId&caseNumber`: `ImportStatus`; PATCH `/:importId/employees/:employeeNumber`: `EntryChange` → `ImportStatus`
   * - `/review/:importId`: `ImportReview`; POST `/:importId/submission`: nothing → `SubmittedImport`
   * - `/template`: an empty spreadsheet
   */
  import: 'nonPayrollImport',
  /** `EmployerContribution[]` */
  contributions: 'employerContributions',
  /** POST: `AllocationOrder` → `Allocation` */
  makeContribution: 'makeContribution',
  /** `Compliance` */
  compliance: 'compliance',

  // `form5500/records.ts`
  /** `Filing[]`, the latest first */
  filings: 'form5500Filings',
  /** In a pooled plan: a PDF of its return, for the company in the header `companyId` */
  pooledReport: 'pep5500Report',

  // ── Of `PlanElections` ── `plan-records.ts`
  /** The draft, a PDF */
  amendment: 'planAmendment',
  /** POST: `AmendmentApproval` → `ApprovedAmendment` */
  amendmentApproval: 'amendmentApproval',

  // ── Of an `EmployerContribution` ── `contribution-records.ts`
  /** `ContributionDetails` */
  contributionAllocation: 'contributionAllocation',
  /** PATCH: `{ achDate }` or `{ isCancelled: true }` */
  changeContribution: 'changeContribution',

  // ── Of an `Allocation` ──
  /** The same anew, until it is worked out */
  allocation: 'allocation',
  /** POST: `AllocationOrder` → `Allocation` */
  updateAllocation: 'updateAllocation',
  /** `BankInfo` */
  bankInfo: 'bankInfo',
  /** POST: `{ requestId }` → `SubmittedAllocation` */
  submitAllocation: 'submitAllocation',
  /** A PDF */
  allocationReport: 'allocationReport',

  // ── Of a year’s tests, `ComplianceParams` ──
  /** PDFs */
  adpAcpReport: 'adpAcpReport',
  topHeavyReport: 'topHeavyReport',
  /** `CorrectionOffer`; POST: `CorrectionOrder` → `SubmittedAllocation` */
  correctAdpAcp: 'correctAdpAcp',
  /** The same; POST `/allocation`: `{ profitSharingPercent }` → `Allocation` */
  correctTopHeavy: 'correctTopHeavy',

  // ── Of a person, `RetirementWorker` ── `account-records.ts`
  /** `PlanClassification` of `census-records.ts`; PATCH takes and answers the same */
  classification: 'employeeClassification',
  /** `EmployeeOverview`; `errors` beside it say why the recordkeeper’s figures are missing. */
  overview: 'employeeOverview',
  /** `AccountEntry[]` */
  activity: 'accountActivity',
  /** `PlanActivity` with `?startDate` and `endDate` */
  participantActivity: 'recordKeeperParticipantSummary',
  /** `Statement[]` */
  statements: 'employeeStatements',
  /** `RetirementAccount` */
  account: 'retirementAccount',
  /** `EmployeeLoans` */
  employeeLoans: 'employeeLoans',
  /** `Distribution[]` */
  employeeDistributions: 'employeeDistributions',

  // ── Of a `Loan` ──
  /** `LoanPayment[]` */
  schedule: 'loanSchedule',

  // ── Files ──
  /** Of an `AccountFund` or a `PlanFund`: a file, or an address on another site, which opens there */
  factSheet: 'externalFundFactSheet',
  prospectus: 'externalProspectus',
  /** Of a `Statement`, a `ClientReport` and a `PlanDocument`: the first link will do, whatever its name. */
  statement: 'employeeStatement',
  report: 'clientReport',
  document: 'planDocument',
  /** Of a `PlanDocument` that the firm itself keeps, at `VITE_DOWNLOAD_SITE` */
  staticDocument: 'retirementStaticDocument',

  // ── Of a `Filing` ── `form5500/records.ts`
  /** `FilingRecord`; `/pages`: `FormPage[]`; `/answers`: `FilingAnswers`; `/attachments`: `FilingAttachments` */
  form5500: 'form5500',
  /**
   * - POST `/answers`: `UpdateDocument` → `FilingAnswers`; `/validation`: nothing → `FilingAnswers`, once they are checked
   * - POST `/prerequisites`: `PrerequisiteAnswers` → `FilingRecord`
   * - POST `/warnings`: `{ errorCodes }` that somebody dismisses
   * - POST `/attachments`: a form with `file`, and an `attachmentTypeCodes` for each type; `/attachments/:id/removal`: nothing; `/attachments/missing`:
   *   `{ reason: 1 | 2 }`. Each → `FilingAttachments`
   */
  saveForm5500: 'saveForm5500',
  /** POST: `Signatures` → `Submission` */
  submitForm5500: 'submitForm5500',
  /** `/:year`: a PDF */
  form5500Report: '5500Report',
  /** `Form8955`; `/report`: a PDF */
  form8955: 'form8955Ssa',
  /** PATCH: some members of `Form8955` → `Form8955` */
  saveForm8955: 'saveForm8955Ssa',
} as const;

/** What the types of a SIMPLE 401(k) plan are called. It has no tests. */
export const simplePlans: readonly (string | undefined)[] = ['SMP', 'simple401k'];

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

/** What the help center explains, by the ids of its articles. */
export const helpArticles = {
  classifications: 'retirement-classifications',
  employeeData: 'retirement-employee-data',
  limits: 'retirement-contribution-limits',
  profitSharing: 'retirement-profit-sharing',
  integratedProfitSharing: 'retirement-profit-sharing-integrated',
  safeHarbor: 'retirement-safe-harbor',
} as const;
