import { DeviceProfile } from '@vandrel/framework/device';
import { isQuiet, mustBeShown } from '@vandrel/framework/errors';
import { showMessage } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import { Tracker } from '@vandrel/framework/tracking';
import { documentsAnalytics } from '../analytics';
import { tellGone } from '../data/changes';
import {
  contentsAddress,
  downloadArchive,
  downloadDocument,
  goneAmong,
  isGone,
  type Shelf,
} from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { documentGoneMessage, notDownloadedMessage, someGoneMessage } from '../messages';

type DownloadOrigin = Parameters<typeof documentsAnalytics.download>[2];

/**
 * Downloads one document as it is, or several as an archive. Returns false if the one document was
 * deleted meanwhile, so that its drawer can close.
 */
export function download(
  shelf: Shelf,
  documents: readonly DocumentRecord[],
  from: DownloadOrigin,
): Promise<boolean> {
  documentsAnalytics.download(shelf.view, documents, from);
  const [first] = documents;
  return attempt(shelf, documents, () =>
    first && documents.length === 1
      ? downloadDocument(shelf, first)
      : downloadArchive(shelf, documents),
  );
}

/**
 * Opens the file in a new window. In the mobile app it is downloaded, and the phone opens it with
 * another app.
 */
export function openContents(shelf: Shelf, document: DocumentRecord): Promise<boolean> {
  documentsAnalytics.view(shelf.view, document);
  return attempt(shelf, [document], () =>
    DeviceProfile.isNative
      ? downloadDocument(shelf, document)
      : openOutside(contentsAddress(shelf, document)),
  );
}

async function attempt(
  shelf: Shelf,
  documents: readonly DocumentRecord[],
  work: () => Promise<unknown>,
): Promise<boolean> {
  try {
    await work();
    return true;
  } catch (error) {
    const isOne = documents.length === 1;
    // One deleted document makes the whole archive fail, and the error doesn't say which one it is.
    const gone = isGone(error) ? await (isOne ? documents : goneAmong(shelf, documents)) : [];
    if (gone.length > 0) {
      const ids = gone.map(({ id }) => id);
      const names = gone.map(({ fullName }) => fullName);
      tellGone(shelf.view, ids);
      await showMessage(isOne ? documentGoneMessage(names[0]!) : someGoneMessage(names));
      return !isOne;
    }
    tellNotDownloaded(error);
    return true;
  }
}

/** Shows why the download failed. Throws errors again that the user doesn't have to know of. */
export function tellNotDownloaded(error: unknown): void {
  if (!mustBeShown(error)) throw error;
  if (!isQuiet(error)) Tracker.errors.log(error);
  // The download may have taken a while, so the message must not take the focus from what the user
  // does by now.
  void showMessage(notDownloadedMessage(error), { isUnasked: true });
}
