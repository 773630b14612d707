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

/** In the name of each host on which the portal's application is. */
const applicationHost = 'tovlik';

const { promise: settled, resolve: settle } = promiseWithResolvers();
/** When the link that has opened the app has been seen to, if there is one: the sign-in waits for that. */
export const whenLaunchLinkHandled = (): Promise<void> => settled;

/** For the whole run of the app: links and shortcuts also come while somebody works. */
export function listenForLinks(): void {
  // The phone tells of a link that has opened the app as soon as somebody listens. None after two turns: there is none.
  let wait = setTimeout(() => {
    wait = setTimeout(settle);
  });
  const follow = async (url: string, hash: string) => {
    const address = URL.canParse(url) ? new URL(url) : undefined;
    const leadsIn = address !== undefined && isApplication(address);
    if (!address || !(leadsIn || isOfPortal(address))) return logger.warn('A link that leads elsewhere is not followed.');
    clearTimeout(wait);
    if (leadsIn) await openApplication(hash);
    // Also one that can't be shown lets people sign in.
    else await import('./linked-page').then((page) => page.showLinkedPage(address)).catch(logAndSwallow('A linked page did not open.'));
    settle();
  };
  const { plugins, universalLinks } = nativeBridge() ?? {};
  if (plugins?.App) plugins.App.addListener('appUrlOpen', ({ url }) => void follow(url, url.replace(/^[^#]*#?/, '')));
  else universalLinks?.subscribe(({ url, hash }) => void follow(url, hash));

  const handler = ({ userInfo }: ShortcutActivity) => void openApplication(queryOf(userInfo?.shortcutData ?? {}));
  void settled
    .then(() => inject(PluginManager).firePluginEvent('siriShortcuts.registerActivityCallback', { handler }, true))
    .catch(() => undefined);
}

const isApplication = ({ hostname, host, pathname }: URL) =>
  hostname.includes(applicationHost) || (host === location.host && pathname === location.pathname);

export function isOfPortal({ protocol, hostname }: URL): boolean {
  const own = portalUrl();
  const domain = import.meta.env.PORTAL_DOMAIN || own.hostname;
  return (protocol === 'https:' || protocol === own.protocol) && `.${hostname}`.endsWith(`.${domain}`);
}

/** The page's start reads it, or whoever follows its address by then. A link to nothing leaves people where they are. */
async function openApplication(hash: string): Promise<void> {
  const query = hash.replace(/^\?/, '');
  if (!query) return;
  // A phone that it wakes first signs out whoever has been away for too long. They come to it by their next sign-in.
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

/** What a shortcut has been stored with, as the address of a place. */
export function queryOf(data: Record<string, unknown>): string {
  const given = Object.entries(data).filter(([, value]) => value !== undefined);
  return given.map(([key, value]) => `${key}=${written(key, value)}`).join('&');
}

function written(key: string, value: unknown): string {
  if (Array.isArray(value)) return value.map(encodeURIComponent).join(`&${key}=`);
  if (value instanceof Date) return value.toISOString();
  return encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : `${value}`);
}
