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
import { callJsonPaths } from './start/start-up';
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

/** Waits until the browser is idle, because the user is about to type. */
const idle = () =>
  new Promise((resolve) =>
    'requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 200),
  );
void idle().then(trackPlugins);

async function fetchFrame() {
  const locale = inject(LocaleService);
  locale.addTranslationPath(texts);
  const [frame] = await Promise.all([import('./frame/frame'), locale.ready()]);
  return frame;
}

/**
 * Starts the portal: it reads the server's settings, shows the sign-in form if needed, and then the
 * frame. The phone app starts in another way; `bridgeReady` is only set there.
 */
export async function start(bridgeReady?: Promise<unknown>): Promise<void> {
  const paths = await (bridgeReady
    ? (await import('./native/phone-start')).startOnPhone(bridgeReady)
    : callJsonPaths());
  if (!paths) return;
  const signedIn = renderComplete();
  const fetchParts = () => Promise.all([paths.readRegistry(), fetchFrame()]);
  await Promise.race([signedIn, loginShownPromise.then(idle)]);
  const [, { showFrame }] = await fetchParts().catch(async () => {
    // Waits for the sign-in, because an error message would disturb the user while typing. Then it
    // tries again.
    await signedIn;
    return fetchParts();
  });
  showFrame(signedIn);
  // Loads the other manifests while the user is typing. The first view doesn't need them.
  void loginShownPromise
    .then(idle)
    .then(() => import('./manifests'))
    .catch(() => undefined);
}
