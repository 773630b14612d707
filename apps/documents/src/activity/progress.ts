import type { DocumentAction } from '../data/records';
import type { Key } from '../texts/en';

/**
 * How many people a document reaches, and how many of them have done what it asks for. The service
 * leaves out zeros.
 */
export interface ProgressCounts {
  shareCount?: number;
  actionCount?: number;
}

type Said = readonly [key: Key, count?: number];

/**
 * Returns the texts for a document's progress: how many people still have to act, and with how many
 * it is shared. `percent` is missing if nobody has to do anything.
 */
export function progressOf(
  action: DocumentAction,
  counts: ProgressCounts,
): { header: Said; text: Said; percent?: number } {
  const shareCount = counts.shareCount ?? 0;
  const actionCount = Math.min(counts.actionCount ?? 0, shareCount);
  const text: Said =
    shareCount === 1 ? ['documents.progress.sharedOne'] : ['documents.progress.shared', shareCount];
  const unsharedText: Said = ['documents.progress.unsharedText'];
  if (action === 'NONE')
    return {
      header: ['documents.progress.asksNothing'],
      text: shareCount === 0 ? unsharedText : text,
    };
  if (shareCount === 0) return { header: ['documents.progress.unshared'], text: unsharedText };
  const asks = action === 'FILLABLE_ESIGN' ? 'E_SIGNATURE' : action;
  const awaited = shareCount - actionCount;
  const percent = Math.round((100 * actionCount) / shareCount);
  if (awaited === 0) return { header: [`documents.progress.complete.${asks}`], text, percent };
  return {
    header:
      awaited === 1
        ? [`documents.progress.one.${asks}`]
        : [`documents.progress.many.${asks}`, awaited],
    text,
    percent,
  };
}
