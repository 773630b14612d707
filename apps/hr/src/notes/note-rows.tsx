import { useDates } from '@vandrel/framework/kit/dates';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { Note } from '../data/notes';
import { userGuid } from './notes-service';
import type { Key } from './texts/en';

/** A tile has room for these: the latest. */
const shown = 3;

export function NoteRows({ notes, onOpen }: { notes: readonly Note[]; onOpen(note: Note): void }) {
  const text = useText<Key>();
  const dates = useDates();
  const authorOf = ({ userId, givenName, familyName }: Note['createdBy']) =>
    userId === userGuid() ? text('vandrel.app.humanresources.hrLog.you') : `${givenName} ${familyName}`;
  return (
    <QelRows>
      {notes.slice(0, shown).map((note) => (
        <QelRow key={note.id} onOpen={() => onOpen(note)}>
          <span className="hr-row-text">
            <span>{note.title}</span>
            <small>
              {authorOf(note.createdBy)} · {dates.day(new Date(note.createdDate))}
            </small>
          </span>
        </QelRow>
      ))}
    </QelRows>
  );
}
