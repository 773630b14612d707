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

const {
  STARTING_BALANCE,
  CONTRIBUTIONS,
  GAINS_LOSSES_TOTAL,
  GAINS_LOSSES,
  GAINS_LOSSES_2,
  ENDING_BALANCE,
} = activities;
const categories: readonly (readonly [label: Key, codes: readonly string[]])[] = [
  ['retirement.planActivity.category.loans', [activities.LOANS, activities.LOAN_REPAYMENTS]],
  [
    'retirement.planActivity.category.distributions',
    [activities.ROLLOVERS, activities.WITHDRAWALS],
  ],
  ['retirement.planActivity.category.costs', [activities.FEES, activities.FORFEITURES]],
];
const known = new Set<string>([
  ...[
    STARTING_BALANCE,
    CONTRIBUTIONS,
    GAINS_LOSSES_TOTAL,
    GAINS_LOSSES,
    GAINS_LOSSES_2,
    ENDING_BALANCE,
  ],
  ...categories.flatMap(([, codes]) => codes),
]);

/** Undefined if the recordkeeper doesn't send this amount. */
export const activitySumOf = ({ summary }: Activity, code: string): number | undefined =>
  summary.find(({ activity }) => activity === code)?.value;

const category = (label: Key, items: ActivityItem[]): ActivityCategory => ({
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
  const all = category(
    'retirement.planActivity.category.contributions.total',
    bySource.map(([source, value]) => ({ activity: source, value: value ?? 0 })),
  );
  return bySource.length > 0 ? all : { ...all, value: activitySumOf(activity, CONTRIBUTIONS) ?? 0 };
}

/**
 * Returns all other changes. None may be left out, as the amounts have to add up to the closing
 * balance.
 */
export function othersIn({ summary }: Activity): ActivityCategory[] {
  const itemsWith = (isIn: (code: string) => boolean) =>
    summary.flatMap(({ activity, value = 0, description }) =>
      isIn(activity) ? [{ activity, value, description }] : [],
    );
  return [
    ...categories.map(([label, codes]) =>
      category(
        label,
        itemsWith((code) => codes.includes(code)),
      ),
    ),
    category(
      'retirement.planActivity.category.others',
      itemsWith((code) => !known.has(code)),
    ),
  ].filter(({ items }) => items.length > 0);
}
