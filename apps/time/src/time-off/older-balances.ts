import { rows } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';
import type { TimeAccount } from '@vandrel/time/account';
import { sortBy } from 'es-toolkit';

export interface OlderTimeOffBalance {
  displayName: string;
  balance: { amount: number; unit: 'seconds' | 'hours' | 'days' };
}
/** The service can leave out any of these fields. */
type AnsweredAccount = Partial<OlderTimeOffBalance> & {
  policies?: { isVisible?: boolean; displayRank?: number };
};

const service = restService('tovlik.pto.remote.url', {
  accounts: rows(
    get<AnsweredAccount>()('/rest/taa/do/Me/Employments/:erid/Timeoff', {
      headers: { Accept: 'application/vnd.vandrel.timeoff.v2+json' },
      timeout: 30_000,
      withCredentials: true,
      cache: 60_000,
    }),
    'accounts',
  ),
});

/** Loads the visible balances of an employee whose company uses the older service. */
export async function loadOlderTimeOffBalances(
  account: TimeAccount,
): Promise<OlderTimeOffBalance[]> {
  const { UserID: erid } = await account.user();
  return visibleBalancesOf(await service.accounts({ erid }));
}

export function visibleBalancesOf(accounts: readonly AnsweredAccount[]): OlderTimeOffBalance[] {
  const isWhole = (one: Partial<OlderTimeOffBalance>): one is OlderTimeOffBalance =>
    Boolean(one.displayName) && Number.isFinite(one.balance?.amount);
  const visibleAccounts = accounts.filter(({ policies }) => policies?.isVisible);
  return sortBy(visibleAccounts, [
    ({ policies }) => policies?.displayRank ?? Number.POSITIVE_INFINITY,
  ]).filter(isWhole);
}
