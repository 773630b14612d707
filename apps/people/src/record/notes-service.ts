import { ensureDeleted } from '@vandrel/framework/answers';
import { objection } from '@vandrel/framework/errors';
import { onEvent, sendEvent } from '@vandrel/framework/eventing';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import type { WorkerNote } from '@vandrel/people/records';
import { peopleService, personAddressParams } from '../data/people-service';

/** Payroll also shows the notes and listens to this event. */
const notesUpdated = 'vandrel.app.party.workerNotesUpdated';

export const loadNotes = (person: PersonKey): Promise<WorkerNote[]> =>
  peopleService.notes(personAddressParams(person));
export const onNotesChange = (listener: () => void) => onEvent(notesUpdated, listener);

/** Loads the notes and tells all parts of the portal that show them. */
async function loadAndTellNotes(person: PersonKey): Promise<WorkerNote[]> {
  const { clientId, weid: partyId } = person;
  const notes = await loadNotes(person);
  sendEvent('vandrel.app.party', notesUpdated, { clientId, partyId, notes });
  return notes;
}
/**
 * Tells others about the notes after a change, even if it failed. It may have arrived, or the note
 * may have been deleted in the meantime.
 */
const tellNotesAfter = <T>(person: PersonKey, change: Promise<T>): Promise<T> =>
  change.finally(() => void loadAndTellNotes(person).catch(Tracker.errors.log));

export function newNoteSave(person: PersonKey, existingNotes: readonly WorkerNote[]) {
  const existingIds = new Set(existingNotes.map(({ id }) => id));
  return new IdempotentSave<string, WorkerNote | undefined>({
    async create(text) {
      await peopleService.addNote(personAddressParams(person), { text });
      void loadAndTellNotes(person).catch(Tracker.errors.log);
      return undefined;
    },
    find: () => loadAndTellNotes(person),
    isIt: ({ id, text }, typed) => !existingIds.has(id) && text === typed.trim(),
    async change(note, text) {
      await changeNote(person, note, text);
      return undefined;
    },
  });
}

/** Returns the current state of a note. Throws if a colleague has deleted it. */
export async function loadNote(person: PersonKey, { id }: WorkerNote): Promise<WorkerNote> {
  const notes = await loadNotes(person);
  const note = notes.find((one) => one.id === id);
  if (note) return note;
  void loadAndTellNotes(person).catch(Tracker.errors.log);
  throw objection('people.notes.gone');
}
export const changeNote = (person: PersonKey, { id: noteId }: WorkerNote, text: string) =>
  tellNotesAfter(
    person,
    peopleService.changeNote({ ...personAddressParams(person), noteId }, { text }),
  );

export function deleteNote(person: PersonKey, { id: noteId }: WorkerNote): Promise<void> {
  const findNote = async () => {
    const notes = await loadNotes(person);
    return notes.find(({ id }) => id === noteId);
  };
  const deletion = peopleService.deleteNote({ ...personAddressParams(person), noteId });
  return tellNotesAfter(person, ensureDeleted(deletion, findNote));
}
