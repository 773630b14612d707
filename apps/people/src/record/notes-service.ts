import { type Answer, contentOf, rowsOf } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { WrittenOnce } from '@vandrel/framework/written-once';
import type { PersonKey } from '@vandrel/people/person';
import type { WorkerNote } from '@vandrel/people/records';
import { inAddress, peopleService } from '../data/people-service';

/** Payroll shows the notes, too, and follows them by this name. */
const notesUpdated = 'vandrel.app.party.workerNotesUpdated';

export const notesOf = async (person: PersonKey): Promise<WorkerNote[]> => rowsOf(await peopleService.notes(inAddress(person)));

function telling({ clientId, weid }: PersonKey, notes: readonly WorkerNote[]): readonly WorkerNote[] {
  void inject(EventingService)
    .announce('vandrel.app.party', notesUpdated, { clientId, partyId: weid, notes })
    .catch(() => undefined);
  return notes;
}
export const onNotesChange = (hear: () => void) => inject(EventingService).subscribe(notesUpdated, hear);

/** Its answer brings all notes. What fails may have arrived all the same, or the note may have gone meanwhile: then they are asked for. */
async function saving(person: PersonKey, answer: Promise<Answer<WorkerNote[]>>): Promise<readonly WorkerNote[]> {
  try {
    return telling(person, contentOf(await answer));
  } catch (error) {
    void notesOf(person).then((notes) => telling(person, notes), Tracker.errors.log);
    throw error;
  }
}

/** One that is written anew. */
export function newNote(person: PersonKey, known: readonly WorkerNote[]) {
  const ids = new Set(known.map(({ id }) => id));
  const isIt = ({ id, text }: WorkerNote, written: string) => !ids.has(id) && text === written.trim();
  return new WrittenOnce<string, WorkerNote | undefined>({
    create: async (text) => {
      const notes = contentOf(await peopleService.addNote(inAddress(person), { text }));
      return telling(person, notes).find((note) => isIt(note, text));
    },
    find: async () => telling(person, await notesOf(person)),
    isIt,
    change: (note, text) => changeNote(person, note, text),
  });
}
export const changeNote = async (person: PersonKey, { id: noteId }: WorkerNote, text: string): Promise<WorkerNote | undefined> =>
  (await saving(person, peopleService.changeNote({ ...inAddress(person), noteId }, { text }))).find(({ id }) => id === noteId);

export async function deleteNote(person: PersonKey, { id: noteId }: WorkerNote): Promise<void> {
  const answer = peopleService.deleteNote({ ...inAddress(person), noteId });
  // Some services say nothing once there are none.
  const left = await saving(
    person,
    answer.then(async ({ content }) => ({ content: content ?? (await notesOf(person)) })),
  );
  if (left.some(({ id }) => id === noteId)) throw new DataError('The note is still there.');
}
