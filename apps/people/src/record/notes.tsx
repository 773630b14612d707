import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { nameOf, type Person } from '@vandrel/people/person';
import type { WorkerNote } from '@vandrel/people/records';
import type { PersonViewProps } from '../person/person-view-props';
import { loadNotes, onNotesChange } from './notes-service';

function notesController({ key: person, names }: Person, opensNewNote: boolean) {
  const load = new Load(() => loadNotes(person));
  const open = (note?: WorkerNote) =>
    openDrawer('vandrel.app.party.drawer.note', {
      person,
      name: nameOf(names),
      existingNotes: load.value ?? [],
      note,
    });
  const start = async () => {
    await load.clearAndLoad();
    if (opensNewNote && load.value) open();
  };
  const connect = () => {
    void start();
    return [load.end, onNotesChange(() => void load.reload())];
  };
  return { load, open, connect };
}

/** The notes about a person for those who run payroll. */
export function Notes({
  person,
  rights,
  opensNewNote,
}: PersonViewProps & { opensNewNote: boolean }) {
  const dates = useDates();
  const canWrite = rights.notes.enableFull;
  const { load, open } = useController(() => notesController(person, opensNewNote && canWrite));
  return (
    <QelLoad load={load}>
      {(notes) => {
        const add = canWrite && (
          <QelButton kind="tertiary" text="people.notes.add" onClick={() => open()} />
        );
        if (notes.length === 0)
          return (
            <QelEmptyStateMessage
              icon="ico_document_list"
              title="people.notes.empty"
              description="people.notes.emptyText"
            >
              {add}
            </QelEmptyStateMessage>
          );
        return (
          <QelCard header="people.notes.title" headerActions={add}>
            <QelCardList>
              {notes.map((note) => (
                <QelRow key={note.id} onOpen={canWrite ? () => open(note) : undefined}>
                  <span className="people-written">
                    <span>{note.text}</span>
                    <small>{[note.author, dates.day(note.date)].filter(Boolean).join(' · ')}</small>
                  </span>
                </QelRow>
              ))}
            </QelCardList>
          </QelCard>
        );
      }}
    </QelLoad>
  );
}
