import { logAndSwallow } from '@vandrel/framework/errors';
import { openOutside } from '@vandrel/framework/open-outside';
import { Tracker } from '@vandrel/framework/tracking';
import { hideSplashScreenNow } from './bridge';
import { openFullPageDialog } from './full-page-dialog';
import { isOfPortal } from './links';

let currentDialog: { close(): void } | undefined;

/**
 * Shows a page that users may need before the sign-in, for example to unlock their account.
 * Resolves when the page is finished or closed.
 */
export async function showLinkedPage(address: URL): Promise<void> {
  if (currentDialog)
    Tracker.events.fire('Replace universal link', { label: 'Deep Link', category: 'Replace' });
  currentDialog?.close();
  const frame: { current: HTMLIFrameElement | null } = { current: null };
  const page = (
    <iframe
      ref={frame}
      className="deeplink"
      title={address.hostname}
      src={address.href}
      sandbox="allow-same-origin allow-forms allow-scripts allow-popups"
    />
  );
  const dialog = openFullPageDialog({
    name: 'deeplink',
    title: address.hostname,
    isForPage: true,
    children: page,
  });
  currentDialog = dialog;
  hideSplashScreenNow();
  const onMessage = ({ data, source, origin }: MessageEvent) => {
    const isFromPage = frame.current !== null && source === frame.current.contentWindow;
    if (!isFromPage || !isOfPortal(new URL(origin))) return;
    if (data === 'proceed') dialog.close();
    else if (typeof data === 'string' && data.startsWith('open:'))
      openOutside(data.slice('open:'.length), '_system').catch(
        logAndSwallow('A linked page has asked for an address that does not open.'),
      );
  };
  addEventListener('message', onMessage);
  await dialog.closePromise;
  removeEventListener('message', onMessage);
  if (currentDialog === dialog) currentDialog = undefined;
}
