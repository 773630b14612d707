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

/** Somebody is about to type: the frame's code waits until the page has nothing else to do. */
const idle = () => new Promise((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 200)));
void idle().then(trackPlugins);

/** The frame draws with its words in hand. */
async function fetchFrame() {
  const locale = inject(LocaleService);
  locale.addTranslationPath(texts);
  const [frame] = await Promise.all([import('./frame/frame'), locale.ready()]);
  return frame;
}

/**
 * From the first question to the server to the frame, with the sign-in between them where it is needed. Only the phone app's web
 * view has a bridge, and with it a road of its own.
 */
export async function start(bridgeReady?: Promise<unknown>): Promise<void> {
  const paths = await (bridgeReady ? (await import('./native/phone-start')).startOnPhone(bridgeReady) : callJsonPaths());
  if (!paths) return;
  const signedIn = renderComplete();
  const fetchParts = () => Promise.all([paths.readRegistry(), fetchFrame()]);
  await Promise.race([signedIn, loginShownPromise.then(idle)]);
  const [, { showFrame }] = await fetchParts().catch(async () => {
    // Whoever is typing is not disturbed: what has not come may come when it is needed.
    await signedIn;
    return fetchParts();
  });
  showFrame(signedIn);
  // Whoever types leaves time for what the first view does without.
  void loginShownPromise
    .then(idle)
    .then(() => import('./manifests'))
    .catch(() => undefined);
}
