import { isQuiet } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import type { StartUpStep } from '../frame/start-up-steps';
import { AddressWriter } from './address';
import { DeepLinkUrlHandler } from './deep-links';
import { LinkNotices } from './notices';

/**
 * A parameter in the normal query of the URL, not in the hash. Older links name the application
 * this way.
 */
const applicationParameter = 'chicklet[0]';

let ends: (() => void)[] = [];

/** Opens what the URL asks for, at start-up and whenever it changes. */
export const setUrlHandlers: StartUpStep = {
  name: 'setUrlHandlers',
  dependsOn: [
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
      // The page already shows the error, with a retry button.
      if (!isQuiet(reason)) throw reason;
    }
  },
  rollback() {
    for (const end of ends) end();
  },
};

/**
 * Moves the parameter into the hash, so that it is used only once. After a reload, the user stays
 * where they are.
 */
function takeApplicationParameter() {
  const address = new URL(location.href);
  const app = address.searchParams.get(applicationParameter);
  if (!app) return;
  address.searchParams.delete(applicationParameter);
  address.hash = `?${new URLSearchParams({ app })}`;
  history.replaceState(null, '', address);
}
