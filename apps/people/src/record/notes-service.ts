import { rowsOf } from '@vandrel/framework/answers';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import type { SingleEntry } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import type { WorkerNote } from '@vandrel/people/records';
import { inAddress, peopleService } from '../data/people-service';

/** Payroll shows the notes, too, and follows them by this name. */
const notesUpdated = 'vandrel.app.party.workerNotesUpdated';

export const notesOf = async (person: PersonKey): Promise<WorkerNote[]> => rowsOf(await peopleService.notes(inAddress(person)));

function tell({ clientId, weid }: PersonKey, notes: readonly WorkerNote[]): void {
  void inject(EventingService)
    .announce('vandrel.app.party', notesUpdated, { clientId, partyId: weid, notes })
    .catch(() => undefined);
}
export const onNotesChange = (hear: () => void) => inject(EventingService).subscribe(notesUpdated, hear);

/** `answer` brings all notes. What fails may have arrived all the same, or the note may have gone meanwhile: then they are asked for. */
async function saving(person: PersonKey, answer: Promise<readonly WorkerNote[]>): Promise<void> {
  try {
    tell(person, await answer);
  } catch (error) {
    void notesOf(person).then((notes) => tell(person, notes), Tracker.errors.log);
    throw error;
  }
}

/** One that is written anew is there once, also when its answer gets lost. `entry` is the same for each try. */
export function addNote(entry: SingleEntry, person: PersonKey, text: string, known: readonly WorkerNote[]): Promise<void> {
  const ids = new Set(known.map(({ id }) => id));
  const isNew = (note: WorkerNote) => !ids.has(note.id) && note.text === text.trim();
  let notes: readonly WorkerNote[] = [];
  const send = async () => {
    notes = rowsOf(await peopleService.addNote(inAddress(person), { text }));
  };
  const isThere = async () => {
    notes = await notesOf(person);
    return notes.some(isNew);
  };
  return saving(
    person,
    entry.send(send, isThere).then(() => notes),
  );
}
export const changeNote = (person: PersonKey, { id: noteId }: WorkerNote, text: string): Promise<void> =>
  saving(person, peopleService.changeNote({ ...inAddress(person), noteId }, { text }).then(rowsOf));
export const deleteNote = (person: PersonKey, { id: noteId }: WorkerNote): Promise<void> =>
  saving(person, peopleService.deleteNote({ ...inAddress(person), noteId }).then(rowsOf));
