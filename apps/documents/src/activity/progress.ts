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

/** The arguments of `text`. */
type TextArgs = readonly [key: Key, count?: number];

/**
 * Returns the texts for a document's progress: how many people still have to act, and with how many
 * it is shared. `percent` is missing if nobody has to do anything.
 */
export function progressOf(
  action: DocumentAction,
  counts: ProgressCounts,
): { header: TextArgs; text: TextArgs; percent?: number } {
  const shareCount = counts.shareCount ?? 0;
  const actionCount = Math.min(counts.actionCount ?? 0, shareCount);
  const text: TextArgs =
    shareCount === 1 ? ['documents.progress.sharedOne'] : ['documents.progress.shared', shareCount];
  const unsharedText: TextArgs = ['documents.progress.unsharedText'];
  if (action === 'NONE')
    return {
      header: ['documents.progress.asksNothing'],
      text: shareCount === 0 ? unsharedText : text,
    };
  if (shareCount === 0) return { header: ['documents.progress.unshared'], text: unsharedText };
  const textKey = action === 'FILLABLE_ESIGN' ? 'E_SIGNATURE' : action;
  const waitingCount = shareCount - actionCount;
  const percent = Math.round((100 * actionCount) / shareCount);
  if (waitingCount === 0)
    return { header: [`documents.progress.complete.${textKey}`], text, percent };
  if (waitingCount === 1) return { header: [`documents.progress.one.${textKey}`], text, percent };
  return { header: [`documents.progress.many.${textKey}`, waitingCount], text, percent };
}
