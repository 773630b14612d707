import type { AccountFund } from '../../shared/account-records';

const isHeld = ({ ownedShares = 0, currentBalance = 0 }: AccountFund) => ownedShares > 0 || currentBalance > 0;
const isNext = ({ futureContributionAllocationPercentage = 0 }: AccountFund) => futureContributionAllocationPercentage > 0;

/** Those that money is in, or goes into. `isOnlyFuture`: nothing is invested yet. */
export const investedIn = (funds: readonly AccountFund[]) => ({
  funds: funds.filter((fund) => isHeld(fund) || isNext(fund)),
  isOnlyFuture: funds.some(isNext) && !funds.some(isHeld),
});

/** Fractions, too: "1,204.518". */
export const sharesText = (shares: number | undefined): string =>
  shares === undefined ? '--' : Number(shares).toLocaleString('en-US', { maximumFractionDigits: 4 });
