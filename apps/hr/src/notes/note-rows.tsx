import { dayOf } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import type { Note } from '../data/notes';
import { useAuthorName } from './author-and-date';

/** How many notes fit into a tile. They are the latest. */
const maxNotes = 3;

export function NoteRows({ notes, onOpen }: { notes: readonly Note[]; onOpen(note: Note): void }) {
  const dates = useDates();
  const authorOf = useAuthorName();
  return (
    <QelCardList>
      {notes.slice(0, maxNotes).map((note) => {
        const { id, title, createdBy, createdDate } = note;
        const author = authorOf(createdBy.userId, createdBy.givenName, createdBy.familyName);
        const day = dates.day(dayOf(createdDate));
        return (
          <QelRow key={id} onOpen={() => onOpen(note)}>
            <span className="zrt-lines">
              <span>{title}</span>
              <small>{[author, day].filter(Boolean).join(' · ')}</small>
            </span>
          </QelRow>
        );
      })}
    </QelCardList>
  );
}
