import { DeviceProfile } from '@vandrel/framework/device';
import { isQuiet, mustBeTold } from '@vandrel/framework/errors';
import { showMessage } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import { Tracker } from '@vandrel/framework/tracking';
import { documentsAnalytics } from '../analytics';
import { tellGone } from '../data/changes';
import { contentsAddress, downloadArchive, downloadDocument, goneAmong, isGone, type Shelf } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { documentGoneMessage, notDownloadedMessage, someGoneMessage } from '../messages';

type From = Parameters<typeof documentsAnalytics.download>[2];

/** One as it is, several in an archive. False where the one has been deleted meanwhile: who has it open leaves it. */
export function download(shelf: Shelf, documents: readonly DocumentRecord[], from: From): Promise<boolean> {
  documentsAnalytics.download(shelf.view, documents, from);
  const [first] = documents;
  return attempt(shelf, documents, () =>
    first && documents.length === 1 ? downloadDocument(shelf, first) : downloadArchive(shelf, documents),
  );
}

/** In a window of its own; a phone shows it with one of its apps. */
export function openContents(shelf: Shelf, document: DocumentRecord): Promise<boolean> {
  documentsAnalytics.view(shelf.view, document);
  return attempt(shelf, [document], () =>
    DeviceProfile.isNative ? downloadDocument(shelf, document) : openOutside(contentsAddress(shelf, document)),
  );
}

async function attempt(shelf: Shelf, documents: readonly DocumentRecord[], work: () => Promise<unknown>): Promise<boolean> {
  try {
    await work();
    return true;
  } catch (error) {
    const isOne = documents.length === 1;
    // One that is gone keeps the others from being packed, and nobody could tell which.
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

/** Throws on what nobody has to hear of. */
export function tellNotDownloaded(error: unknown): void {
  if (!mustBeTold(error)) throw error;
  if (!isQuiet(error)) Tracker.errors.log(error);
  // It may have taken a while: whoever types by now goes on.
  void showMessage(notDownloadedMessage(error), { isUnasked: true });
}
