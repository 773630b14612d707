import { whenBridgeReady } from './native/bridge';
import { showStartFailure } from './start/start-failure';

const bridgeReady = whenBridgeReady();

/** The youngest of what the portal needs tells the browsers that have all of it from those that are lent some. */
const isOlder = !CSS.supports('selector(:state(any))');

const open = async () => {
  if (isOlder) (await import('./start/older-browsers')).lendMissing();
  await (await import('./page')).start(bridgeReady);
};

// Who has signed in before will most likely need no form: then the frame's code comes beside the page's, not after it.
if (document.cookie.includes('_vdxlandinglogin=')) import('./frame/frame').catch(() => undefined);
open().catch((error) => showStartFailure(error, open));
