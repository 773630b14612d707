import { dataOperationFactory, type HttpDefinition } from '@vandrel/framework/data-operations';
import { serviceBase } from '@vandrel/framework/page';
import type { TimeAccount } from '@vandrel/time/account';
import { sortBy } from 'es-toolkit';

/** One kind of time off, as the older service tells it. */
export interface OlderAccount {
  displayName: string;
  balance: { amount: number; unit: 'seconds' | 'hours' | 'days' };
}
/** Any of it may be missing. */
interface OlderAnswer {
  accounts?: (Partial<OlderAccount> & { policies?: { isVisible?: boolean; displayRank?: number } })[];
}

const ddoGetTimeOffLegacy: HttpDefinition = {
  callType: 'http',
  method: 'GET',
  generateHttpOptions: ({ erid }) => ({ url: `${serviceBase('tovlik.pto.remote.url')}/rest/taa/do/Me/Employments/${erid}/Timeoff` }),
  headers: { Accept: 'application/vnd.vandrel.timeoff.v2+json' },
  timeout: 30_000,
  withCredentials: true,
  cache: true,
};

/** For companies that keep time off elsewhere: what people may see of their own. */
export async function loadOlderAccounts(account: TimeAccount): Promise<OlderAccount[]> {
  const { UserID: erid } = await account.user();
  return shownOf((await dataOperationFactory<OlderAnswer>(ddoGetTimeOffLegacy)({ erid })).data);
}

export function shownOf(answer: OlderAnswer | undefined): OlderAccount[] {
  const isWhole = (one: Partial<OlderAccount>): one is OlderAccount => Boolean(one.displayName) && Number.isFinite(one.balance?.amount);
  const visible = (answer?.accounts ?? []).filter(({ policies }) => policies?.isVisible);
  return sortBy(visible, [({ policies }) => policies?.displayRank ?? Number.POSITIVE_INFINITY]).filter(isWhole);
}
