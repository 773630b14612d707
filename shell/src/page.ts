import '@vandrel/zarnet/styles/base.css';
import './start/start.css';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { drawPageGlyphs } from '@vandrel/zarnet/page-glyphs';
import { brandName } from './frame/brand';
import { listenForHelpRequests } from './help/help';
import { loginShownPromise, renderComplete } from './login/web-login';
import { clearInertCarets } from './start/inert-carets';
import { trackPlugins, trackStart } from './start/page-tracking';
import { callJsonPaths, type RegistryReader } from './start/start-up';
import { addStoreBanner } from './start/store-banner';
import { followTranslators } from './start/translated-texts';
import { installTrustedTypes } from './start/trusted-types';
import { texts } from './texts/texts';

installTrustedTypes();
drawPageGlyphs();
document.title = brandName;
addStoreBanner();
trackStart();
listenForHelpRequests();
clearInertCarets();
followTranslators();

/** Resolves when the browser is idle. Until then, the user may be typing. */
const whenIdle = () =>
  new Promise((resolve) =>
    'requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 200),
  );
void whenIdle().then(trackPlugins);

async function fetchFrame() {
  const locale = inject(LocaleService);
  locale.addTranslationPath(texts);
  const [frame] = await Promise.all([import('./frame/frame'), locale.ready()]);
  return frame;
}

/** Returns undefined if this browser isn't supported. Another page is then loading. */
async function readSettings(bridgeReady?: Promise<unknown>): Promise<RegistryReader | undefined> {
  if (!bridgeReady) return callJsonPaths();
  const { startOnPhone } = await import('./native/phone-start');
  return startOnPhone(bridgeReady);
}

/**
 * Starts the portal: it reads the server's settings, shows the sign-in form if needed, and then the
 * frame. The phone app starts in another way; `bridgeReady` is only set there.
 */
export async function start(bridgeReady?: Promise<unknown>): Promise<void> {
  const settings = await readSettings(bridgeReady);
  if (!settings) return;
  const signedIn = renderComplete();
  const fetchFrameAndRegistry = async () => {
    const [frame] = await Promise.all([fetchFrame(), settings.readRegistry()]);
    return frame;
  };
  await Promise.race([signedIn, loginShownPromise.then(whenIdle)]);
  const { showFrame } = await fetchFrameAndRegistry().catch(async () => {
    // Waits for the sign-in, because an error message would disturb the user while typing. Then it
    // tries again.
    await signedIn;
    return fetchFrameAndRegistry();
  });
  showFrame(signedIn);
  // Loads the other manifests while the user is typing. The first view doesn't need them.
  void loginShownPromise
    .then(whenIdle)
    .then(() => import('./manifests'))
    .catch(() => undefined);
}
