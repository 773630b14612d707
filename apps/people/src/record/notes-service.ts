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

export const notesOf = (person: PersonKey): Promise<WorkerNote[]> =>
  peopleService.notes(personAddressParams(person));
export const onNotesChange = (hear: () => void) => onEvent(notesUpdated, hear);

/** Loads the notes and tells all parts of the portal that show them. */
async function tell(person: PersonKey): Promise<WorkerNote[]> {
  const { clientId, weid: partyId } = person;
  const notes = await notesOf(person);
  sendEvent('vandrel.app.party', notesUpdated, { clientId, partyId, notes });
  return notes;
}
/**
 * Tells others about the notes after a change, even if it failed. It may have arrived, or the note
 * may have been deleted in the meantime.
 */
const telling = <T>(person: PersonKey, change: Promise<T>): Promise<T> =>
  change.finally(() => void tell(person).catch(Tracker.errors.log));

export function newNoteSave(person: PersonKey, known: readonly WorkerNote[]) {
  const ids = new Set(known.map(({ id }) => id));
  return new IdempotentSave<string, WorkerNote | undefined>({
    async create(text) {
      await peopleService.addNote(personAddressParams(person), { text });
      void tell(person).catch(Tracker.errors.log);
      return undefined;
    },
    find: () => tell(person),
    isIt: ({ id, text }, written) => !ids.has(id) && text === written.trim(),
    change: async (note, text) => void (await changeNote(person, note, text)),
  });
}

/** Returns the current state of a note. Throws if a colleague has deleted it. */
export async function noteNow(person: PersonKey, { id }: WorkerNote): Promise<WorkerNote> {
  const notes = await notesOf(person);
  const note = notes.find((one) => one.id === id);
  if (note) return note;
  void tell(person).catch(Tracker.errors.log);
  throw objection('people.notes.gone');
}
export const changeNote = (person: PersonKey, { id: noteId }: WorkerNote, text: string) =>
  telling(person, peopleService.changeNote({ ...personAddressParams(person), noteId }, { text }));

export function deleteNote(person: PersonKey, { id: noteId }: WorkerNote): Promise<void> {
  const look = async () => {
    const notes = await notesOf(person);
    return notes.find(({ id }) => id === noteId);
  };
  return telling(
    person,
    ensureDeleted(peopleService.deleteNote({ ...personAddressParams(person), noteId }), look),
  );
}
