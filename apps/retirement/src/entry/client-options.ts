import { compact } from 'es-toolkit';
import type { PlanCompany, RetirementPlan } from '../shared/records';

/** A company whose plan can be opened. Of several in one plan, the others stand below the parent. */
export interface ClientOption {
  plan: RetirementPlan;
  company: PlanCompany;
  /** Left out for a company that has none above or below it. */
  ownership?: 'PARENT_EXPANDED' | 'PARENT_COLLAPSED' | 'CHILD';
}

/** `collapsed` are the plans whose parent stands alone. */
export function optionsOf(plans: readonly RetirementPlan[], collapsed: ReadonlySet<string>): ClientOption[] {
  return compact(plans).flatMap((plan): ClientOption[] => {
    const companies = compact(plan.companies ?? []);
    const parent = companies.length > 1 ? companies.find(({ isParent }) => isParent) : undefined;
    if (!parent) return companies.map((company) => ({ plan, company }));
    if (collapsed.has(plan.id)) return [{ plan, company: parent, ownership: 'PARENT_COLLAPSED' }];
    const others = companies.filter((company) => company !== parent);
    return [
      { plan, company: parent, ownership: 'PARENT_EXPANDED' },
      ...others.map((company) => ({ plan, company, ownership: 'CHILD' as const })),
    ];
  });
}
