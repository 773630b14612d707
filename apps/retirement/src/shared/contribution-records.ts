import type { Day } from '@vandrel/core/day';
import type { Linked } from './records';

/** What payrolls bring to a plan, and what the employer gives. All members may be missing that no id stands in. */

// ── What payrolls bring ──

/** The latest comes first. */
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
  /** Of each person in it, where it came by hand. */
  employees?: ImportedEmployee[];
}
/** How many have changed their contributions since the last payroll. */
export interface ParticipantCountSummary {
  participantCount?: number;
  latestPayDate?: Day;
}
/** What a new payroll has to know. */
export interface NewPayrollFacts {
  /** The plan takes contributions from this day on. */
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
/** What is left out stays as it is. */
export type TotalsChange = Pick<YearTotals, 'planYear' | 'salary' | 'hours' | 'socSecWages'>;

// ── A payroll that comes by hand ──

export const importStates = {
  UPLOADED: 'UPLOADED',
  PROCESSING: 'PROCESSING',
  /** With findings, perhaps, that don’t keep it from being sent. */
  VALIDATED: 'VALIDATED',
  /** Something has to be added first: see `impactedColumns`. */
  NEEDS_INFORMATION: 'NEEDS_INFORMATION',
  /** The file can’t be used. */
  REJECTED: 'REJECTED',
  SUBMITTED: 'SUBMITTED',
} as const;
export interface StartedImport {
  id: string;
}
export interface ImportStatus {
  importState: string;
  /** Of the file. `severity`: "info", "success", "warning" or "danger". */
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
  /** What was withheld or given, by the code of its kind. */
  contributions?: { contributionCode: string; contributionType?: string; amount?: number }[];
  loans?: ImportedLoan[];
  /** What is missing or wrong: see `importColumns`. */
  impactedColumns?: string[];
}
export interface ImportedLoan {
  /** "A": the first of the file. */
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
/** Who could have been paid. */
export interface SelectableEmployee {
  employeeNumber: number;
  payrollNumber?: string;
  firstName?: string;
  lastName?: string;
  maskedSsn?: string;
  /** "A", "I" or "T": has left. */
  employeeStatus?: string;
  participationStatus?: string;
  /** They were paid the last time. */
  selected?: boolean;
}
/** 422, too: the plan has no bank account that it could be taken from. */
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

// ── What the employer gives, and what mends a failed test: both share out an amount among people ──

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

/** One person’s share. */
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
  /** 0.03 for 3 per cent. */
  contributionPercentage?: number;
  empAhdErMatchAmt?: number;
  /** All of it: out of forfeitures, and what the employer funds. */
  empTotalAllocAmt?: number;
  empForfAllocAmt?: number;
  empAllocAmt?: number;
  /** What may still be added to their account this year, and at most. */
  contrLimit415Rem?: number;
  controlLimit415?: number;
  termInd?: boolean;
  defaultFundInd?: boolean;
  thMinMetInd?: boolean;
  matchOverInd?: boolean;
  hceTestedAsNon?: boolean;
}
/** An amount that is being shared out: worked out by the service, which may take it some seconds. `isCreated` comes with the rows. */
export interface Allocation extends Linked {
  isCreated?: boolean;
  type?: string;
  beginDate?: Day;
  endDate?: Day;
  employeeData?: AllocationRow[];
  /** Without it they get nothing. */
  employeesWithMissingData?: { employeeNumber: number; firstName?: string; lastName?: string }[];
  totalAmount?: number;
  forfeitureAmount?: number;
  /** Of the amount that was asked for, what nobody may have: all of them are at their limit. */
  unallocatedAmount?: number;
  maskedBankAccount?: string;
  /** Integrated with Social Security, with its figures. */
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
  /** Of one that is still on its way: its link `changeContribution` is there, too. */
  isAchDateUpdateAllowed?: boolean;
  isCancelAllowed?: boolean;
}
export interface ContributionDetails extends Allocation {
  allocationDate?: Day;
  status?: string;
}

// ── Tests ──

export interface ComplianceParams extends Linked {
  adpAcpStatus?: string;
  topHeavyStatus?: string;
  testsRunning?: boolean;
  clientInfo: { caseNumber?: string; clientId: number; planYear: number; planType?: string };
  /** By when a correction is paid, in this calendar year. */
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
  /** Paid, and on its way to the accounts. */
  CORRECTION_IN_PROGRESS: 'CORRECTION_IN_PROGRESS',
  CORRECTED: 'CORRECTED',
} as const;

/** What there is to choose, to correct a failed test. */
export interface CorrectionOffer extends Linked {
  isQnecToBeFunded?: boolean;
  adpAllocationId?: string;
  acpAllocationId?: string;
  /** By the method: "qnec", "refund", for a top-heavy plan "minimum" and "profit_share". */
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
