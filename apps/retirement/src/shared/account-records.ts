import type { Day } from '@vandrel/core/day';
import type { EnrollmentStatus, Link, Linked } from './records';

type PayFrequency = 'weekly' | 'biweekly' | 'semimonthly' | 'monthly' | (string & {});
type YearlyFrequency = 'quarterly' | 'semiannually' | 'annually' | (string & {});

/** What somebody in a plan has there. All members may be missing that no id stands in. */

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
  address?: { street?: string; secondaryStreet?: string; city?: string; stateAbbrv?: string; zipCode?: string };
}
export interface EmployeeOverview {
  /** A list, or each under a name of its own. */
  beneficiaries?: Beneficiary[] | Record<string, Beneficiary>;
  rateOfReturnDate?: Day;
  yearToDatePerformancePercent?: number;
  recordKeeperRateOfReturnDate?: Day;
  recordKeeperYearToDatePerformancePercent?: number;
}

export interface AccountEntry {
  transactionId: string;
  /** Two letters. */
  transactionCode?: string;
  transactionDescription?: string;
  confirmationCode?: string;
  createdDate?: string;
  transactionDetails?: EntryDetails;
}
/** Those of its code. */
export interface EntryDetails {
  /** The service could not tell them. */
  hasError?: boolean;
  /** FT. Of a rebalance, the first source is 100 percent of no fund. */
  fundTransfer?: { sourceFunds?: FundShare[]; destinationFunds?: FundShare[] };
  /** EF: how what comes next is invested. */
  fundElections?: FundShare[];
  /** SD */
  contributions?: { source: string; amount?: number }[];
  amountType?: AmountType;
  frequency?: PayFrequency | 'defaultToClient';
  annualCompensation?: number;
  /** LI, LP */
  loanNumber?: number;
  loanAmount?: number;
  loanPayment?: number;
  /** AR */
  autoRebalanceEnabled?: boolean;
  autoRebalanceFrequency?: YearlyFrequency;
  nextAutoDate?: string;
  /** AI: of the type "PRE" or "ROT"; its amount type "P" is a percentage. */
  autoIncreaseEnabled?: boolean;
  autoIncreaseActivity?: { contribList?: { type?: string; contribAmount?: number; amountType?: string; nextAutoDate?: string }[] };
  /** CA */
  address?: Beneficiary['address'];
  /** CB, ED: of the account no more than its last four digits. */
  bankAccount?: { bankName?: string; accountType?: 'checking' | 'savings'; lastFourDigits?: string };
  /** ED */
  distributionAmount?: number;
  /** DM: how somebody gets what the plan has to tell. */
  deliveryMethod?: 'electronic' | 'mail';
  /** DE: until then they may change their mind. */
  enrollmentDeadline?: Day;
}
interface FundShare {
  fundName?: string;
  balancePercent?: number;
}

/** One sum of an activity, by its code. */
export interface ActivitySum {
  activity: string;
  value?: number;
  description?: string;
  shares?: number;
}
export interface Transaction {
  transactionId: string;
  date?: Day;
  /** One of the activity codes. */
  activity?: string;
  description?: string;
  fund?: string;
  /** Money that left is below zero. */
  amount?: number;
  shares?: number;
  /** Of the whole plan's: whose account. */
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

/** In the plan's line-up, and what somebody holds of it. */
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
/** What goes in, by which rules, and how it is invested. */
export interface RetirementAccount {
  accountAsOfDate?: Day;
  funds?: AccountFund[];
  /** One of `adviceLevels`. */
  adviceProviderLevel?: string;
  adviceProviderLink?: string | Link;
  eligibilityDate?: Day;
  profitSharingEligibilityDate?: Day;
  employerMatchEligibilityDate?: Day;
  /** As among the people of the plan. */
  enrollmentStatus?: EnrollmentStatus;
  contributionsSummary?: {
    totalAmount?: number;
    contributionsByFundSource?: { fundSource?: string; balanceAmount?: number; vestedBalance?: number; vestedBalancePercentage?: number }[];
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
  /** "w2" for who is paid on one. */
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
  /** Still owed. */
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
  /** What is owed after it. */
  balance?: number;
}
export interface EmployeeLoans {
  /** Reasons are among `loanObstacles`. */
  eligibility?: { maxLoansAllowedByPlan?: number; ineligibleReasons?: string[]; maximumLoanAmount?: number };
  /** All of them, also those still in repayment. */
  pastLoans?: Loan[];
}

/** A rollover or a withdrawal: money that leaves the plan, or comes from another. */
export interface Distribution extends Linked {
  distributionId: string;
  type?: 'withdrawal' | 'rollover' | 'hardship' | 'rolloverIn';
  /** "requested", "inReview", "paid" or "declined". */
  status?: string;
  requestDate?: Day;
  paidDate?: Day;
  amount?: number;
  /** Held back of it. */
  federalTax?: number;
  stateTax?: number;
  paymentMethod?: 'ach' | 'check';
  /** Of a rollover: where it went, or came from. */
  institution?: string;
  confirmationCode?: string;
}
