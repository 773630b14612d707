import { nativeBridge } from '@vandrel/framework/native-bridge';

/**
 * Resolves when the phone's plugins can be used. The event is fired only once, so call this before
 * any request.
 */
export const whenBridgeReady = () =>
  nativeBridge() &&
  new Promise((resolve) => document.addEventListener('deviceready', resolve, { once: true }));

/**
 * Hides the splash screen. Otherwise it would cover messages before the sign-in and after signing
 * out.
 */
export function hideSplashScreenNow(): void {
  const { splashscreen, plugins } = nativeBridge() ?? {};
  (splashscreen ?? plugins?.SplashScreen)?.hide();
}
