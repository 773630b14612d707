import type { PlanSummary } from '../../shared/plan-records';
import type { Key } from '../texts/en';

export type AllowedContributions = NonNullable<PlanSummary['contributionAndVesting']>;
export type Withdrawals = NonNullable<PlanSummary['withdrawals']>;

/** False if the match is part of the safe harbor rules, which are shown separately. */
export function hasSeparateMatch({
  isMatchAllowed,
  isSafeHarborAllowed,
  safeHarborElections,
}: AllowedContributions): boolean {
  const { safeHarborType = '' } = safeHarborElections ?? {};
  const isSafeHarborMatch =
    isSafeHarborAllowed === true && ['basic_match', 'enhanced'].includes(safeHarborType);
  return isMatchAllowed === true && !isSafeHarborMatch;
}

interface WithdrawalLimitTexts {
  limit: Key;
  /** The text for the placeholder in `limit`. */
  times: Key;
}
/** Returns how often participants can withdraw money. Returns undefined if there is no limit. */
export function withdrawalLimitTexts({
  limitType,
  numberOfWithdrawalsPerYear,
  numberOfWithdrawalsPerPlan,
}: Withdrawals): WithdrawalLimitTexts | undefined {
  const timesText = (count: number): Key =>
    Number(count) === 1 ? 'retirement.planSummary.once' : 'retirement.planSummary.twice';
  if (limitType === 'Y' && numberOfWithdrawalsPerYear)
    return {
      limit: 'retirement.planSummary.moneyout.lnd.cashout.er.restrictions.per.year',
      times: timesText(numberOfWithdrawalsPerYear),
    };
  if (limitType === 'P' && numberOfWithdrawalsPerPlan)
    return {
      limit: 'retirement.planSummary.moneyout.lnd.cashout.er.restrictions.per.plan',
      times: timesText(numberOfWithdrawalsPerPlan),
    };
  return undefined;
}
