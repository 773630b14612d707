import { chosenLanguage, fallbackLanguage } from '@vandrel/framework/language';
import { hideSplashScreenNow, whenBridgeReady } from './native/bridge';
import { sendEarlyRequests } from './start/early-requests';
import { isNewReleaseError } from './start/import-whole';
import { showStartFailure } from './start/start-failure';
import { texts } from './texts/texts';

const bridgeReady = whenBridgeReady();

/** Tested with the newest browser feature that the portal needs. */
const needsPolyfills = !CSS.supports('selector(:state(any))');

async function open() {
  if (needsPolyfills) {
    const { addPolyfills } = await import('./start/older-browsers');
    addPolyfills();
  }
  const { start } = await import('./page');
  await start(bridgeReady);
}

// This cookie means that the user has signed in before and probably needs no form. So the frame and
// its data are loaded at the same time as the page.
if (document.cookie.includes('_vdxlandinglogin=')) {
  if (!bridgeReady) sendEarlyRequests();
  Promise.all([import('./frame/frame'), texts(chosenLanguage() ?? fallbackLanguage)]).catch(
    () => undefined,
  );
}

const reloadTimeKey = 'vandrel.start.reloadedAt';
const minute = 60_000;

/**
 * Reloads the page if a new release has replaced its files. Returns false for other errors, and if
 * the page was already reloaded within the last minute.
 */
function reloadForNewRelease(error: unknown): boolean {
  if (!isNewReleaseError(error)) return false;
  const now = Date.now();
  const lastReload = Number(sessionStorage.getItem(reloadTimeKey));
  if (now - lastReload < minute) return false;
  sessionStorage.setItem(reloadTimeKey, `${now}`);
  location.reload();
  return true;
}

open().catch((error) => {
  const isReloading = reloadForNewRelease(error);
  if (isReloading) return;
  showStartFailure(error);
  hideSplashScreenNow();
});
