export type PlanType = 'MEDICAL' | 'DENTAL' | 'VISION' | 'LIFE';

/** The monthly cost of a plan, in one of several forms. */
export interface PlanCost {
  /** One rate for each coverage level, such as the employee alone or with family. */
  rates?: readonly { premium: number }[];
  hasAgeVariedCost?: boolean;
  hasAgeOrSalaryVariedCost?: boolean;
  /** For example, $0.12 for each $1,000 of coverage. */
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
/** A region in which the same plans are available. */
export interface ServiceArea {
  name: string;
  employees: readonly CoveredEmployee[];
}

export interface PlanSelection {
  selected: readonly string[];
  /** True if the company offers no plans of this type. */
  isWaived: boolean;
}
export interface PlanOffering extends PlanSelection {
  type: PlanType;
  plans: readonly Plan[];
  serviceAreas: readonly ServiceArea[];
}
