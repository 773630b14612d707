import type { Place } from '@vandrel/framework/place';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { onNotice } from '@vandrel/time/notices';

export const minute = 60_000;

/**
 * Loads the data of a card. It reloads after changes in this area, and every `refreshAfter`
 * milliseconds.
 */
export function hubLoad<T>(ask: (account: TimeAccount) => Promise<T>, refreshAfter = 5 * minute) {
  const fresh = new RefreshingLoad(
    async (company: Place['company']) => ask(timeAccount(company)),
    refreshAfter,
  );
  const { load } = fresh;
  return {
    load,
    connect: ({ company }: Place) => [
      fresh.start(company),
      onNotice('REFRESH_ADMIN_HUB', load.again),
    ],
  };
}
