import { dayOf } from '@vandrel/core/day';
import { qelCurrency } from '@vandrel/framework/money';
import { parseISO } from 'date-fns';
import { sponsorshipPlans } from './codes';
import type { JobBudget } from './records';
import type { Key } from './texts/en';

const { free, daily, monthly, other } = sponsorshipPlans;
const planTexts: Readonly<Record<string, Key>> = {
  [free]: 'jobs.plan.FREE',
  [daily]: 'jobs.plan.DAILY',
  [monthly]: 'jobs.plan.MONTHLY',
  [other]: 'jobs.plan.OTHER',
};
type Text = (key: Key, ...args: unknown[]) => string;

/**
 * Returns a text like "$25.00/day (Until 3/5/2027)". Empty if the job isn't sponsored, or if the
 * plan is unknown.
 */
export function sponsorshipText(
  text: Text,
  { plan = '', amount, endDate }: Partial<JobBudget> = {},
): string {
  const code = plan.toUpperCase();
  const planText = planTexts[code];
  if (!planText) return '';
  if (code === free || code === other) return text(planText);
  if (!amount) return '';
  const price = `$${qelCurrency(amount)}/${text(planText)}`;
  return endDate ? `${price} (${text('jobs.until', lastDay(endDate))})` : price;
}

/** The month comes first in Spanish, too, as is usual in the United States. */
const lastDay = (endDate: string) => parseISO(dayOf(endDate)).toLocaleDateString('en-US');
