import type { Day } from '@vandrel/core/day';
import type { Linked } from './records';

/** The records of payrolls and employer contributions. All properties except ids can be missing. */

// ── Contributions from payrolls ──

/** In lists, the latest comes first. */
export interface PayrollSubmission {
  confirmationNumber: string;
  checkDate?: Day;
  submitDate?: Day;
  totalAmount?: number;
}
/** In dollars. */
export interface PayrollDetails {
  totalWithdrawal?: number;
  salaryTotal?: number;
  hoursTotal?: number;
  socSecWagesTotal?: number;
  preTaxTotal?: number;
  catchUpTotal?: number;
  employerMatchTotal?: number;
  catchUpMatchTotal?: number;
  loansTotal?: number;
  rothTotal?: number;
  rothCatchUpTotal?: number;
  profitSharingTotal?: number;
  safeHarborTotal?: number;
  /** The entries of the employees. Only set if the payroll was sent by hand. */
  employees?: ImportedEmployee[];
}
/** The number of employees who have changed their contributions since the last payroll. */
export interface ParticipantCountSummary {
  participantCount?: number;
  latestPayDate?: Day;
}
/** What the page needs to know before a new payroll. */
export interface NewPayrollFacts {
  /** The first day from which the plan accepts contributions. */
  vndlDeferralStartDate?: Day;
  priorCheckDates?: Day[];
  hasBankAccount?: boolean;
}
export interface YearTotals {
  employeeNumber: number;
  firstName?: string;
  lastName?: string;
  maskedSsn?: string;
  planYear: number;
  salary?: number;
  hours?: number;
  socSecWages?: number;
}
/** Missing values don't change. */
export type TotalsChange = Pick<YearTotals, 'planYear' | 'salary' | 'hours' | 'socSecWages'>;

// ── Payrolls that are sent by hand ──

export const importStates = {
  UPLOADED: 'UPLOADED',
  PROCESSING: 'PROCESSING',
  /** Ready to be sent. There may be findings, but they don't prevent it. */
  VALIDATED: 'VALIDATED',
  /** Data is missing. `impactedColumns` says which. */
  NEEDS_INFORMATION: 'NEEDS_INFORMATION',
  /** The file can't be used. */
  REJECTED: 'REJECTED',
  SUBMITTED: 'SUBMITTED',
} as const;
export interface StartedImport {
  id: string;
}
export interface ImportStatus {
  importState: string;
  /** The findings about the file. `severity` is "info", "success", "warning" or "danger". */
  validations?: { apiCode: string; title?: string; description?: string; severity?: string }[];
  employees?: ImportedEmployee[];
  planMaxAllowedLoans?: number;
}
export interface ImportedEmployee {
  employeeNumber: number;
  payrollNumber?: string;
  firstName?: string;
  lastName?: string;
  salary?: number;
  hours?: number;
  socSecWages?: number;
  /** The employee's and the employer's contributions, by code. */
  contributions?: { contributionCode: string; contributionType?: string; amount?: number }[];
  loans?: ImportedLoan[];
  /** The columns with missing or wrong values, from `importColumns`. */
  impactedColumns?: string[];
}
export interface ImportedLoan {
  /** "A" for the first loan column in the file. */
  loanColumn: string;
  loanType?: string;
  loanNumber?: number;
  loanAmount?: number;
  loanAmountDefault?: number;
}
export interface EntryChange extends Pick<ImportedEmployee, 'salary' | 'hours' | 'socSecWages'> {
  contributions?: { contributionCode: string; amount: number }[];
  loans?: Pick<ImportedLoan, 'loanColumn' | 'loanNumber' | 'loanAmount'>[];
}
export const importColumns = {
  SALARY: 'SALARY',
  HOURS: 'HOURS',
  SOC_SEC_WAGES: 'SOC_SEC_WAGES',
  CONTRIBUTIONS: 'CONTRIBUTIONS',
  LOAN_NUMBER_1: 'LOAN_NUMBER_1',
  LOAN_PAYMENT_AMOUNT_1: 'LOAN_PAYMENT_AMOUNT_1',
  LOAN_NUMBER_2: 'LOAN_NUMBER_2',
  LOAN_PAYMENT_AMOUNT_2: 'LOAN_PAYMENT_AMOUNT_2',
  PSP_LOAN_NUMBER_1: 'PSP_LOAN_NUMBER_1',
  PSP_LOAN_PAYMENT_AMOUNT_1: 'PSP_LOAN_PAYMENT_AMOUNT_1',
  PSP_LOAN_NUMBER_2: 'PSP_LOAN_NUMBER_2',
  PSP_LOAN_PAYMENT_AMOUNT_2: 'PSP_LOAN_PAYMENT_AMOUNT_2',
  MPP_LOAN_NUMBER_1: 'MPP_LOAN_NUMBER_1',
  MPP_LOAN_PAYMENT_AMOUNT_1: 'MPP_LOAN_PAYMENT_AMOUNT_1',
  MPP_LOAN_NUMBER_2: 'MPP_LOAN_NUMBER_2',
  MPP_LOAN_PAYMENT_AMOUNT_2: 'MPP_LOAN_PAYMENT_AMOUNT_2',
} as const;
/** An employee who can be selected for a payroll. */
export interface SelectableEmployee {
  employeeNumber: number;
  payrollNumber?: string;
  firstName?: string;
  lastName?: string;
  maskedSsn?: string;
  /** "A" (active), "I" (inactive) or "T" (terminated). */
  employeeStatus?: string;
  participationStatus?: string;
  /** True if the employee was paid in the last payroll. */
  selected?: boolean;
}
/** The status 422 means that the plan has no bank account to debit, as `missingBankInfo` does. */
export interface ImportReview {
  missingBankInfo?: boolean;
  total?: number;
  totalSalary?: number;
  totalHours?: number;
  totalSocSecWages?: number;
  contributionAmounts?: { contributionCode: string; contributionType?: string; amount?: number }[];
  maskedBankAccount?: string;
}
export interface SubmittedImport {
  confirmationNumber?: string;
}

// ── Employer contributions and corrections of failed tests: both divide an amount among employees
// ──

export const contributionTypes = {
  profit_share: 'profit_share',
  non_elective: 'non_elective',
  discretionary_year_end_match: 'discretionary_year_end_match',
  forfeiture: 'forfeiture',
  qnec: 'qnec',
  top_heavy: 'top_heavy',
} as const;
export const allocationStatuses = [
  'complete',
  'processing',
  'negative_allocation',
  'no_email_address',
  'opted_out_auto_ach',
  'cancelled',
] as const;

/** The part of one employee. */
export interface AllocationRow {
  empNbr: number;
  clientId: number;
  empPrNbr?: string;
  empFirstName?: string;
  empLastName?: string;
  empWages?: number;
  percentTotalWages?: number;
  empDeferralDollar?: number;
  empDeferralPercent?: number;
  employerMatchPercent?: number;
  employerMatchDollar?: number;
  ytdMatch?: number;
  finalMatch?: number;
  /** 0.03 means 3 percent. */
  contributionPercentage?: number;
  empAhdErMatchAmt?: number;
  /** The employee's total: the part from forfeitures plus the part that the employer pays. */
  empTotalAllocAmt?: number;
  empForfAllocAmt?: number;
  empAllocAmt?: number;
  /** The amount that can still be added this year, and the legal limit. */
  contrLimit415Rem?: number;
  controlLimit415?: number;
  termInd?: boolean;
  defaultFundInd?: boolean;
  thMinMetInd?: boolean;
  matchOverInd?: boolean;
  hceTestedAsNon?: boolean;
}
/**
 * An amount that is divided among employees. The service needs some seconds to calculate it.
 * `isCreated` is true when the rows are there.
 */
export interface Allocation extends Linked {
  isCreated?: boolean;
  type?: string;
  beginDate?: Day;
  endDate?: Day;
  employeeData?: AllocationRow[];
  /** Employees who get nothing because their data is incomplete. */
  employeesWithMissingData?: { employeeNumber: number; firstName?: string; lastName?: string }[];
  totalAmount?: number;
  forfeitureAmount?: number;
  /**
   * The part of the requested amount that nobody can get, as all employees have reached their
   * limits.
   */
  unallocatedAmount?: number;
  maskedBankAccount?: string;
  /**
   * True if the allocation is integrated with Social Security. The next properties have the
   * details.
   */
  isSsiAllocation?: boolean;
  wagesAndExcess?: number;
  selectedWageBase?: number;
  maxIntegrationAmount?: number;
  integratedProfitShare?: number;
  taxableWageBase?: number;
  proRataProfitShare?: number;
  percentSocialSecurity?: number;
  maxPermittedDisparity?: number;
  safeHarborNecPercent?: number;
}
export interface BankInfo {
  bankName?: string;
  maskedBankAccount?: string;
}
export interface AllocationOrder {
  type: string;
  inputType: 'Percentage' | 'Dollar';
  inputAmount: number;
  /** "2025", "2025-Q3" or "2025-11". */
  inputPeriod: string;
  allocationFrequency: 'annual' | 'quarterly' | 'monthly';
}
export interface SubmittedAllocation {
  confirmationNumber?: string;
  achDate?: Day;
}

export interface EmployerContribution extends Linked {
  contributionId: string;
  type?: string;
  frequency?: AllocationOrder['allocationFrequency'];
  beginDate?: Day;
  endDate?: Day;
  achDate?: Day;
  total?: number;
  status?: string;
  /** Only for contributions that aren't completed. They also have the link `changeContribution`. */
  isAchDateUpdateAllowed?: boolean;
  isCancelAllowed?: boolean;
}
export interface ContributionDetails extends Allocation {
  allocationDate?: Day;
  status?: string;
}

// ── Yearly tests ──

export interface ComplianceParams extends Linked {
  adpAcpStatus?: string;
  topHeavyStatus?: string;
  testsRunning?: boolean;
  clientInfo: { caseNumber?: string; clientId: number; planYear: number; planType?: string };
  /** The last day for a correction, in the current calendar year. */
  dateParams?: { qnecOptionDateTo?: { month: number; day: number } };
  topHeavyDetails?: { keyEmployeesPercent?: number; nonKeyEmployeesPercent?: number };
  adpAcpDetails?: { hcePercent?: number; nonHcePercent?: number; allowedPercent?: number };
  isCurrentYear?: boolean;
  isTopHeavyEstimated?: boolean;
  isAdpAcpEstimated?: boolean;
}
export interface Compliance {
  previousYearComplianceParams?: ComplianceParams;
  currentYearComplianceParams?: ComplianceParams;
}
export const testStatuses = {
  NO_TEST_REQUIRED: 'NO_TEST_REQUIRED',
  PASSED: 'PASSED',
  FAILED: 'FAILED',
  QNEC_TO_BE_FUNDED: 'QNEC_TO_BE_FUNDED',
  /** The correction was paid, but the money hasn't reached the accounts yet. */
  CORRECTION_IN_PROGRESS: 'CORRECTION_IN_PROGRESS',
  CORRECTED: 'CORRECTED',
} as const;

/** The possible corrections for a failed test. */
export interface CorrectionOffer extends Linked {
  isQnecToBeFunded?: boolean;
  adpAllocationId?: string;
  acpAllocationId?: string;
  /**
   * The methods are "qnec" and "refund". For a top-heavy plan, they are "minimum" and
   * "profit_share".
   */
  options?: { correctionMethod: string; amount?: number; allocation?: Allocation }[];
  minProfitSharingPercent?: number;
  keyAllocPct?: number;
  forfeitureAmount?: number;
  maskedAccountNbr?: string;
}
export interface CorrectionOrder {
  requestId: string;
  planYear: number;
  correctionMethod: string;
  adpAllocationId?: string;
  acpAllocationId?: string;
  profitSharingPercent?: number;
}
