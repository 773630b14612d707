import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { observer } from 'mobx-react-lite';
import type { Note, NoteReply } from '../data/notes';
import { NoteCard } from './note-card';
import { NOTES_CHANGED, type NotesChange, notes, type Subject } from './notes-service';
import { noteFormReports, noteTimings, replyReports } from './reports';
import { type Said, Thread } from './thread';

export interface RepliesContext {
  subject: Subject;
  logId: string;
}

const shownAtFirst = 20;

class RepliesController {
  readonly note = new Load(
    async ({ subject, logId }: RepliesContext) => {
      noteTimings.beginReplies();
      const note = await notes.read(subject, logId, true);
      noteTimings.endReplies(subject, note.replies?.length ?? 0);
      return note;
    },
    { follows: NOTES_CHANGED },
  );
  /** For entering several, one after the other. */
  readonly edit = new EditDrawer<{ text: string }, RepliesContext>({
    open: (context) => {
      void this.note.run(context);
      return { text: '' };
    },
    save: ({ text }) => this.send(text.trim()),
    next: () => ({ text: '' }),
    toast: 'notes.reply.sent',
    onAsked: ({ cause, all }) => noteFormReports.asked(this.subject, 'Reply', cause === 'cancel' ? 'Cancel' : all ? 'Close' : 'Unknown'),
    onAnswered: (stays) => noteFormReports.answered(this.subject, 'Reply', stays),
    onLeft: ({ wasDirty }) => wasDirty && this.note.value && replyReports.cancel(this.subject, this.note.value, this.displayed),
  });
  private readonly entry = new WrittenOnce<string, NoteReply | undefined>({
    create: async (text, requestId) => void (await notes.reply(this.note.value!, { text, requestId })),
    find: async () => (await notes.read(this.subject, this.edit.context!.logId, true)).replies ?? [],
    isIt: ({ id, createdBy, text: said }, text) => !this.known.has(id) && createdBy?.userId === userInfo().guid && said === text,
  });

  connect(place: Place) {
    this.edit.connect(place);
    return this.note.end;
  }

  get subject(): Subject {
    return this.edit.context!.subject;
  }
  get displayed(): number {
    return Math.min(this.note.value?.replies?.length ?? 0, shownAtFirst);
  }
  private get known() {
    return new Set<string | undefined>(this.note.value?.replies?.map(({ id }) => id));
  }

  /** Whoever has been let in since the note was opened would read the reply, too: also the one whom it is about. */
  private async mustBeForThem() {
    const { subject, logId } = this.edit.context!;
    const present = await notes.read(subject, logId, true);
    const known = new Set(this.note.value!.hasAccess.map(({ ueid, weid }) => ueid ?? weid));
    if (present.hasAccess.every(({ ueid, weid }) => known.has(ueid ?? weid))) return;
    this.note.value = present;
    throw objection('notes.reply.moreReaders');
  }

  private async send(text: string) {
    await this.mustBeForThem();
    replyReports.send(this.subject, this.note.value!, this.displayed, text.length);
    await this.entry.save(text);
    const { subjectCAId: caid, subjectWEId: weid } = this.note.value!;
    broadcast(NOTES_CHANGED, { caid, weid } satisfies NotesChange);
  }
}

const saidIn = ({ replies = [] }: Note): Said[] =>
  replies.map(({ createdBy, ...reply }) => ({
    ...reply,
    by: { guid: createdBy.userId, firstName: createdBy.givenName, lastName: createdBy.familyName },
  }));

/** One note with what has been said to it, and a field to go on. */
export const RepliesDrawer = observer(function RepliesDrawer() {
  const controller = useController(() => new RepliesController());
  const { edit, note } = controller;
  return (
    <EditFrame edit={edit} title="notes.replies" cancel="qel.core.label.close" save={note.value ? 'notes.reply.send' : null}>
      {() => (
        <QelLoad load={note} header="notes.failed">
          {(found) => (
            <div className="notes-form">
              <NoteCard subject={controller.subject} note={found} isWhole />
              <Thread
                label="notes.replies"
                said={saidIn(found)}
                count={shownAtFirst}
                earlier="notes.replies.earlier"
                onEarlier={(words) => replyReports.showEarlier(controller.subject, found, shownAtFirst, words)}
              />
              <QelField {...edit.field('text')} rows={3} label="notes.reply.text" required error="notes.reply.missing" />
            </div>
          )}
        </QelLoad>
      )}
    </EditFrame>
  );
});
