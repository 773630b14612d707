import { isQuiet } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import type { StartUpStep } from '../frame/start-up-steps';
import { AddressWriter } from './address';
import { DeepLinkUrlHandler } from './deep-links';
import { LinkNotices } from './notices';

/** In the page's own query, not behind the hash: older links name an application so. */
const applicationParameter = 'chicklet[0]';

let ends: (() => void)[] = [];

/** Follows the address: at start, and whenever somebody goes back, forward or to another one. */
export const setUrlHandlers: StartUpStep = {
  name: 'setUrlHandlers',
  after: [
    'setGlobalStateHandlers',
    'announceStateChangeEvents',
    'addClientAccessGlobalStateHandlers',
    'addInternalClientSearchHooks',
    'setUnavailableApps',
    'showUnlinkedUser',
  ],
  async execute(frame) {
    if (frame.unlinkedPage) return;
    await frame.drawn;
    const follow = () => inject(DeepLinkUrlHandler).follow();
    takeApplicationParameter();
    ends = [
      onBroadcast('VANDREL_UNAVAILABLE', () => inject(LinkNotices).sayUnavailable()),
      inject(AddressWriter).connect(),
      hashQuery.watch(() => void follow().catch((reason) => Tracker.errors.log(reason))),
    ];
    try {
      await follow();
    } catch (reason) {
      // The stage has said it, and offers another try.
      if (!isQuiet(reason)) throw reason;
    }
  },
  rollback() {
    for (const end of ends) end();
  },
};

/** It counts once: after a reload people are where they had gone since. */
function takeApplicationParameter() {
  const address = new URL(location.href);
  const app = address.searchParams.get(applicationParameter);
  if (!app) return;
  address.searchParams.delete(applicationParameter);
  address.hash = `?${new URLSearchParams({ app })}`;
  history.replaceState(null, '', address);
}
