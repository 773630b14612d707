import { countText, qelCurrency } from '@vandrel/framework/money';
import type { PlanCost } from '../records/plans';
import type { Key } from './texts/en';

const exact = (amount: number) => `$${qelCurrency(amount)}`;
const inDollars = (amount: number) => `$${countText(Math.floor(amount))}`;

/**
 * Returns the cost of a plan as text, such as "$120 - $310". Ranges are in whole dollars, because
 * they only help to compare plans.
 */
export function getPlanCost(plan: PlanCost, text: (key: Key, ...args: string[]) => string): string {
  const { rates = [], planCostPerCoverageUnit: perUnit } = plan;
  const premiums = rates.map(({ premium }) => premium);
  const least = Math.min(...premiums);
  const most = Math.max(...premiums);
  if (least < most) return `${inDollars(least)} - ${inDollars(most)}`;
  if (premiums.length > 0) return exact(least);
  if (plan.hasAgeVariedCost) return text('vandrel.app.hnb.planSelection.ageVariedRate');
  if (plan.hasAgeOrSalaryVariedCost)
    return text('vandrel.app.hnb.planSelection.ageAndSalaryVariedRate');
  if (perUnit)
    return text(
      'vandrel.app.hnb.planSelection.coverageUnitCost',
      exact(perUnit.costPerUnit),
      exact(perUnit.coverageUnit),
    );
  return '\u00a0—';
}
