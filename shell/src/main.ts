import { chosenLanguage, fallbackLanguage } from '@vandrel/framework/language';
import { hideSplashScreenNow, whenBridgeReady } from './native/bridge';
import { sendEarlyRequests } from './start/early-requests';
import { isNewReleaseError } from './start/import-whole';
import { showStartFailure } from './start/start-failure';
import { texts } from './texts/texts';

const bridgeReady = whenBridgeReady();

/** The newest browser feature that the portal needs. Browsers without it get polyfills. */
const isOlder = !CSS.supports('selector(:state(any))');

async function open() {
  if (isOlder) (await import('./start/older-browsers')).addPolyfills();
  await (await import('./page')).start(bridgeReady);
}

// This cookie means that the user has signed in before and probably needs no form. So the frame and
// its data are loaded at the same time as the page.
if (document.cookie.includes('_vdxlandinglogin=')) {
  if (!bridgeReady) sendEarlyRequests();
  Promise.all([import('./frame/frame'), texts(chosenLanguage() ?? fallbackLanguage)]).catch(
    () => undefined,
  );
}
const reloadedAt = 'vandrel.start.reloadedAt';
/**
 * Reloads the page if a new release has replaced its files. If that fails again within a minute,
 * the error is shown.
 */
function isMended(error: unknown): boolean {
  const now = Date.now();
  if (!isNewReleaseError(error) || now - Number(sessionStorage.getItem(reloadedAt)) < 60_000)
    return false;
  sessionStorage.setItem(reloadedAt, `${now}`);
  location.reload();
  return true;
}

open().catch((error) => {
  if (isMended(error)) return;
  showStartFailure(error);
  hideSplashScreenNow();
});
