import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { orderBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { CANDIDATE_NOTES_CHANGED, candidateService } from '../client';
import { type OpenedCandidate, useOpenedCandidate } from '../opened/opened-candidate';
import type { Note } from '../records';
import type { Key } from '../texts/en';
import { noteAnalytics } from './note-analytics';
import { NoteCard } from './note-card';

const pageSize = 10;

class Notes {
  readonly load = new Load(
    async (caid: string, applicantId: string) => {
      const notes = await candidateService.notes({ caid, applicantId });
      return orderBy(notes, [({ created }) => created], ['desc']);
    },
    { follows: CANDIDATE_NOTES_CHANGED },
  );
  readonly removing = new Action((note: Note) => this.remove(note));
  /** The number of notes on the page. */
  shownCount = pageSize;

  constructor(readonly opened: OpenedCandidate) {
    observed(this);
  }

  connect() {
    const { caid, applicantId } = this.opened.subject;
    return this.load.start(caid, applicantId);
  }

  showMore(): void {
    const total = this.load.value!.length;
    const countBefore = this.shownCount;
    this.shownCount = Math.min(total, countBefore + pageSize);
    noteAnalytics.showMore(this.opened.subject, {
      countBefore,
      currentCount: this.shownCount,
      total,
    });
  }
  /** Opens the form for a new or an existing note. */
  write(note?: Note): void {
    const { subject, drawer } = this.opened;
    noteAnalytics.begin(note !== undefined, subject, this.load.value?.length ?? 0);
    void drawer.open('vandrel.app.candidatemanagement.drawers.candidateNote', {
      subject,
      noteId: note?.id,
    });
  }
  read({ id }: Note): void {
    const { subject, drawer } = this.opened;
    void drawer.open('vandrel.app.candidatemanagement.drawers.cmNoteViewDrawer', {
      subject,
      noteId: id,
    });
  }

  private async remove({ id, title = '' }: Note) {
    const { caid, applicantId } = this.opened.subject;
    const question = {
      header: 'candidate.note.delete',
      text: 'candidate.note.deleteText',
      args: title,
      id: 'candidate.note.delete',
    };
    const isConfirmed = await agreedToDelete(question);
    if (!isConfirmed) return;
    const isStillThere = async () => {
      const notes = await candidateService.notes({ caid, applicantId });
      return notes.some((note) => note.id === id);
    };
    const removal = candidateService.removeNote({ caid, applicantId, noteId: id });
    await ensureDeleted(removal, isStillThere);
    await toast('candidate.note.deleted');
  }
}

export const NotesTab = observer(function NotesTab() {
  const text = useText<Key>();
  const openedCandidate = useOpenedCandidate();
  const notes = useController(() => new Notes(openedCandidate));
  const addButton = openedCandidate.rights.note && (
    <QelButton icon="cross-plus" text="candidate.note.add" onClick={() => notes.write()} />
  );
  return (
    <QelLoad load={notes.load} header="candidate.notes.failed">
      {(all) =>
        all.length === 0 ? (
          <QelEmptyStateMessage
            icon="ico_document_list"
            title="candidate.notes.none"
            description={openedCandidate.rights.note ? 'candidate.notes.noneText' : undefined}
          >
            {addButton}
          </QelEmptyStateMessage>
        ) : (
          <div className="candidate-list">
            <div className="candidate-tools">
              <span className="candidate-hint">
                {all.length === 1
                  ? text('candidate.notes.one')
                  : text('candidate.notes.count', all.length)}
              </span>
              {addButton}
            </div>
            <ul className="candidate-notes">
              {all.slice(0, notes.shownCount).map((note) => (
                <li key={note.id}>
                  <NoteCard
                    note={note}
                    onEdit={notes.write}
                    onRemove={(removed) => void notes.removing.run(removed)}
                    onRead={notes.read}
                  />
                </li>
              ))}
            </ul>
            {all.length > notes.shownCount && (
              <QelButton text="candidate.notes.more" onClick={notes.showMore} />
            )}
          </div>
        )
      }
    </QelLoad>
  );
});
