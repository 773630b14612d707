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

/**
 * The key in the session storage, which is cleared when the app closes. After a reload, for example
 * for another language, the user stays signed in.
 */
const isSignedInKey = 'vandrel.app.native.isSignedIn';

/**
 * Starts the portal in the phone app. It waits for the phone and a network connection. Each start
 * of the app requires a new sign-in.
 */
export async function startOnPhone(
  bridgeReady: Promise<unknown>,
): Promise<RegistryReader | undefined> {
  pageVariables.publish({ whenJsonPathsReady });
  preparePhonePage();
  const isSignedIn = sessionStorage.getItem(isSignedInKey) === 'true';
  addEventListener('pagehide', () => {
    const hasCookie = pageCookie(signInCookieName) !== undefined;
    sessionStorage.setItem(isSignedInKey, String(hasCookie));
  });
  await connectPhone(bridgeReady);
  if (!isSignedIn) logoutVandrelNativeUser();
  void getAppVersion();
  void nativeDeviceInfo();
  const isOnline = navigator.onLine;
  await delay(0);
  return isOnline ? readSettings(isSignedIn) : readSettingsWhenOnline(isSignedIn);
}

async function readSettings(isSignedIn: boolean) {
  const settings = await callJsonPaths(phoneServerAddress(), phoneRequestHeaders);
  addInNativeFeatureSwitches();
  // Deletes the cookies now, because the response of the logout may arrive after the check whether
  // a sign-in is needed.
  if (!isSignedIn) forgetSignIn();
  declareJsonPathsReady();
  return settings;
}

async function readSettingsWhenOnline(isSignedIn: boolean) {
  showOfflineNotification(true);
  await new Promise((resolve) => window.addEventListener('online', resolve, { once: true }));
  try {
    return await readSettings(isSignedIn);
  } catch (error) {
    console.error('Error in callJsonPaths (onNetworkPresent):', error);
    // Also continues after an error. Code that waits for the services then gets their error instead
    // of waiting forever.
    declareJsonPathsReady();
    throw error;
  } finally {
    showOfflineNotification(false);
  }
}

type Outcome = 'load' | 'error' | 'abort';

let logoutRequest: XMLHttpRequest | undefined;
/**
 * Cancels the logout of the previous session. A late response would delete the cookies of the new
 * one.
 */
export const abortEarlierLogout = () => logoutRequest?.abort();

/** Ends the server session of the previous run of the app. Nothing waits for the response. */
export function logoutVandrelNativeUser(
  callbacks: Partial<Record<Outcome, () => void>> = {},
): void {
  pageVariables.publish({ logoutUserCall: 'started' });
  const request = new XMLHttpRequest();
  logoutRequest = request;
  request.open('GET', `${phoneServerAddress()}/loginLite-rem/logout.do`);
  request.withCredentials = true;
  for (const [name, value] of Object.entries(phoneRequestHeaders))
    request.setRequestHeader(name, value);
  for (const outcome of ['load', 'error', 'abort'] as const) {
    request.addEventListener(outcome, () => {
      pageVariables.publish({ logoutUserCall: outcome });
      broadcast('VANDREL_NATIVE_USER_LOGOUT', outcome);
      callbacks[outcome]?.();
    });
  }
  request.send();
}
