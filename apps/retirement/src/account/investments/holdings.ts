import type { AccountFund, RetirementAccount } from '../../shared/account-records';

const isHeld = ({ ownedShares = 0, currentBalance = 0 }: AccountFund) =>
  ownedShares > 0 || currentBalance > 0;
const isNext = ({ futureContributionAllocationPercentage = 0 }: AccountFund) =>
  futureContributionAllocationPercentage > 0;

/**
 * Returns the funds with money, and those that get the next contribution. `isOnlyFuture` is true if
 * nothing is invested yet. Some services don't send the balance of each fund.
 */
export function investedIn({ funds = [], contributionsSummary }: RetirementAccount) {
  const isInvested = funds.some(isHeld) || Number(contributionsSummary?.totalAmount) > 0;
  return {
    funds: funds.filter((fund) => isHeld(fund) || isNext(fund)),
    isOnlyFuture: funds.some(isNext) && !isInvested,
  };
}

/** Returns the number of shares with up to four decimals, for example "1,204.518". */
export const sharesText = (shares: number | undefined): string =>
  shares === undefined
    ? '--'
    : Number(shares).toLocaleString('en-US', { maximumFractionDigits: 4 });
