import { compact, sum, sumBy } from 'es-toolkit';
import {
  type Allocation,
  type AllocationOrder,
  type AllocationRow,
  contributionTypes,
} from '../../src/shared/contribution-records';
import { centsOf, dollarsOf } from '../accounts/cents';
import { shareOut } from '../accounts/ledger';
import type { Member } from '../member';
import { allot, allotIntegrated } from './allot';
import type { EligibleMembers, MemberYear, Period } from './year';

export type EmployerContributionType = keyof typeof contributionTypes;
/** An amount that was divided among the employees. */
export interface SharedAmount {
  type: EmployerContributionType;
  period: Period;
  frequency: AllocationOrder['allocationFrequency'];
  rows: AllocationRow[];
  missing: readonly Member[];
  /** In cents. */
  total: number;
  forfeited: number;
  unallocated: number;
  figures?: Partial<Allocation>;
}

/** The Social Security wage bases by year, in cents. Pay above them isn't taxed. */
const wageBases: Readonly<Record<number, number>> = {
  2024: 168_600_00,
  2025: 176_100_00,
  2026: 184_500_00,
};
const latestBase = Math.max(...Object.values(wageBases));
/**
 * Returns the limit for the first step of an integrated allocation, in percent. It depends on where
 * the plan's base lies.
 */
function disparityFor(percentOfBase: number): number {
  if (percentOfBase >= 100 || percentOfBase <= 20) return 5.7;
  return percentOfBase > 80 ? 5.4 : 4.3;
}

const timesInYear = { annual: 1, quarterly: 4, monthly: 12 } as const;

export const percentOf = (part: number, whole: number) =>
  whole > 0 ? Math.round((part / whole) * 10_000) / 100 : 0;

interface Frame extends Pick<SharedAmount, 'type' | 'period' | 'frequency'> {
  clientId: number;
  /** The available forfeitures, in cents. They are used before the employer's money. */
  forfeitures: number;
}

/**
 * Returns the allocation with a row for each employee. `parts` has their amounts in cents, in the
 * order of `people`.
 */
export function sharedAmountOf(
  parts: readonly number[],
  { people, missing }: EligibleMembers,
  frame: Frame,
  requested = sum(parts),
): SharedAmount {
  const { forfeitures, clientId, type, ...rest } = frame;
  const total = sum(parts);
  const forfeited = Math.min(forfeitures, total);
  const outOfForfeitures = shareOut(forfeited, parts);
  const allWages = sumBy(people, ({ wages }) => wages);
  const rows = people.map((one, index): AllocationRow => {
    const part = parts[index]!;
    const forfeit = outOfForfeitures[index]!;
    const { account, wages, employeeContributions, employerMatch, limit, room } = one;
    const { displayId, firstName, lastName } = account.standing.details;
    const isMatch = type === contributionTypes.discretionary_year_end_match;
    return {
      empNbr: account.employeeNumber,
      clientId,
      empPrNbr: displayId,
      empFirstName: firstName,
      empLastName: lastName,
      empWages: dollarsOf(wages),
      percentTotalWages: percentOf(wages, allWages),
      empDeferralDollar: dollarsOf(employeeContributions),
      empDeferralPercent: percentOf(employeeContributions, one.wagesOfYear),
      employerMatchDollar: dollarsOf(employerMatch),
      employerMatchPercent: percentOf(employerMatch, one.wagesOfYear),
      ...(isMatch && {
        ytdMatch: dollarsOf(employerMatch),
        finalMatch: dollarsOf(employerMatch + part),
      }),
      contributionPercentage: wages > 0 ? Math.round((part / wages) * 10_000) / 10_000 : 0,
      empAhdErMatchAmt: dollarsOf(employerMatch),
      empTotalAllocAmt: dollarsOf(part),
      empForfAllocAmt: dollarsOf(forfeit),
      empAllocAmt: dollarsOf(part - forfeit),
      contrLimit415Rem: dollarsOf(room - part),
      controlLimit415: dollarsOf(limit),
      termInd: account.lastEmployedDay !== undefined,
      defaultFundInd: account.election.length === 1,
      thMinMetInd: !one.isKey && one.employerMatch + one.profitSharing >= 0.03 * one.wagesOfYear,
      matchOverInd: false,
      hceTestedAsNon: false,
    };
  });
  return { ...rest, type, rows, missing, total, forfeited, unallocated: requested - total };
}

/**
 * Divides an amount by the rules of the plan. Profit sharing is divided by pay, and a match by the
 * employees' own contributions.
 */
export function shareOutOrder(
  order: AllocationOrder,
  sharers: EligibleMembers,
  frame: Frame,
  integratedFrom?: number,
): SharedAmount {
  const isMatch = frame.type === contributionTypes.discretionary_year_end_match;
  const claims = sharers.people.map(({ wages, employeeContributions, room }: MemberYear) => ({
    weight: isMatch ? employeeContributions : wages,
    limit: room,
  }));
  const totalWeight = sumBy(claims, ({ weight }) => weight);
  const requested = Math.round(
    order.inputType === 'Percentage'
      ? (totalWeight * order.inputAmount) / 100
      : order.inputAmount * 100,
  );
  // A contribution from forfeitures can't be larger than the forfeitures.
  const isFromForfeitures = frame.type === contributionTypes.forfeiture;
  const available = isFromForfeitures ? Math.min(requested, frame.forfeitures) : requested;
  if (!integratedFrom || frame.type !== contributionTypes.profit_share)
    return sharedAmountOf(allot(available, claims), sharers, frame, requested);

  const taxable = wageBases[Number(frame.period[1].slice(0, 4))] ?? latestBase;
  const base = Math.round((taxable * integratedFrom) / 100 / timesInYear[frame.frequency]);
  const maxPercent = disparityFor(integratedFrom);
  const { parts, figures } = allotIntegrated(available, claims, { base, maxPercent });
  return {
    ...sharedAmountOf(parts, sharers, frame, requested),
    figures: {
      isSsiAllocation: true,
      wagesAndExcess: dollarsOf(figures.wagesAndExcess),
      taxableWageBase: dollarsOf(taxable),
      selectedWageBase: dollarsOf(base),
      percentSocialSecurity: integratedFrom,
      maxPermittedDisparity: maxPercent,
      maxIntegrationAmount: dollarsOf(figures.maxFirstStep),
      integratedProfitShare: dollarsOf(figures.firstStep),
      proRataProfitShare: dollarsOf(figures.secondStep),
    },
  };
}

/** Adds up several allocations for the same employees. */
export function mergeSharedAmounts(all: readonly SharedAmount[]): SharedAmount | undefined {
  const [first, ...others] = all.filter(({ total }) => total > 0);
  if (!first || others.length === 0) return first;
  const sumOf = (at: number, part: 'empTotalAllocAmt' | 'empForfAllocAmt' | 'empAllocAmt') =>
    dollarsOf(sumBy([first, ...others], ({ rows }) => centsOf(rows[at]![part])));
  return {
    ...first,
    rows: first.rows.map((row, index) => ({
      ...row,
      empTotalAllocAmt: sumOf(index, 'empTotalAllocAmt'),
      empForfAllocAmt: sumOf(index, 'empForfAllocAmt'),
      empAllocAmt: sumOf(index, 'empAllocAmt'),
    })),
    total: sumBy([first, ...others], ({ total }) => total),
    forfeited: sumBy([first, ...others], ({ forfeited }) => forfeited),
  };
}

/** Returns the response for an allocation, without its links. */
export const allocationOf = (
  shared: SharedAmount,
  maskedBankAccount?: string,
): Omit<Allocation, 'links'> => ({
  isCreated: true,
  type: shared.type,
  beginDate: shared.period[0],
  endDate: shared.period[1],
  employeeData: shared.rows,
  employeesWithMissingData: shared.missing.map(({ employeeNumber, standing }) => ({
    employeeNumber,
    firstName: standing.details.firstName,
    lastName: standing.details.lastName,
  })),
  totalAmount: dollarsOf(shared.total),
  forfeitureAmount: dollarsOf(shared.forfeited),
  ...(shared.unallocated > 0 && { unallocatedAmount: dollarsOf(shared.unallocated) }),
  maskedBankAccount,
  isSsiAllocation: false,
  ...shared.figures,
});

/** Returns the error codes for an invalid order. */
export function faultsOf(order: Partial<AllocationOrder>): string[] {
  const { type = '', inputType = '', inputAmount } = order;
  const isNumber =
    typeof inputAmount === 'number' && Number.isFinite(inputAmount) && inputAmount > 0;
  return compact([
    !Object.hasOwn(contributionTypes, type) && 'type.EnumConstraint',
    !['Percentage', 'Dollar'].includes(inputType) && 'inputType.EnumConstraint',
    (!isNumber || (inputType === 'Percentage' && inputAmount > 100)) && 'inputAmount.Invalid',
  ]);
}
