import { error, ignore } from '@vandrel/core/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { saveFrom } from '@vandrel/framework/save-file';
import { isOurs } from '@vandrel/framework/transfer';
import { quon } from '@vandrel/quon/quon';
import { type Attachment, type Communication, fileNameIn } from '../inbox/communication';

const appHash = '#?app=';

/**
 * Opens the link of a message. It leads to another site, or to a place in the portal, which the
 * link describes by an application id and further address parameters.
 */
export function followMessageLink({
  link,
  linkType,
}: Pick<Communication, 'link' | 'linkType'>): void {
  if (linkType === 'EXTERNAL') {
    if (!link) return;
    const withoutScheme = link.replace(/^https?:\/\//i, '');
    openOutside(`https://${withoutScheme}`).catch((reason) => quon.tracker.error(reason));
    return;
  }
  if (!link) throw error('Link is empty', ignore());
  if (/^https?:/i.test(link)) throw error('It is not a valid internal link', ignore());
  const place = link.replaceAll(appHash, '');
  quon.tracker.event('Trying to open the link', { link, linkType });
  location.hash = appHash + (isSingleValue(place) ? encodeURIComponent(place) : place);
}

export function linkedAppName({
  link = '',
  linkType,
}: Pick<Communication, 'link' | 'linkType'>): string | undefined {
  if (linkType === 'EXTERNAL') return undefined;
  const place = link.replaceAll(appHash, '');
  const id = new URLSearchParams(`app=${place}`).get('app');
  const state = inject(GlobalStateService);
  const app = state.getAvailable('app', state.getComingState()).find((one) => one.id === id);
  return app?.i18n?.[inject(LocaleService).getLocaleId()]?.name ?? app?.name;
}

/** True if the text is a single value. Otherwise it contains further address parameters. */
function isSingleValue(text: string): boolean {
  try {
    return encodeURIComponent(decodeURIComponent(text)) === text;
  } catch {
    return true;
  }
}

export function download({ link }: Attachment): Promise<void> {
  const { href: url } = new URL(link, location.href);
  // The file storage accepts requests from every site, but only without cookies.
  const request = quon.data.createRequest({
    url,
    responseType: 'blob',
    withCredentials: isOurs(url),
  });
  return saveFrom(fileNameIn(link), url, () => quon.data.rest<Blob>(request));
}
