import { pageCookie } from '@vandrel/core/page-cookie';
import { broadcast } from '@vandrel/framework/eventing';
import { pageVariables } from '@vandrel/framework/page';
import { delay } from 'es-toolkit';
import { forgetSignIn, signInCookieName } from '../login/web-login';
import { callJsonPaths, type RegistryReader } from '../start/start-up';
import { connectPhone } from './connect';
import { getAppVersion, nativeDeviceInfo } from './device';
import { addInNativeFeatureSwitches } from './feature-switches';
import { preparePhonePage, showOfflineNotification } from './phone-page';
import { phoneRequestHeaders, phoneServerAddress } from './phone-server';
import { declareJsonPathsReady, whenJsonPathsReady } from './readiness';

/** In the session storage, which ends with the app: a page that is loaded anew, in another language or for another user, goes on. */
const signedInAs = 'vandrel.app.native.isSignedIn';

/** The start in the phone app: it waits for the phone and for a network. Each run of the app begins with a sign-in. */
export async function startOnPhone(bridgeReady: Promise<unknown>): Promise<RegistryReader | undefined> {
  pageVariables.publish({ whenJsonPathsReady });
  preparePhonePage();
  const isSignedIn = sessionStorage.getItem(signedInAs) === 'true';
  addEventListener('pagehide', () => sessionStorage.setItem(signedInAs, String(pageCookie(signInCookieName) !== undefined)));
  await connectPhone(bridgeReady);
  if (!isSignedIn) logoutVandrelNativeUser();
  void getAppVersion();
  void nativeDeviceInfo();
  const isOnline = navigator.onLine;
  await delay(0);
  return isOnline ? readPaths(isSignedIn) : onNetworkPresent(isSignedIn);
}

async function readPaths(isSignedIn: boolean) {
  const paths = await callJsonPaths(phoneServerAddress(), phoneRequestHeaders);
  addInNativeFeatureSwitches();
  // The earlier session is ending; its answer may come later than the question whether to sign in.
  if (!isSignedIn) forgetSignIn();
  declareJsonPathsReady();
  return paths;
}

async function onNetworkPresent(isSignedIn: boolean) {
  showOfflineNotification(true);
  await new Promise((resolve) => window.addEventListener('online', resolve, { once: true }));
  try {
    return await readPaths(isSignedIn);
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

let ending: XMLHttpRequest | undefined;
/** Whoever signs in keeps their session: the late end of the earlier one would take its cookies away. */
export const abortEarlierLogout = () => ending?.abort();

/** Ends the server's session of an earlier run of the app. Nobody waits for it. */
export function logoutVandrelNativeUser(callbacks: Partial<Record<Outcome, () => void>> = {}): void {
  pageVariables.publish({ logoutUserCall: 'started' });
  const request = new XMLHttpRequest();
  ending = request;
  request.open('GET', `${phoneServerAddress()}/loginLite-rem/logout.do`);
  request.withCredentials = true;
  for (const [name, value] of Object.entries(phoneRequestHeaders)) request.setRequestHeader(name, value);
  for (const outcome of ['load', 'error', 'abort'] as const) {
    request.addEventListener(outcome, () => {
      pageVariables.publish({ logoutUserCall: outcome });
      broadcast('VANDREL_NATIVE_USER_LOGOUT', outcome);
      callbacks[outcome]?.();
    });
  }
  request.send();
}
