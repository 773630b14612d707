import { useTile } from '@vandrel/framework/tile';
import { timeAccount } from '@vandrel/time/account';
import { tripCaptureOf } from './trip-capture';
import { TripCard } from './trip-card';

/** On the dashboard, where somebody looks who is about to set off. By its name it doesn’t come with the other tiles: the clock would wait for it. */
export function TripOnDashboard() {
  const account = useTile({
    load: async (company) => {
      const account = timeAccount(company);
      return (await tripCaptureOf(account).look()) ? account : undefined;
    },
  });
  return account && <TripCard account={account} />;
}
