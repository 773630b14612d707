import type { Place } from '@vandrel/framework/place';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { onNotice } from '@vandrel/time/notices';

export const minute = 60_000;

/**
 * Loads the data of a card. It reloads after changes in this area, and every `refreshAfter`
 * milliseconds.
 */
export function hubLoad<T>(
  loadData: (account: TimeAccount) => Promise<T>,
  refreshAfter = 5 * minute,
) {
  const refreshing = new RefreshingLoad(
    async (company: Place['company']) => loadData(timeAccount(company)),
    refreshAfter,
  );
  const { load } = refreshing;
  return {
    load,
    connect: ({ company }: Place) => [
      refreshing.start(company),
      onNotice('REFRESH_ADMIN_HUB', load.reload),
    ],
  };
}
