import type { Day } from '@vandrel/core/day';
import type { EmployeeDataPageContext } from '../employees/entry';
import { enteredAmount, withoutPercentSign } from '../shared/amounts';
import {
  type AllocationOrder,
  contributionTypes,
  type EmployerContribution,
} from '../shared/contribution-records';
import { existingContributionFor } from './contributions';
import { frequencies, periodsOf } from './periods';

/** The values that the page is opened with. The user has entered them before. */
export type OrderPageContext = Pick<
  EmployeeDataPageContext,
  | 'contributionType'
  | 'inputType'
  | 'inputAmount'
  | 'inputPeriod'
  | 'allocationFrequency'
  | 'allocationHistory'
>;

/** The values of the form. The amount is a text. */
export interface EnteredOrder extends Omit<AllocationOrder, 'inputAmount'> {
  inputAmount: string;
}

export const isYearEndMatch = ({ type }: { type?: string }): boolean =>
  type === contributionTypes.discretionary_year_end_match;

/** The data that the form needs. */
export interface OrderFacts {
  today: Day;
  existingContributions: readonly EmployerContribution[];
  isMatchAllowed: boolean;
}

/** Returns the form with the earlier values, as far as they are still allowed. */
export function enteredOrderFrom(context: OrderPageContext, known: OrderFacts): EnteredOrder {
  const { contributionType, inputType, inputAmount, inputPeriod, allocationFrequency } = context;
  const isMatch =
    known.isMatchAllowed && contributionType === contributionTypes.discretionary_year_end_match;
  // Other pages may have another word for dollars.
  const isPercentage = (inputType ?? 'Percentage') === 'Percentage';
  return {
    type: isMatch ? contributionTypes.discretionary_year_end_match : contributionTypes.profit_share,
    inputType: isPercentage ? 'Percentage' : 'Dollar',
    inputAmount: `${inputAmount ?? ''}`,
    allocationFrequency: frequencies.find((one) => one === allocationFrequency) ?? 'annual',
    inputPeriod: `${inputPeriod ?? ''}`,
  };
}

/**
 * Returns the form with a valid period. If the user hasn't chosen one, it is the latest completed
 * period without a contribution, as its pay is final.
 */
export function withPeriod(
  order: EnteredOrder,
  { today, existingContributions }: OrderFacts,
): EnteredOrder {
  const { type } = order;
  const allocationFrequency = isYearEndMatch(order) ? 'annual' : order.allocationFrequency;
  const periods = periodsOf(allocationFrequency, today);
  if (periods.some(({ code }) => code === order.inputPeriod))
    return { ...order, allocationFrequency };
  const free = periods.filter(
    (period) => !existingContributionFor(existingContributions, { type, ...period }),
  );
  const latestCompleted = free.find(({ endDate }) => endDate < today);
  const [latestFree] = free;
  const [latest] = periods;
  const proposed = latestCompleted ?? latestFree ?? latest!;
  return { ...order, allocationFrequency, inputPeriod: proposed.code };
}

/** Returns the amount if it is more than 0. A percentage can't be more than 100. */
export function readAmount(text: string, inputType: EnteredOrder['inputType']): number | undefined {
  const isPercentage = inputType === 'Percentage';
  const amount = Number(enteredAmount(isPercentage ? withoutPercentSign(text) : text));
  const isTooMuch = isPercentage && amount > 100;
  return amount > 0 && !isTooMuch ? amount : undefined;
}

/** Returns what is sent to the service. */
export const allocationOrderOf = (order: EnteredOrder): AllocationOrder => ({
  ...order,
  inputAmount: readAmount(order.inputAmount, order.inputType)!,
});
