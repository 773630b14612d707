import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { RowChange } from '@vandrel/framework/list';
import { isEmptyObject } from 'es-toolkit';
import type { Shelf } from './documents-service';
import type { DocumentRecord } from './records';

/**
 * A change by the user, with complete records. All open lists that show these documents apply it.
 * When a reader acknowledges a shared document, they get a copy of their own: `remove` then has the
 * id of the shared document, and `add` has the copy.
 */
export type DocumentChange = RowChange<DocumentRecord>;

const events = {
  COMPANY: 'docmanagement:companyDocChange',
  LIBRARY: 'docmanagement:libraryDocChange',
  MY_DOCS: 'docmanagement:myDocsDocChange',
  NEEDS_ATTENTION: 'docmanagement:myDocsNeedsAttnChange',
  PEOPLE: 'docmanagement:peopleDocChange',
};
export type DocumentListId = keyof typeof events;

/**
 * Notifies all lists of a change. Their handlers run before this function returns, as the user may
 * leave the page right after saving. `caid` is needed for changes that can arrive late, when the
 * list may already show another company.
 */
export const tellChange = (list: DocumentListId, change: DocumentChange, caid?: string) =>
  broadcast(events[list], { change, caid });

/**
 * Calls `onChange` for each change of a list. Without `caid` it is called for all companies, as the
 * library is the same for all.
 */
export const onDocumentChange = (
  list: DocumentListId,
  onChange: (change: DocumentChange) => void,
  caid?: string,
) =>
  onBroadcast<{ change: DocumentChange; caid?: string }>(events[list], (event) => {
    if (!caid || !event.caid || event.caid === caid) onChange(event.change);
  });

/** Removes documents from all lists, after a colleague has deleted them. */
export function tellGone(
  view: Exclude<DocumentListId, 'NEEDS_ATTENTION'>,
  ids: readonly string[],
): void {
  if (view === 'MY_DOCS') tellChange('NEEDS_ATTENTION', { remove: ids });
  tellChange(view, { remove: ids });
}

/**
 * Adds a document to its list. If it answers a request, the request no longer needs attention. Some
 * responses don't contain the document; the lists then load again.
 */
export function tellAdded({ view, caid }: Shelf, document?: DocumentRecord): void {
  if (view === 'MY_DOCS')
    tellChange('NEEDS_ATTENTION', document ? { remove: [document.id] } : {}, caid);
  tellChange(view, document ? { add: [document] } : {}, caid);
}

/** Returns the handler for a list. An empty change makes the list load again. */
export const listChangeHandler =
  (list: { applyChange(change: DocumentChange): void }, reload: () => void) =>
  (change: DocumentChange): void =>
    isEmptyObject(change) ? reload() : list.applyChange(change);
