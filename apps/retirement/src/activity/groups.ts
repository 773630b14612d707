import { sumBy } from 'es-toolkit';
import { activities } from '../shared/codes';
import type { Activity } from './plan-activity';
import type { Key } from './texts/en';

interface ActivityItem {
  activity: string;
  value: number;
  /** Used for codes without a translation. */
  description?: string;
}
/** A group of amounts with their total. */
export interface ActivityCategory {
  label: Key;
  value: number;
  items: ActivityItem[];
}

/** The codes of the activities that are shown together. */
const categories: readonly { label: Key; codes: readonly string[] }[] = [
  {
    label: 'retirement.planActivity.category.loans',
    codes: [activities.LOANS, activities.LOAN_REPAYMENTS],
  },
  {
    label: 'retirement.planActivity.category.distributions',
    codes: [activities.ROLLOVERS, activities.WITHDRAWALS],
  },
  {
    label: 'retirement.planActivity.category.costs',
    codes: [activities.FEES, activities.FORFEITURES],
  },
];
/** The codes that the page shows in other places. */
const separateCodes: readonly string[] = [
  activities.STARTING_BALANCE,
  activities.CONTRIBUTIONS,
  activities.GAINS_LOSSES_TOTAL,
  activities.GAINS_LOSSES,
  activities.GAINS_LOSSES_2,
  activities.ENDING_BALANCE,
];
const knownCodes = [...separateCodes, ...categories.flatMap(({ codes }) => codes)];

/** Undefined if the recordkeeper doesn't send this amount. */
export const activitySumOf = ({ summary }: Activity, code: string): number | undefined =>
  summary.find(({ activity }) => activity === code)?.value;

const categoryWith = (label: Key, items: ActivityItem[]): ActivityCategory => ({
  label,
  items,
  value: sumBy(items, ({ value }) => Number(value)),
});

/**
 * Returns the contributions by source. If the recordkeeper doesn't send the sources, there is only
 * a total.
 */
export function contributionsIn(activity: Activity): ActivityCategory {
  const bySource = Object.entries(activity.contributionsByFundSource ?? {});
  const contributions = categoryWith(
    'retirement.planActivity.category.contributions.total',
    bySource.map(([source, value]) => ({ activity: source, value: value ?? 0 })),
  );
  if (bySource.length > 0) return contributions;
  const total = activitySumOf(activity, activities.CONTRIBUTIONS) ?? 0;
  return { ...contributions, value: total };
}

/**
 * Returns all other changes. None may be left out, as the amounts have to add up to the closing
 * balance.
 */
export function othersIn({ summary }: Activity): ActivityCategory[] {
  const items = summary.map(({ activity, value = 0, description }) => ({
    activity,
    value,
    description,
  }));
  const knownCategories = categories.map(({ label, codes }) =>
    categoryWith(
      label,
      items.filter(({ activity }) => codes.includes(activity)),
    ),
  );
  const unknown = categoryWith(
    'retirement.planActivity.category.others',
    items.filter(({ activity }) => !knownCodes.includes(activity)),
  );
  return [...knownCategories, unknown].filter((category) => category.items.length > 0);
}
