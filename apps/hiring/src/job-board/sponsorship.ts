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

/** "$25.00/day (Until 3/5/2027)"; empty where nobody pays for a job, or in a way that isn’t known here. */
export function sponsorshipText(text: Text, { plan = '', amount, endDate }: Partial<JobBudget> = {}): string {
  const code = plan.toUpperCase();
  const word = words[code];
  if (!word) return '';
  if (code === free || code === other) return text(word);
  const paid = amount && `$${qelCurrency(amount)}/${text(word)}`;
  if (!paid) return '';
  return endDate ? `${paid} (${text('jobs.until', lastDay(endDate))})` : paid;
}

/** Month first in Spanish, too, as people in the United States write it. */
const lastDay = (endDate: string) => parseISO(dayOf(endDate)).toLocaleDateString('en-US');
