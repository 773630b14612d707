import { rows } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';
import type { TimeAccount } from '@vandrel/time/account';
import { sortBy } from 'es-toolkit';

/** One kind of time off, as the older service tells it. */
export interface OlderTimeOffBalance {
  displayName: string;
  balance: { amount: number; unit: 'seconds' | 'hours' | 'days' };
}
/** Any of it may be missing. */
type AnsweredAccount = Partial<OlderTimeOffBalance> & { policies?: { isVisible?: boolean; displayRank?: number } };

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

/** For companies that keep time off elsewhere: what people may see of their own. */
export async function loadOlderTimeOffBalances(account: TimeAccount): Promise<OlderTimeOffBalance[]> {
  const { UserID: erid } = await account.user();
  return visibleBalancesOf(await service.accounts({ erid }));
}

export function visibleBalancesOf(accounts: readonly AnsweredAccount[]): OlderTimeOffBalance[] {
  const isWhole = (one: Partial<OlderTimeOffBalance>): one is OlderTimeOffBalance =>
    Boolean(one.displayName) && Number.isFinite(one.balance?.amount);
  const visible = accounts.filter(({ policies }) => policies?.isVisible);
  return sortBy(visible, [({ policies }) => policies?.displayRank ?? Number.POSITIVE_INFINITY]).filter(isWhole);
}
