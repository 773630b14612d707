import type { Day } from '@vandrel/core/day';
import type { Distribution, Loan } from './account-records';
import type { Link, Linked } from './records';

/** The records of a company's plan. All properties except ids can be missing. */

/** The rules of a plan. The names are spelled as the service spells them. */
export interface PlanSummary {
  contributionAndVesting?: {
    isProfitSharingAllowed?: boolean;
    profitSharingFormula?: string;
    isMatchAllowed?: boolean;
    /** The wording from the plan's documents. */
    matchFormula?: string;
    isSafeHarborAllowed?: boolean;
    safeHarborElections?: { safeHarborType?: string };
    isRothAllowed?: boolean;
    areFlatDollarContributionsAllowed?: boolean;
    /** The rules for employer contributions. */
    isLastDayRuleRequired?: boolean;
    requiredServiceHours?: number;
  };
  eligiblityRequirements?: {
    preTaxAgeRequirement?: number;
    /** In months. */
    preTaxServiceRequirement?: number;
    /** "immediate", "monthly", "quarterly" or "semiAnnual". */
    planEntryDate?: string;
    eligibleServiceHours?: number;
  };
  isAutoEnrollmentAllowed?: boolean;
  autoEnrollmentElections?: {
    initialPercentage?: number;
    annualIncrease?: number;
    maximumPercentage?: number;
    daysToOptOut?: number;
  };
  withdrawals?: {
    limitType?: 'Y' | 'P';
    numberOfWithdrawalsPerYear?: number;
    numberOfWithdrawalsPerPlan?: number;
    isDomesticAllowed?: boolean;
    isEmergencyAllowed?: boolean;
    isHardshipAllowed?: boolean;
    isBirthOrAdoptionAllowed?: boolean;
  };
  hasManualAdoptionAgreement?: boolean;
  futurePlanChangeEffectiveDate?: Day;
}

interface Yields {
  threeMonthYield?: number;
  yearToDateYield?: number;
  oneYearYield?: number;
  threeYearYield?: number;
  fiveYearYield?: number;
  tenYearYield?: number;
  lifeTimeYield?: number;
}
/** A fund of the plan with its benchmark, and whether it is the default. */
export interface PlanFund extends Linked {
  fundId: string;
  description?: string;
  publicTickerSymbol?: string;
  assetClass?: string;
  performance?: Yields;
  benchmarkPerformance?: { name?: string } & Yields;
  isParticipantPrimary?: boolean;
  isParticipantSecondary?: boolean;
  isPlanDefault?: boolean;
}
export interface PlanAssets {
  asOfDate?: Day;
  totalAssets?: number;
  /** In dollars, by asset class. */
  assetsByClass?: Record<string, number>;
}

interface RowEmployee {
  uniqueId: string;
  givenName?: string;
  surname?: string;
  payrollEmployeeNumber?: string;
}
export interface PlanLoan extends Loan {
  employee?: RowEmployee;
}
export interface PlanDistribution extends Distribution {
  employee?: RowEmployee;
}

/** One file of a document. */
export interface DocumentContent {
  link: Link;
  /** The body of the request for the file. */
  body?: unknown;
  displayLabel?: string;
}
export interface PlanDocument {
  key: string;
  name: string;
  rowType: 'MANUAL' | 'SINGLE' | 'MULTIPLE';
  kind?: 'ANNUAL_NOTICE' | 'ONBOARDING';
  date?: Day;
  content?: DocumentContent[];
}
/** Each list is shown in its own table. */
export interface PlanDocuments {
  documents?: PlanDocument[];
  forms?: PlanDocument[];
  /** For a pooled plan: the employees who still have to be informed. */
  pepNotification?: { description?: string; employees?: string[] };
}

export interface AmendmentApproval {
  retirementPlanId: string;
  approverName: string;
}
export interface ApprovedAmendment {
  confirmationNumber?: string;
}

export interface ClientReport extends Linked {
  id: string;
  name?: string;
  description?: string;
  runDate?: string;
}
export interface BillingDelivery {
  /** "MAIL", "EMAIL" or "ONLINE". */
  billDelivery?: string;
  billingStatementDeliveryIsProcessing?: boolean;
}
