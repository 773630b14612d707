import type { AccountFund, RetirementAccount } from '../../shared/account-records';

const isHeld = ({ ownedShares = 0, currentBalance = 0 }: AccountFund) => ownedShares > 0 || currentBalance > 0;
const isNext = ({ futureContributionAllocationPercentage = 0 }: AccountFund) => futureContributionAllocationPercentage > 0;

/** Those that money is in, or goes into. `isOnlyFuture`: nothing is invested yet. Not every service says how much each fund holds. */
export const investedIn = ({ funds = [], contributionsSummary }: RetirementAccount) => ({
  funds: funds.filter((fund) => isHeld(fund) || isNext(fund)),
  isOnlyFuture: funds.some(isNext) && !funds.some(isHeld) && !(Number(contributionsSummary?.totalAmount) > 0),
});

/** Fractions, too: "1,204.518". */
export const sharesText = (shares: number | undefined): string =>
  shares === undefined ? '--' : Number(shares).toLocaleString('en-US', { maximumFractionDigits: 4 });
