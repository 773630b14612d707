import type { Day } from '@vandrel/core/day';
import type { EmployeeDataPageContext } from '../employees/entry';
import { enteredAmount, withoutPercentSign } from '../shared/amounts';
import { type AllocationOrder, contributionTypes, type EmployerContribution } from '../shared/contribution-records';
import { existingContributionFor } from './contributions';
import { frequencies, periodsOf } from './periods';

/** The values that the page is opened with. The user has entered them before. */
export type OrderPageContext = Pick<
  EmployeeDataPageContext,
  'contributionType' | 'inputType' | 'inputAmount' | 'inputPeriod' | 'allocationFrequency' | 'allocationHistory'
>;

/** The values of the form. The amount is a text. */
export interface EnteredOrder extends Omit<AllocationOrder, 'inputAmount'> {
  inputAmount: string;
}

export const isYearEndMatch = ({ type }: { type?: string }): boolean => type === contributionTypes.discretionary_year_end_match;

/** The data that the form needs. */
export interface OrderFacts {
  today: Day;
  existingContributions: readonly EmployerContribution[];
  isMatchAllowed: boolean;
}

/** Returns the form with the earlier values, as far as they are still allowed. */
export function enteredOrderFrom(context: OrderPageContext, known: OrderFacts): EnteredOrder {
  const { contributionType, inputType, inputAmount, inputPeriod, allocationFrequency } = context;
  const { profit_share, discretionary_year_end_match } = contributionTypes;
  return {
    type: known.isMatchAllowed && contributionType === discretionary_year_end_match ? contributionType : profit_share,
    inputType: (inputType ?? 'Percentage') === 'Percentage' ? 'Percentage' : 'Dollar',
    inputAmount: `${inputAmount ?? ''}`,
    allocationFrequency: frequencies.find((one) => one === allocationFrequency) ?? 'annual',
    inputPeriod: `${inputPeriod ?? ''}`,
  };
}

/**
 * Returns the form with a valid period. If the user hasn't chosen one, it is the latest completed period without a contribution, as its pay
 * is final.
 */
export function withPeriod(typed: EnteredOrder, { today, existingContributions }: OrderFacts): EnteredOrder {
  const { type } = typed;
  const allocationFrequency = isYearEndMatch(typed) ? 'annual' : typed.allocationFrequency;
  const all = periodsOf(allocationFrequency, today);
  const free = all.filter((period) => !existingContributionFor(existingContributions, { type, ...period }));
  const chosen = all.find(({ code }) => code === typed.inputPeriod);
  const { code } = chosen ?? free.find(({ endDate }) => endDate < today) ?? free[0] ?? all[0]!;
  return { ...typed, allocationFrequency, inputPeriod: code };
}

/** Returns the amount if it is more than 0. A percentage can't be more than 100. */
export function readAmount(text: string, inputType: EnteredOrder['inputType']): number | undefined {
  const amount = Number(enteredAmount(inputType === 'Percentage' ? withoutPercentSign(text) : text));
  return amount > 0 && (inputType === 'Dollar' || amount <= 100) ? amount : undefined;
}

export const orderOf = (typed: EnteredOrder): AllocationOrder => ({
  ...typed,
  inputAmount: readAmount(typed.inputAmount, typed.inputType)!,
});
