import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { RowChange } from '@vandrel/framework/list';
import type { DocumentRecord } from './records';

/**
 * What somebody has changed, with whole records. Each open list that shows them takes it in. Who acknowledges a shared document gets a
 * copy of their own: `remove` names the shared one, `add` has the copy.
 */
export type DocumentChange = RowChange<DocumentRecord>;

/** One for each list that may show a document. */
const events = {
  COMPANY: 'docmanagement:companyDocChange',
  LIBRARY: 'docmanagement:libraryDocChange',
  MY_DOCS: 'docmanagement:myDocsDocChange',
  NEEDS_ATTENTION: 'docmanagement:myDocsNeedsAttnChange',
};
export type DocumentList = keyof typeof events;

/** Delivered before it returns: whoever has saved may leave at once. */
export const tellChange = (list: DocumentList, change: DocumentChange) => broadcast(events[list], change);

export const onDocumentChange = (list: DocumentList, take: (change: DocumentChange) => void) =>
  onBroadcast<DocumentChange>(events[list], take);

/** Somebody else has deleted them: they leave every list that they may stand in. */
export function tellGone(view: Exclude<DocumentList, 'NEEDS_ATTENTION'>, remove: readonly string[]): void {
  if (view === 'MY_DOCS') tellChange('NEEDS_ATTENTION', { remove });
  tellChange(view, { remove });
}
