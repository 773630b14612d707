import { mustBeTold, NativeError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { agreed, INotificationService } from '@vandrel/framework/notifications';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { documentsAnalytics } from '../analytics';
import { tellGone } from '../data/changes';
import { downloadArchive, downloadDocument, goneAmong, isGone, type Shelf } from '../data/documents-service';
import type { DocumentRecord } from '../data/records';
import { documentIsGone, notDownloaded, phoneFailure, someAreGone } from '../messages';

/** One as it is, several in an archive. False where the one has been deleted meanwhile: who has it open leaves it. */
export async function download(shelf: Shelf, documents: readonly DocumentRecord[], place?: string): Promise<boolean> {
  documentsAnalytics.download(shelf.view, documents, place);
  const [first] = documents;
  try {
    if (first && documents.length === 1) await downloadOne(shelf, first);
    else await downloadArchive(shelf, documents);
    return true;
  } catch (error) {
    const isOne = documents.length === 1;
    // One that is gone keeps the others from being packed, and nobody could tell which.
    const gone = isGone(error) ? await (isOne ? documents : goneAmong(shelf, documents)) : [];
    if (gone.length > 0) {
      const ids = gone.map(({ id }) => id);
      const names = gone.map(({ fullName }) => fullName);
      tellGone(shelf.view, ids);
      await agreed(isOne ? documentIsGone(names[0]!) : someAreGone(names));
      return !isOne;
    }
    if (!mustBeTold(error)) throw error;
    const onPhone = error instanceof NativeError ? phoneFailure(first!.fullName, error.code) : undefined;
    if (!onPhone) Tracker.errors.log(error);
    // It may have taken a while: whoever types by now goes on.
    void inject(INotificationService).displaySingleMessage({ message: onPhone ?? notDownloaded(error), options: { isUnasked: true } });
    return true;
  }
}

async function downloadOne(shelf: Shelf, document: DocumentRecord) {
  const { downloadedPath } = (await downloadDocument(shelf, document)) ?? {};
  if (downloadedPath) await inject(ToastFactory).showSimpleToast(inject(LocaleService).text('documents.phone.saved', [downloadedPath]));
}
