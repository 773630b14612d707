import { DeviceProfile } from '../device/device';
import { IllegalArgumentError, namedError } from '../errors/errors';
import { VandrelMessage } from '../messages/messages';

export type WindowTarget = '_blank' | '_system' | '_self';

/** A small window over ours, in pixels, such as one to sign in. */
export interface SmallWindow {
  name: string;
  width: number;
  height: number;
}

let leave: () => PromiseLike<unknown> = async () => undefined;
/** Whoever hosts the page asks for unsaved work before another site takes its place. A rejection keeps the user here. */
export function askBeforeLeaving(ask: () => PromiseLike<unknown>): void {
  leave = ask;
}

/**
 * The one way to another site: web addresses only, and the page that opens cannot reach back into ours. It rejects when the
 * browser blocks the window. A window must open at the click itself, so an address that is still on its way comes as a promise.
 */
export async function openOutside(address: string | Promise<string>, target: WindowTarget | SmallWindow = '_blank'): Promise<unknown> {
  const small = typeof target === 'object' ? target : undefined;
  if (DeviceProfile.isNative) {
    // The phone app answers `open` itself: "_system" is the phone's own browser, anything else opens within the app. Only the latter
    // gives a window back.
    const opened = window.open(webAddress(await address), small ? '_system' : `${target}`, 'location=no');
    // The page lay under it, and was never hidden: whoever looks again on a return looks now.
    opened?.addEventListener('exit', () => document.dispatchEvent(new Event('visibilitychange')));
    return opened;
  }
  if (target === '_self') {
    const next = webAddress(await address);
    await leave();
    return location.assign(next);
  }
  const ready = typeof address === 'string' ? webAddress(address) : undefined;
  // With its address, where that is here: a tab whose document is to be saved, not shown, closes by itself then.
  const opened = mustOpen(small ? window.open(ready ?? '', small.name, centered(small)) : window.open(ready ?? '', '_blank'));
  // Not by the feature "noopener": it would hide whether the window was blocked.
  opened.opener = null;
  if (small) opened.focus();
  if (ready) return opened;
  try {
    opened.location.replace(webAddress(await address));
  } catch (error) {
    opened.close();
    throw error;
  }
  return opened;
}

export const WindowOpener = { open: openOutside };

/**
 * Loads our own page anew, `at` another place in it or where it stands: what a user may do is known from the start, and only a new page
 * knows of a change everywhere. Rejects when they stay with their unsaved work; the browser doesn’t ask as well.
 */
export async function reloadPage(at = location.hash): Promise<void> {
  await leave();
  history.replaceState(null, '', at || location.href);
  location.reload();
}

/** Over the middle of our own window, also where that is enlarged. */
function centered({ width, height }: SmallWindow): string {
  const zoom = innerWidth / screen.availWidth || 1;
  const left = (innerWidth - width) / 2 / zoom + screenX;
  const top = (innerHeight - height) / 2 / zoom + screenY;
  return `scrollbars=yes,width=${width / zoom},height=${height / zoom},top=${top},left=${left}`;
}

/** Documents of our own begin with a slash. What people write often lacks its beginning: "meet.example/a". */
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
/** For who writes one: whether it will ever open. */
export const isWebAddress = (text: string): boolean => addressIn(text) !== undefined;

function mustOpen(opened: Window | null): Window {
  if (opened) return opened;
  const message = new VandrelMessage(undefined, 'qel.core.window.blockedText', 'ERROR', [], 'qel.core.window.blocked');
  throw namedError('WindowBlockedError', 'The browser has blocked the window.', { messageGroup: { messages: [message] } });
}
