import type { Day } from '@vandrel/core/day';
import type { Distribution, Loan } from './account-records';
import type { Link, Linked } from './records';

/** What a plan's company has. All members may be missing that no id stands in. */

/** What the plan allows, in the service's own spelling. */
export interface PlanSummary {
  contributionAndVesting?: {
    isProfitSharingAllowed?: boolean;
    profitSharingFormula?: string;
    isMatchAllowed?: boolean;
    /** As the plan's papers put it. */
    matchFormula?: string;
    isSafeHarborAllowed?: boolean;
    safeHarborElections?: { safeHarborType?: string };
    isRothAllowed?: boolean;
    areFlatDollarContributionsAllowed?: boolean;
    /** Those of the employer's contributions. */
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
  autoEnrollmentElections?: { initialPercentage?: number; annualIncrease?: number; maximumPercentage?: number; daysToOptOut?: number };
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
/** A fund, its benchmark, and whether it is the plan's default. */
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
  /** By asset class, in money. */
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

/** A file, or several. */
export interface DocumentContent {
  link: Link;
  /** Sent when it is asked for. */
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
/** A table each. */
export interface PlanDocuments {
  documents?: PlanDocument[];
  forms?: PlanDocument[];
  /** Of a pooled plan: who still has to be told of something. */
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
