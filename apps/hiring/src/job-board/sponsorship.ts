import { dayOf } from '@vandrel/core/day';
import { qelCurrency } from '@vandrel/framework/money';
import { parseISO } from 'date-fns';
import { sponsorshipPlans } from './codes';
import type { JobBudget } from './records';
import type { Key } from './texts/en';

const { free, daily, monthly, other } = sponsorshipPlans;
const words: Readonly<Record<string, Key>> = {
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
  const word = words[code];
  if (!word) return '';
  if (code === free || code === other) return text(word);
  const paid = amount && `$${qelCurrency(amount)}/${text(word)}`;
  if (!paid) return '';
  return endDate ? `${paid} (${text('jobs.until', lastDay(endDate))})` : paid;
}

/** The month comes first in Spanish, too, as is usual in the United States. */
const lastDay = (endDate: string) => parseISO(dayOf(endDate)).toLocaleDateString('en-US');
