export type PlanType = 'MEDICAL' | 'DENTAL' | 'VISION' | 'LIFE';

/** What a plan costs a month, in one of several ways. */
export interface PlanCost {
  /** By who is insured: one alone, or with others. */
  rates?: readonly { premium: number }[];
  hasAgeVariedCost?: boolean;
  hasAgeOrSalaryVariedCost?: boolean;
  /** $0.12 for each $1,000 that are insured. */
  planCostPerCoverageUnit?: { costPerUnit: number; coverageUnit: number };
}
export interface Plan extends PlanCost {
  id: string;
  name: string;
  carrier?: string;
}
export interface CoveredEmployee {
  weid: string;
  name: string;
  job?: string;
}
/** Where the same plans can be had. */
export interface ServiceArea {
  name: string;
  employees: readonly CoveredEmployee[];
}

export interface PlanSelection {
  selected: readonly string[];
  /** The company offers none of this type. */
  isWaived: boolean;
}
export interface PlanOffering extends PlanSelection {
  type: PlanType;
  plans: readonly Plan[];
  serviceAreas: readonly ServiceArea[];
}
