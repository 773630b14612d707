import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { nativeBridge, type ShortcutActivity } from '@vandrel/framework/native-bridge';
import { PluginManager } from '@vandrel/framework/plugins';
import { delay } from 'es-toolkit';
import { LogoutStatus } from '../session/logout-status';
import { portalUrl } from './phone-server';

const logger = Logger.get('vandrel.app.native.links');

/** The hosts of the portal's application contain this text. */
const applicationHost = 'tovlik';

const launchLink = promiseWithResolvers();
/**
 * Resolves when the link that opened the app has been handled, or if there was none. The sign-in
 * waits for this.
 */
export const whenLaunchLinkHandled = (): Promise<void> => launchLink.promise;

/** Handles links and shortcuts as long as the app runs. */
export function listenForLinks(): void {
  // If a link has opened the app, the phone reports it as soon as there is a listener. If nothing
  // happens within two turns, there was no link.
  let timer = setTimeout(() => {
    timer = setTimeout(launchLink.resolve);
  });
  const openLink = async (url: string, hash: string) => {
    const address = URL.canParse(url) ? new URL(url) : undefined;
    const opensApplication = address !== undefined && isApplication(address);
    if (!address || !(opensApplication || isOfPortal(address)))
      return logger.warn('A link to another site was ignored.');
    clearTimeout(timer);
    if (opensApplication) await openApplication(hash);
    else await openPage(address);
    launchLink.resolve();
  };
  const { plugins, universalLinks } = nativeBridge() ?? {};
  if (plugins?.App)
    plugins.App.addListener(
      'appUrlOpen',
      ({ url }) => void openLink(url, url.replace(/^[^#]*#?/, '')),
    );
  else universalLinks?.subscribe(({ url, hash }) => void openLink(url, hash));

  const handler = ({ userInfo }: ShortcutActivity) =>
    void openApplication(queryOf(userInfo?.shortcutData ?? {}));
  void launchLink.promise
    .then(() =>
      inject(PluginManager).firePluginEvent(
        'siriShortcuts.registerActivityCallback',
        { handler },
        { quiet: true },
      ),
    )
    .catch(() => undefined);
}

/** If the page can't be shown, the error is only logged, so that the user can still sign in. */
async function openPage(address: URL) {
  await import('./linked-page')
    .then((page) => page.showLinkedPage(address))
    .catch(logAndSwallow('A linked page did not open.'));
}

const isApplication = ({ hostname, host, pathname }: URL) =>
  hostname.includes(applicationHost) || (host === location.host && pathname === location.pathname);

export function isOfPortal({ protocol, hostname }: URL): boolean {
  const portal = portalUrl();
  const domain = import.meta.env.PORTAL_DOMAIN || portal.hostname;
  const isSecure = protocol === 'https:' || protocol === portal.protocol;
  return isSecure && `.${hostname}`.endsWith(`.${domain}`);
}

/** Opens an application by changing the URL hash. A link without a query does nothing. */
async function openApplication(hash: string): Promise<void> {
  const query = hash.replace(/^\?/, '');
  if (!query) return;
  // When the app wakes up, users who were away for too long are signed out first. The link is then
  // opened after their next sign-in.
  await delay(0);
  const { ending } = inject(LogoutStatus);
  if (!ending) {
    location.hash = `?${query}`;
    return;
  }
  await ending;
  history.replaceState(null, '', `#?${query}`);
  location.reload();
}

/** Converts the stored data of a shortcut to a URL query. */
export function queryOf(data: Record<string, unknown>): string {
  const entries = Object.entries(data).filter(([, value]) => value !== undefined);
  return entries.map(([key, value]) => `${key}=${encodeValue(key, value)}`).join('&');
}

/** A list becomes several parameters with the same key. */
function encodeValue(key: string, value: unknown): string {
  if (Array.isArray(value)) return value.map(encodeURIComponent).join(`&${key}=`);
  if (value instanceof Date) return value.toISOString();
  return encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : `${value}`);
}
