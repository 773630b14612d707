import { pageVariables } from '@vandrel/framework/page';

/** Tells services that a request comes from the phone app. */
export const phoneRequestHeaders = { 'X-vndl-native': 'true' };

/** The test servers that the build allows. Passwords are never sent to any other address. */
export const testServers = (): readonly string[] =>
  (import.meta.env.VITE_PHONE_SERVERS ?? '').split(/\s+/).filter(Boolean);

/** The key in the session storage, which is cleared when the app closes. */
const chosenServerKey = 'vandrel.app.native.testServer';

/** Reloads the page with another server. Without an address, it uses the default one. */
export function changeServer(address = ''): void {
  sessionStorage.setItem(chosenServerKey, address);
  location.reload();
}

/**
 * Returns the address of the services before the registry is loaded. The app can contain its own
 * pages, so the page's address isn't enough.
 */
export const phoneServerAddress = (): string =>
  testServers().find((address) => address === sessionStorage.getItem(chosenServerKey)) ??
  pageVariables.get<string>('initialVandrelRemoteServer') ??
  '';
export const portalUrl = () => new URL(phoneServerAddress(), location.href);
