import { compact } from 'es-toolkit';
import type { PlanCompany, RetirementPlan } from '../shared/records';

/**
 * A company whose plan the user can open. If several companies share a plan, they are listed below
 * their parent company.
 */
export interface ClientOption {
  plan: RetirementPlan;
  company: PlanCompany;
  /** Missing for a company without parent or child companies. */
  ownership?: 'PARENT_EXPANDED' | 'PARENT_COLLAPSED' | 'CHILD';
}

/** Returns the rows of the list, without the child companies of collapsed plans. */
export function optionsOf(
  plans: readonly RetirementPlan[],
  collapsedPlanIds: ReadonlySet<string>,
): ClientOption[] {
  return compact(plans).flatMap((plan): ClientOption[] => {
    const companies = compact(plan.companies ?? []);
    const parent = companies.length > 1 ? companies.find(({ isParent }) => isParent) : undefined;
    if (!parent) return companies.map((company) => ({ plan, company }));
    if (collapsedPlanIds.has(plan.id))
      return [{ plan, company: parent, ownership: 'PARENT_COLLAPSED' }];
    const others = companies.filter((company) => company !== parent);
    return [
      { plan, company: parent, ownership: 'PARENT_EXPANDED' },
      ...others.map((company) => ({ plan, company, ownership: 'CHILD' as const })),
    ];
  });
}
