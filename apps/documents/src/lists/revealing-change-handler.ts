import type { Choice } from '@vandrel/framework/filters';
import type { List } from '@vandrel/framework/list';
import { type DocumentChange, listChangeHandler } from '../data/changes';
import type { DocumentRecord } from '../data/records';

/**
 * Returns the change handler for a list that is loaded completely. If the filters would hide a new
 * or changed document, its category and file type are added to them.
 */
export function revealingChangeHandler(list: List<DocumentRecord, any>, reload: () => void) {
  const applyChange = listChangeHandler(list, reload);
  return (change: DocumentChange): void => {
    const { add = [], edit = [] } = change;
    for (const document of [...add, ...edit]) addToFilters(list, document);
    applyChange(change);
  };
}

/** Only changes filters that are set. */
function addToFilters({ filters, columns }: List<DocumentRecord, any>, document: DocumentRecord) {
  for (const name of ['category', 'fileExtension'] as const) {
    const chosen: readonly Choice[] = filters.applied[name] ?? [];
    const id = document[name];
    if (!id || chosen.length === 0 || chosen.some((one) => one.id === id)) continue;
    const choice = { id, name: columns[name]?.texts?.[id] ?? id.toUpperCase() };
    filters.edit({ [name]: [...chosen, choice] });
    filters.apply(name);
  }
}
