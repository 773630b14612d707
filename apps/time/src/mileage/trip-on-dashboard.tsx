import { useTile } from '@vandrel/framework/tile';
import { timeAccount } from '@vandrel/time/account';
import { tripCaptureOf } from './trip-capture';
import { TripCard } from './trip-card';

/**
 * The trip card on the dashboard. It isn't named like the other tiles, because the time clock would
 * then wait for it.
 */
export function TripOnDashboard() {
  const account = useTile({
    load: async (company) => {
      const account = timeAccount(company);
      const trip = await tripCaptureOf(account).loadTrip();
      return trip ? account : undefined;
    },
  });
  return account && <TripCard account={account} />;
}
