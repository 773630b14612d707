import type { Day } from '@vandrel/core/day';
import type { EmployeeDataPageContext } from '../employees/entry';
import { enteredAmount, withoutPercentSign } from '../shared/amounts';
import { type AllocationOrder, contributionTypes, type EmployerContribution } from '../shared/contribution-records';
import { existingContributionFor } from './contributions';
import { frequencies, periodsOf } from './periods';

/** What the page is opened with: figures that somebody has typed before. */
export type OrderPageContext = Pick<
  EmployeeDataPageContext,
  'contributionType' | 'inputType' | 'inputAmount' | 'inputPeriod' | 'allocationFrequency' | 'allocationHistory'
>;

/** An order as it stands in its form. */
export interface EnteredOrder extends Omit<AllocationOrder, 'inputAmount'> {
  inputAmount: string;
}

export const isYearEndMatch = ({ type }: { type?: string }): boolean => type === contributionTypes.discretionary_year_end_match;

/** What the form has to know. */
export interface OrderFacts {
  today: Day;
  existingContributions: readonly EmployerContribution[];
  isMatchAllowed: boolean;
}

/** As it was typed, as far as it can still be ordered. */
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
 * For which time it is, as far as that can be chosen for such a contribution: without one that somebody has chosen, for the latest that is
 * over, since its pay is known, and that nothing has been given for.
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

/** More than nothing, and no more than all of somebody’s pay. */
export function readAmount(text: string, inputType: EnteredOrder['inputType']): number | undefined {
  const amount = Number(enteredAmount(inputType === 'Percentage' ? withoutPercentSign(text) : text));
  return amount > 0 && (inputType === 'Dollar' || amount <= 100) ? amount : undefined;
}

export const orderOf = (typed: EnteredOrder): AllocationOrder => ({
  ...typed,
  inputAmount: readAmount(typed.inputAmount, typed.inputType)!,
});
