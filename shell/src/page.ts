import '@vandrel/zarnet/styles/base.css';
import { drawPageGlyphs } from '@vandrel/zarnet/page-glyphs';
import './start/start.css';
import { loginShown, renderComplete } from './login/web-login';
import { nativeBridge, whenBridgeReady } from './native/bridge';
import { trackStart } from './start/page-tracking';
import { callJsonPaths } from './start/start-up';
import { installTrustedTypes } from './start/trusted-types';

installTrustedTypes();
drawPageGlyphs();
trackStart();

/** Somebody is about to type: the frame's code waits until the page has nothing else to do. */
const idle = () => new Promise((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 200)));

const frame = () => import('./frame/frame');

/** Only the phone app's web view has a bridge, and only there the phone's own road begins. */
const bridgeReady = nativeBridge() && whenBridgeReady();
const readPaths = async () => (bridgeReady ? (await import('./native/phone-start')).startOnPhone(bridgeReady) : callJsonPaths());

/** From the first question to the server to the frame, with the sign-in between them where it is needed. */
export async function start(): Promise<void> {
  const paths = await readPaths();
  if (!paths) return;
  const signedIn = renderComplete();
  const fetchParts = () => Promise.all([paths.readRegistry(), frame()]);
  await Promise.race([signedIn, loginShown.then(idle)]);
  const [, { showFrame }] = await fetchParts().catch(async () => {
    // Whoever is typing is not disturbed: what has not come may come when it is needed.
    await signedIn;
    return fetchParts();
  });
  showFrame(signedIn);
}
