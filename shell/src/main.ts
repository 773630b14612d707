import { chosenLanguage, fallbackLanguage } from '@vandrel/framework/language';
import { hideSplashScreenNow, whenBridgeReady } from './native/bridge';
import { sendEarlyRequests } from './start/early-requests';
import { isNewReleaseError } from './start/import-whole';
import { showStartFailure } from './start/start-failure';
import { texts } from './texts/texts';

const bridgeReady = whenBridgeReady();

/** The youngest of what the portal needs tells the browsers that have all of it from those that are lent some. */
const isOlder = !CSS.supports('selector(:state(any))');

async function open() {
  if (isOlder) (await import('./start/older-browsers')).addPolyfills();
  await (await import('./page')).start(bridgeReady);
}

// Who has signed in before will most likely need no form: then the frame comes beside the page, not after it, and so does what it shows.
if (document.cookie.includes('_vdxlandinglogin=')) {
  if (!bridgeReady) sendEarlyRequests();
  Promise.all([import('./frame/frame'), texts(chosenLanguage() ?? fallbackLanguage)]).catch(() => undefined);
}
const reloadedAt = 'vandrel.start.reloadedAt';
/** A release has come since this page did: the next one is whole. Should that fail, too, it says so. */
function isMended(error: unknown): boolean {
  const now = Date.now();
  if (!isNewReleaseError(error) || now - Number(sessionStorage.getItem(reloadedAt)) < 60_000) return false;
  sessionStorage.setItem(reloadedAt, `${now}`);
  location.reload();
  return true;
}

open().catch((error) => {
  if (isMended(error)) return;
  showStartFailure(error);
  hideSplashScreenNow();
});
