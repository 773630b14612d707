import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { RowChange } from '@vandrel/framework/list';
import { isEmptyObject } from 'es-toolkit';
import type { Shelf } from './documents-service';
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
  PEOPLE: 'docmanagement:peopleDocChange',
};
export type DocumentListId = keyof typeof events;

/**
 * Delivered before it returns: whoever has saved may leave at once. What may come late names its company: by then the list may be that of
 * another one.
 */
export const tellChange = (list: DocumentListId, change: DocumentChange, caid?: string) => broadcast(events[list], { change, caid });

/** The library is the same for all companies. */
export const onDocumentChange = (list: DocumentListId, take: (change: DocumentChange) => void, caid?: string) =>
  onBroadcast<{ change: DocumentChange; caid?: string }>(events[list], (told) => {
    if (!caid || !told.caid || told.caid === caid) take(told.change);
  });

/** Somebody else has deleted them: they leave every list that they may stand in. */
export function tellGone(view: Exclude<DocumentListId, 'NEEDS_ATTENTION'>, remove: readonly string[]): void {
  if (view === 'MY_DOCS') tellChange('NEEDS_ATTENTION', { remove });
  tellChange(view, { remove });
}

/** What somebody was asked for no longer waits for them once it is there. Without the document, as not every answer has it, lists ask. */
export function tellAdded({ view, caid }: Shelf, document?: DocumentRecord): void {
  if (view === 'MY_DOCS') tellChange('NEEDS_ATTENTION', document ? { remove: [document.id] } : {}, caid);
  tellChange(view, document ? { add: [document] } : {}, caid);
}

/** For a list. A change that names nothing has it ask for what there is now. */
export const listChangeHandler =
  (list: { applyChange(change: DocumentChange): void }, again: () => void) =>
  (change: DocumentChange): void =>
    isEmptyObject(change) ? again() : list.applyChange(change);
