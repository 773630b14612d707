import { Load } from '@vandrel/framework/load';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { partition } from 'es-toolkit';
import { reaction } from 'mobx';
import { partnerSwitches } from '../records/codes';
import type { Offer } from '../records/offers';
import { allOffers, completeOffersTask, onConsentChange } from './offers-service';

/** Partners whose offers are only shown if this feature switch is on. */
const switchNames = new Map([['payactiv', partnerSwitches.payOnDemand]]);

export interface MyOffers {
  all: readonly Offer[];
  connected: readonly Offer[];
  notConnected: readonly Offer[];
}

async function loadOffers(): Promise<MyOffers> {
  const offers = await allOffers();
  const all = offers.filter(({ partnerResource: { localeKey } }) => {
    const name = switchNames.get(localeKey);
    return !name || isSwitchedOn(name);
  });
  const [connected, notConnected] = partition(all, ({ isConnected }) => Boolean(isConnected));
  return { all, connected, notConnected };
}

export class OffersController {
  readonly load = new Load(loadOffers);
  private isSeen = false;

  connect() {
    return [
      reaction(
        () => this.load.value,
        (offers) => offers && this.markAsSeen(),
      ),
      this.load.start(),
      onConsentChange(() => void this.load.reload()),
    ];
  }

  /** Marks the offers as seen, which completes that task of the yearly checkup. */
  private markAsSeen() {
    if (this.isSeen) return;
    this.isSeen = true;
    completeOffersTask().catch((error) => {
      this.isSeen = false;
      Tracker.errors.log(error);
    });
  }
}
