import { pageVariables } from '@vandrel/framework/page';

/** What the phone app puts into the page, as `nativeBridge`, before any of its scripts run. Each plugin may be missing. */
export interface NativeBridge {
  /** Page objects that plugins have replaced by their own, under their names. */
  replaced?: Record<string, unknown>;
  splashscreen?: { hide(): void };
  appVersion?: { getVersionNumber(): Promise<string>; getVersionCode(): Promise<string | number> };
  deviceInformation?: { get(): Promise<{ model?: string; manufacturer?: string }> };
}

/** There is none in a browser. */
export const nativeBridge = () => pageVariables.get<NativeBridge>('nativeBridge');

/** The phone says only once that its plugins can be used, so this has to listen before anything is fetched. */
export const whenBridgeReady = () =>
  nativeBridge() && new Promise((resolve) => document.addEventListener('deviceready', resolve, { once: true }));
