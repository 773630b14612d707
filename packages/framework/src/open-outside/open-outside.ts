import { DeviceProfile } from '../device/device';
import { IllegalArgumentError, namedError } from '../errors/errors';
import { VandrelMessage } from '../messages/messages';

export type WindowTarget = '_blank' | '_system' | '_self';

/** A small window above the page, such as one for a sign-in. Its size is in pixels. */
export interface SmallWindow {
  name: string;
  width: number;
  height: number;
}

let leave: () => PromiseLike<unknown> = async () => undefined;
/**
 * Sets the function that asks about unsaved work before another site replaces the page. If it
 * rejects, the user stays.
 */
export function askBeforeLeaving(ask: () => PromiseLike<unknown>): void {
  leave = ask;
}

/**
 * Opens another site. Always use this function: it only accepts web addresses, and prevents the new
 * page from controlling this one. It rejects if the browser blocks the window. Browsers only allow
 * a new window directly after a click, so pass a promise if the address isn't known yet.
 */
export async function openOutside(
  address: string | Promise<string>,
  target: WindowTarget | SmallWindow = '_blank',
): Promise<unknown> {
  const small = typeof target === 'object' ? target : undefined;
  if (DeviceProfile.isNative) {
    // The phone app handles `open` itself. "_system" opens the phone's own browser and returns no
    // window. Any other target opens inside the app.
    const place = small ? '_system' : `${target}`;
    const opened = window.open(webAddress(await address), place, 'location=no');
    // The page below was never hidden, so the browser sends no event when the user returns to it.
    // This one makes the page refresh its data.
    opened?.addEventListener('exit', () => document.dispatchEvent(new Event('visibilitychange')));
    return opened;
  }
  if (target === '_self') {
    const next = webAddress(await address);
    await leave();
    return location.assign(next);
  }
  const knownAddress = typeof address === 'string' ? webAddress(address) : undefined;
  // If the address is known, it is opened directly. A tab for a file that is downloaded and not
  // shown then closes by itself.
  const newWindow = openWindow(knownAddress ?? '', small);
  // The feature "noopener" can't be used, because `window.open` would then always return null, even
  // if the window isn't blocked.
  newWindow.opener = null;
  if (small) newWindow.focus();
  if (knownAddress) return newWindow;
  try {
    newWindow.location.replace(webAddress(await address));
  } catch (error) {
    newWindow.close();
    throw error;
  }
  return newWindow;
}

export const WindowOpener = { open: openOutside };

/**
 * Loads the portal again, at the current address or at `at`. Use it when the user's rights have
 * changed, because many parts only read them at the start. It rejects if the user stays because of
 * unsaved work. The browser then doesn't ask a second time.
 */
export async function reloadPage(at = location.hash): Promise<void> {
  await leave();
  history.replaceState(null, '', at || location.href);
  location.reload();
}

/**
 * Returns the position and size of a window in the middle of this one. It takes the browser's zoom
 * into account.
 */
function centered({ width, height }: SmallWindow): string {
  const zoom = innerWidth / screen.availWidth || 1;
  const left = (innerWidth - width) / 2 / zoom + screenX;
  const top = (innerHeight - height) / 2 / zoom + screenY;
  return `scrollbars=yes,width=${width / zoom},height=${height / zoom},top=${top},left=${left}`;
}

/**
 * Returns the address as a URL, if it is a web address. The portal's own documents begin with a
 * slash. Users often leave out "https://", as in "meet.example/a".
 */
function addressIn(text: string): URL | undefined {
  const whole = URL.canParse(text) || text.startsWith('/') ? text : `https://${text}`;
  const url = URL.canParse(whole, location.href) ? new URL(whole, location.href) : undefined;
  return url && /^https?:$/.test(url.protocol) ? url : undefined;
}
function webAddress(text: string): string {
  const url = addressIn(text);
  if (!url) throw new IllegalArgumentError('Only web addresses can be opened.');
  return url.href;
}
/**
 * Returns whether `openOutside` can open this address. Use it to check an address that the user
 * enters.
 */
export const isWebAddress = (text: string): boolean => addressIn(text) !== undefined;

/** Throws if the browser blocks the window. */
function openWindow(address: string, small: SmallWindow | undefined): Window {
  const newWindow = small
    ? window.open(address, small.name, centered(small))
    : window.open(address, '_blank');
  if (newWindow) return newWindow;
  const message = new VandrelMessage(
    undefined,
    'qel.core.window.blockedText',
    'ERROR',
    [],
    'qel.core.window.blocked',
  );
  throw namedError('WindowBlockedError', 'The browser has blocked the window.', {
    messageGroup: { messages: [message] },
  });
}
