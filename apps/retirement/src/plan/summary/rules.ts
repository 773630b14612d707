import type { PlanSummary } from '../../shared/plan-records';
import type { Key } from '../texts/en';

export type AllowedContributions = NonNullable<PlanSummary['contributionAndVesting']>;
export type Withdrawals = NonNullable<PlanSummary['withdrawals']>;

/** False if the match is part of the safe harbor rules, which are shown separately. */
export const hasMatchOfItsOwn = ({
  isMatchAllowed,
  isSafeHarborAllowed,
  safeHarborElections,
}: AllowedContributions): boolean =>
  isMatchAllowed === true &&
  !(
    isSafeHarborAllowed &&
    ['basic_match', 'enhanced'].includes(safeHarborElections?.safeHarborType ?? '')
  );

const limits: Partial<Record<string, readonly [count: keyof Withdrawals, text: Key]>> = {
  Y: [
    'numberOfWithdrawalsPerYear',
    'retirement.planSummary.moneyout.lnd.cashout.er.restrictions.per.year',
  ],
  P: [
    'numberOfWithdrawalsPerPlan',
    'retirement.planSummary.moneyout.lnd.cashout.er.restrictions.per.plan',
  ],
};

/** Returns how often participants can withdraw money: a text, and the text for its placeholder. */
export function withdrawalLimitTexts(
  withdrawals: Withdrawals,
): readonly [text: Key, times: Key] | undefined {
  const [member, text] = limits[withdrawals.limitType ?? ''] ?? [];
  const count = member && withdrawals[member];
  return text && count
    ? [text, Number(count) === 1 ? 'retirement.planSummary.once' : 'retirement.planSummary.twice']
    : undefined;
}
