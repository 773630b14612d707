import { broadcast } from '@vandrel/framework/eventing';
import { pageVariables } from '@vandrel/framework/page';
import { forgetSignIn } from '../login/web-login';
import { callJsonPaths, type Paths } from '../start/start-up';
import { getAppVersion, nativeDeviceInfo } from './device';
import { addInNativeFeatureSwitches } from './feature-switches';
import { preparePhonePage, showOfflineNotification } from './phone-page';
import { declareJsonPathsReady, whenJsonPathsReady } from './readiness';

const header = { 'X-vndl-native': 'true' };
/** Where the services are before the page knows the registry: the app may have brought its pages along. */
const server = () => pageVariables.get<string>('initialVandrelRemoteServer') ?? '';

/** The start in the phone app: it waits for the phone and for a network, and always begins with a sign-in. */
export async function startOnPhone(bridgeReady: Promise<unknown>): Promise<Paths | undefined> {
  pageVariables.publish({ whenJsonPathsReady });
  preparePhonePage();
  await bridgeReady;
  logoutVandrelNativeUser();
  void getAppVersion();
  void nativeDeviceInfo();
  const isOnline = navigator.onLine;
  await new Promise((resolve) => setTimeout(resolve));
  return isOnline ? readPaths() : onNetworkPresent();
}

async function readPaths() {
  const paths = await callJsonPaths(server(), header);
  addInNativeFeatureSwitches();
  // The earlier session is ending; its answer may come later than the question whether to sign in.
  forgetSignIn();
  declareJsonPathsReady();
  return paths;
}

async function onNetworkPresent() {
  showOfflineNotification(true);
  await new Promise((resolve) => window.addEventListener('online', resolve, { once: true }));
  try {
    return await readPaths();
  } catch (error) {
    console.error('Error in callJsonPaths (onNetworkPresent):', error);
    // Whoever waits for the services must meet their failure, not wait for ever.
    declareJsonPathsReady();
    throw error;
  } finally {
    showOfflineNotification(false);
  }
}

type Outcome = 'load' | 'error' | 'abort';

/** Ends the server's session of an earlier run of the app. Nobody waits for it. */
export function logoutVandrelNativeUser(callbacks: Partial<Record<Outcome, () => void>> = {}): void {
  pageVariables.publish({ logoutUserCall: 'started' });
  const request = new XMLHttpRequest();
  request.open('GET', `${server()}/loginLite-rem/logout.do`);
  request.withCredentials = true;
  for (const [name, value] of Object.entries(header)) request.setRequestHeader(name, value);
  for (const outcome of ['load', 'error', 'abort'] as const) {
    request.addEventListener(outcome, () => {
      pageVariables.publish({ logoutUserCall: outcome });
      broadcast('VANDREL_NATIVE_USER_LOGOUT', outcome);
      callbacks[outcome]?.();
    });
  }
  // Its answer takes the session's cookies away, and must not come after a new sign-in has set them.
  document.addEventListener('submit', () => request.abort(), { capture: true, once: true });
  request.send();
}
