import type { Day } from '@vandrel/core/day';
import type { EmployeeDataContext } from '../employees/entry';
import { typedAmount, withoutPercentSign } from '../shared/amounts';
import { type AllocationOrder, contributionTypes, type EmployerContribution } from '../shared/contribution-records';
import { givenFor } from './contributions';
import { type Frequency, frequencies, periodsOf } from './periods';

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
  const type = known.mayMatch && contributionType === discretionary_year_end_match ? contributionType : profit_share;
  const frequency = frequencies.find((one) => one === allocationFrequency && !isMatch({ type })) ?? 'annual';
  return {
    type,
    inputType: (inputType ?? 'Percentage') === 'Percentage' ? 'Percentage' : 'Dollar',
    inputAmount: `${inputAmount ?? ''}`,
    ...inPeriods(type, frequency, known, inputPeriod),
  };
}

/** Without a period that somebody has chosen: the latest that is over, since its pay is known, and that nothing has been given for. */
export function inPeriods(type: string, allocationFrequency: Frequency, { today, given }: Known, inputPeriod?: unknown) {
  const all = periodsOf(allocationFrequency, today);
  const free = all.filter((period) => !givenFor(given, { type, ...period }));
  const found = all.find(({ code }) => code === inputPeriod) ?? free.find(({ endDate }) => endDate < today) ?? free[0] ?? all[0]!;
  return { allocationFrequency, inputPeriod: found.code };
}

/** A period that somebody has chosen before stays. */
export function withType(type: string, { type: former, allocationFrequency, inputPeriod }: Typed, known: Known) {
  const isProposed = inPeriods(former, allocationFrequency, known).inputPeriod === inputPeriod;
  return { type, ...inPeriods(type, isMatch({ type }) ? 'annual' : allocationFrequency, known, isProposed ? undefined : inputPeriod) };
}

/** More than nothing, and no more than all of somebody’s pay. */
export function readAmount(text: string, inputType: Typed['inputType']): number | undefined {
  const amount = Number(typedAmount(inputType === 'Percentage' ? withoutPercentSign(text) : text));
  return amount > 0 && (inputType === 'Dollar' || amount <= 100) ? amount : undefined;
}

export const orderOf = (typed: Typed): AllocationOrder => ({ ...typed, inputAmount: readAmount(typed.inputAmount, typed.inputType)! });
