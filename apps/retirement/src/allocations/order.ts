import type { Day } from '@vandrel/core/day';
import type { EmployeeDataContext } from '../employees/entry';
import { typedAmount, withoutPercentSign } from '../shared/amounts';
import { type AllocationOrder, contributionTypes, type EmployerContribution } from '../shared/contribution-records';
import { givenFor } from './contributions';
import { frequencies, periodsOf } from './periods';

/** What the page is opened with: figures that somebody has typed before. */
export type OrderContext = Pick<
  EmployeeDataContext,
  'contributionType' | 'inputType' | 'inputAmount' | 'inputPeriod' | 'allocationFrequency' | 'allocationHistory'
>;

/** An order as it stands in its form. */
export interface Typed extends Omit<AllocationOrder, 'inputAmount'> {
  inputAmount: string;
}

export const isMatch = ({ type }: { type?: string }): boolean => type === contributionTypes.discretionary_year_end_match;

/** What the form has to know. */
export interface Known {
  today: Day;
  /** So far. */
  given: readonly EmployerContribution[];
  /** Not every plan allows it. */
  mayMatch: boolean;
}

/** As it was typed, as far as it can still be ordered. */
export function typedFrom(context: OrderContext, known: Known): Typed {
  const { contributionType, inputType, inputAmount, inputPeriod, allocationFrequency } = context;
  const { profit_share, discretionary_year_end_match } = contributionTypes;
  return {
    type: known.mayMatch && contributionType === discretionary_year_end_match ? contributionType : profit_share,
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
export function settled(typed: Typed, { today, given }: Known): Typed {
  const { type } = typed;
  const allocationFrequency = isMatch(typed) ? 'annual' : typed.allocationFrequency;
  const all = periodsOf(allocationFrequency, today);
  const free = all.filter((period) => !givenFor(given, { type, ...period }));
  const chosen = all.find(({ code }) => code === typed.inputPeriod);
  const { code } = chosen ?? free.find(({ endDate }) => endDate < today) ?? free[0] ?? all[0]!;
  return { ...typed, allocationFrequency, inputPeriod: code };
}

/** More than nothing, and no more than all of somebody’s pay. */
export function readAmount(text: string, inputType: Typed['inputType']): number | undefined {
  const amount = Number(typedAmount(inputType === 'Percentage' ? withoutPercentSign(text) : text));
  return amount > 0 && (inputType === 'Dollar' || amount <= 100) ? amount : undefined;
}

export const orderOf = (typed: Typed): AllocationOrder => ({ ...typed, inputAmount: readAmount(typed.inputAmount, typed.inputType)! });
