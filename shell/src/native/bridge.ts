import { nativeBridge } from '@vandrel/framework/native-bridge';

/** The phone says only once that its plugins can be used, so this has to listen before anything is fetched. */
export const whenBridgeReady = () =>
  nativeBridge() && new Promise((resolve) => document.addEventListener('deviceready', resolve, { once: true }));

/** The phone's splash screen would lie over whatever the page has to say before the sign-in shows, and after the sign-out. */
export function hideSplashScreenNow(): void {
  const { splashscreen, plugins } = nativeBridge() ?? {};
  (splashscreen ?? plugins?.SplashScreen)?.hide();
}
