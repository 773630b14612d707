import { uniq } from 'es-toolkit';
import type { Key as CardKey } from '../time-card/texts/en';
import type { SheetEntry } from './sheet-entry';
import type { Key } from './texts/en';

/**
 * Returns the errors of an entry, as text keys or ready texts. They appear only after the user has
 * left the entry.
 */
export function faultTextsOf(entry: SheetEntry): string[] {
  const faults = entry.isLeft ? uniq(Object.values(entry.faults)) : [];
  const keys = faults.map((fault): Key | CardKey =>
    fault === 'note'
      ? 'app.time.shared.notes.error.invalidCharacters'
      : `app.time.timesheet.fault.${fault}`,
  );
  return entry.rejection ? [entry.rejection, ...keys] : keys;
}
