import { pageVariables } from '@vandrel/framework/page';

/** Tells the services that the phone app asks. */
export const phoneRequestHeaders = { 'X-vndl-native': 'true' };

/** Those of test environments, as the build names them. Nobody's password goes to any other address. */
export const testServers = (): readonly string[] => (import.meta.env.VITE_PHONE_SERVERS ?? '').split(/\s+/).filter(Boolean);

/** In the session storage, which ends with the app. */
const chosenServer = 'vandrel.app.native.testServer';

/** The page starts anew with its services; with nothing, with the usual ones. */
export function changeServer(address = ''): void {
  sessionStorage.setItem(chosenServer, address);
  location.reload();
}

/** Where the services are before the page knows the registry: the app may have brought its pages along. */
export const phoneServerAddress = (): string =>
  testServers().find((address) => address === sessionStorage.getItem(chosenServer)) ??
  pageVariables.get<string>('initialVandrelRemoteServer') ??
  '';
export const portalUrl = () => new URL(phoneServerAddress(), location.href);
