import type { PlanSummary } from '../../src/shared/plan-records';
import type { MovementKind } from './ledger';

/** The rules of a plan that its accounts are calculated with. */
export interface PlanTerms {
  /** How many years the plan had existed when the sandbox started. */
  yearsOld: number;
  /**
   * Returns the employer match for an employee who contributes `rate`. Both are a percentage of
   * pay.
   */
  matchPercentFor(rate: number): number;
  /** The employer pays the match once a quarter, on the last payday. */
  isMatchedByQuarter?: true;
  /** The profit sharing contribution, as a percentage of a year's pay. */
  profitSharing: number;
  /**
   * Additional contributions that the employer made once. `yearsAgo` counts back from the start of
   * the sandbox, and `percent` is the part of that year's pay.
   */
  earlierContributions?: readonly {
    kind: MovementKind;
    yearsAgo: number;
    on: string;
    percent: number;
  }[];
  /**
   * Set if profit sharing is integrated with Social Security. Pay above this percentage of the
   * Social Security wage base gets more.
   */
  integratedFrom?: number;
  /**
   * After this number of years, all of the employer's money is vested. Before that, a part is
   * vested each year.
   */
  yearsToVest: number;
  maxLoans: number;
  summary: PlanSummary;
}

const withdrawals = {
  isDomesticAllowed: true,
  isEmergencyAllowed: true,
  isHardshipAllowed: true,
  isBirthOrAdoptionAllowed: true,
} as const;
const sooner = {
  preTaxAgeRequirement: 18,
  preTaxServiceRequirement: 3,
  planEntryDate: 'monthly',
} as const;

/** By the case number of the plan. */
const plans: Readonly<Record<string, PlanTerms>> = {
  411871: {
    yearsOld: 6,
    matchPercentFor: (rate) => Math.min(rate, 6) / 2,
    profitSharing: 2,
    earlierContributions: [
      { kind: 'yearEndMatch', yearsAgo: 1, on: '02-12', percent: 0.5 },
      { kind: 'forfeitureShare', yearsAgo: 2, on: '05-20', percent: 0.1 },
    ],
    yearsToVest: 6,
    maxLoans: 2,
    summary: {
      contributionAndVesting: {
        isProfitSharingAllowed: true,
        profitSharingFormula: 'pro_rata',
        isMatchAllowed: true,
        matchFormula: '50% of the first 6% of pay',
        isSafeHarborAllowed: false,
        isRothAllowed: true,
        areFlatDollarContributionsAllowed: true,
        isLastDayRuleRequired: true,
        requiredServiceHours: 1000,
      },
      eligiblityRequirements: sooner,
      isAutoEnrollmentAllowed: false,
      withdrawals: {
        limitType: 'Y',
        numberOfWithdrawalsPerYear: 1,
        ...withdrawals,
        isBirthOrAdoptionAllowed: false,
      },
      hasManualAdoptionAgreement: false,
    },
  },
  415220: {
    yearsOld: 3,
    matchPercentFor: (rate) => Math.min(rate, 3) + Math.max(0, Math.min(rate, 5) - 3) / 2,
    isMatchedByQuarter: true,
    profitSharing: 0,
    yearsToVest: 0,
    maxLoans: 1,
    summary: {
      contributionAndVesting: {
        isProfitSharingAllowed: false,
        isMatchAllowed: true,
        matchFormula: '100% of the first 3% of pay, and 50% of the next 2%',
        isSafeHarborAllowed: true,
        safeHarborElections: { safeHarborType: 'basic_match' },
        isRothAllowed: true,
        areFlatDollarContributionsAllowed: false,
        isLastDayRuleRequired: false,
        requiredServiceHours: 0,
      },
      eligiblityRequirements: {
        ...sooner,
        preTaxAgeRequirement: 21,
        planEntryDate: 'quarterly',
        eligibleServiceHours: 250,
      },
      isAutoEnrollmentAllowed: true,
      autoEnrollmentElections: {
        initialPercentage: 3,
        annualIncrease: 1,
        maximumPercentage: 10,
        daysToOptOut: 90,
      },
      withdrawals: { limitType: 'P', numberOfWithdrawalsPerPlan: 1, ...withdrawals },
      hasManualAdoptionAgreement: false,
    },
  },
  420093: {
    yearsOld: 3,
    matchPercentFor: (rate) => Math.min(rate, 4),
    profitSharing: 1,
    integratedFrom: 25,
    yearsToVest: 0,
    maxLoans: 0,
    summary: {
      contributionAndVesting: {
        isProfitSharingAllowed: true,
        profitSharingFormula: 'integrated',
        isMatchAllowed: true,
        matchFormula: '100% of the first 4% of pay',
        isSafeHarborAllowed: true,
        safeHarborElections: { safeHarborType: 'enhanced' },
        isRothAllowed: false,
        areFlatDollarContributionsAllowed: false,
        isLastDayRuleRequired: false,
        requiredServiceHours: 0,
      },
      eligiblityRequirements: {
        ...sooner,
        preTaxServiceRequirement: 3,
        planEntryDate: 'immediate',
      },
      isAutoEnrollmentAllowed: false,
      withdrawals: { isHardshipAllowed: true },
      hasManualAdoptionAgreement: true,
    },
  },
};
export const termsOf = (planId: string): PlanTerms => plans[planId]!;
