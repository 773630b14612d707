import type { Day } from '@vandrel/core/day';
import type { EnrollmentStatus, Link, Linked } from './records';

type PayFrequency = 'weekly' | 'biweekly' | 'semimonthly' | 'monthly' | (string & {});
type YearlyFrequency = 'quarterly' | 'semiannually' | 'annually' | (string & {});

/** The records of an employee's account. All properties except ids can be missing. */

type Level = 'primary' | 'secondary';
export interface Beneficiary {
  beneficiaryId: string;
  givenName?: string;
  surname?: string;
  relationshipToEmployee?: string;
  allocations?: { level: Level; percentageAllocation?: number }[];
  ssn?: string | number;
  dateOfBirth?: Day;
  email?: string;
  telephone?: string | number;
  address?: {
    street?: string;
    secondaryStreet?: string;
    city?: string;
    stateAbbrv?: string;
    zipCode?: string;
  };
}
export interface EmployeeOverview {
  /** A list, or an object with a key for each beneficiary. */
  beneficiaries?: Beneficiary[] | Record<string, Beneficiary>;
  rateOfReturnDate?: Day;
  yearToDatePerformancePercent?: number;
  recordKeeperRateOfReturnDate?: Day;
  recordKeeperYearToDatePerformancePercent?: number;
}

export interface AccountEntry {
  transactionId: string;
  /** The code of the entry, which has two letters. See `transactionCodes`. */
  transactionCode?: string;
  transactionDescription?: string;
  confirmationCode?: string;
  createdDate?: string;
  transactionDetails?: EntryDetails;
}
/** The details of an entry. Its `transactionCode` decides which properties are set. */
export interface EntryDetails {
  /** True if the service couldn't load the details. */
  hasError?: boolean;
  /**
   * Set for the code FT. If the whole account was rebalanced, there is one source with 100 percent
   * and without a fund name.
   */
  fundTransfer?: { sourceFunds?: FundShare[]; destinationFunds?: FundShare[] };
  /** Set for the code EF: how future contributions are invested. */
  fundElections?: FundShare[];
  /** Set for the code SD. */
  contributions?: { source: string; amount?: number }[];
  amountType?: AmountType;
  frequency?: PayFrequency | 'defaultToClient';
  annualCompensation?: number;
  /** Set for the codes LI and LP. */
  loanNumber?: number;
  loanAmount?: number;
  loanPayment?: number;
  /** Set for the code AR. */
  autoRebalanceEnabled?: boolean;
  autoRebalanceFrequency?: YearlyFrequency;
  nextAutoDate?: string;
  /** Set for the code AI. The type is "PRE" or "ROT". The amount type "P" is a percentage. */
  autoIncreaseEnabled?: boolean;
  autoIncreaseActivity?: {
    contribList?: {
      type?: string;
      contribAmount?: number;
      amountType?: string;
      nextAutoDate?: string;
    }[];
  };
  /** Set for the code CA. */
  address?: Beneficiary['address'];
  /** Set for the codes CB and ED. Only the last four digits of the account number are sent. */
  bankAccount?: {
    bankName?: string;
    accountType?: 'checking' | 'savings';
    lastFourDigits?: string;
  };
  /** Set for the code ED. */
  distributionAmount?: number;
  /** Set for the code DM: how the employee receives documents about the plan. */
  deliveryMethod?: 'electronic' | 'mail';
  /** Set for the code DE. Until this day, the employee can still enroll. */
  enrollmentDeadline?: Day;
}
interface FundShare {
  fundName?: string;
  balancePercent?: number;
}

/** The total for one activity code. */
export interface ActivitySum {
  activity: string;
  value?: number;
  description?: string;
  shares?: number;
}
export interface Transaction {
  transactionId: string;
  date?: Day;
  /** One of `activities`. */
  activity?: string;
  description?: string;
  fund?: string;
  /** Negative for money that left the account. */
  amount?: number;
  shares?: number;
  /** The owner of the account. Only set in the list of the whole plan. */
  employeeName?: string;
}
export interface PlanActivity {
  summary?: ActivitySum[];
  transactionHistoryList?: Transaction[];
  contributionsByFundSource?: Record<string, number>;
}
export interface Statement extends Linked {
  id: string;
  year: number;
  quarter: number;
}

/** A fund of the plan, with the employee's balance in it. */
export interface AccountFund extends Linked {
  fundId: string;
  description?: string;
  publicTickerSymbol?: string;
  assetClass?: string;
  ownedShares?: number;
  currentBalance?: number;
  sharePrice?: number;
  sharePriceAsOfDate?: Day;
  futureContributionAllocationPercentage?: number;
}
type AmountType = 'percentage' | 'flatDollar';
export interface Contribution {
  /** One of `fundSources`. */
  source: string;
  amountType?: AmountType;
  amount?: number;
}
/** The contributions to an account, the rules for them, and how they are invested. */
export interface RetirementAccount {
  accountAsOfDate?: Day;
  funds?: AccountFund[];
  /** One of `adviceLevels`. */
  adviceProviderLevel?: string;
  adviceProviderLink?: string | Link;
  eligibilityDate?: Day;
  profitSharingEligibilityDate?: Day;
  employerMatchEligibilityDate?: Day;
  /** The same as in the employee list. */
  enrollmentStatus?: EnrollmentStatus;
  contributionsSummary?: {
    totalAmount?: number;
    contributionsByFundSource?: {
      fundSource?: string;
      balanceAmount?: number;
      vestedBalance?: number;
      vestedBalancePercentage?: number;
    }[];
  };
  employeeContributions?: Contribution[];
  employerContributions?: Contribution[];
  mostRecentContribution?: { date?: Day; amount?: number };
  contributionAutoIncreasePreference?: {
    isContributionIncreaseEnabled?: boolean;
    contributionIncrements?: { source: string; increaseAmount?: number }[];
    increaseAmountType?: AmountType;
    nextAutoIncreaseDate?: Day;
    frequency?: YearlyFrequency;
  };
  annualSalary?: number;
  /** "w2" for employees who get a W-2 form. */
  wageEarnerType?: string;
}

export interface Loan extends Linked {
  order: number;
  /** One of `loanStatuses`. */
  status?: string;
  numberOfPaymentsInArrears?: number;
  totalPayments?: number;
  paymentsLeft?: number;
  paymentAmount?: number;
  payoffAmount?: number;
  /** The remaining debt. */
  outstandingBalance?: number;
  paymentFrequency?: PayFrequency;
  interestRate?: number;
  estimatedFinalAmount?: number;
  oldEstimatedFinalAmount?: number;
  originalBalance?: number;
  oldOriginalBalance?: number;
  totalInterest?: number;
  oldTotalInterest?: number;
  issueDate?: Day;
  oldIssueDate?: Day;
  endDate?: Day;
  expectedPayoffDate?: Day;
  nextPaymentDate?: Day;
  repaymentMethod?: 'payroll' | 'ach';
  collectionsBankAccount?: { accountDisplayName?: string };
}
export interface LoanPayment {
  number: number;
  dueDate?: Day;
  paidDate?: Day;
  /** "paid", "late", "due" or "missed". */
  status?: string;
  amount?: number;
  principal?: number;
  interest?: number;
  /** The remaining debt after this payment. */
  balance?: number;
}
export interface EmployeeLoans {
  /** The reasons are among `loanObstacles`. */
  eligibility?: {
    maxLoansAllowedByPlan?: number;
    ineligibleReasons?: string[];
    maximumLoanAmount?: number;
  };
  /** All loans, including those that are still being paid back. */
  pastLoans?: Loan[];
}

/** Money that leaves the plan, or a rollover from another plan. */
export interface Distribution extends Linked {
  distributionId: string;
  type?: 'withdrawal' | 'rollover' | 'hardship' | 'rolloverIn';
  /** "requested", "inReview", "paid" or "declined". */
  status?: string;
  requestDate?: Day;
  paidDate?: Day;
  amount?: number;
  /** The tax that was withheld from the amount. */
  federalTax?: number;
  stateTax?: number;
  paymentMethod?: 'ach' | 'check';
  /** For a rollover: the institution that the money goes to or comes from. */
  institution?: string;
  confirmationCode?: string;
}
