import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { observer } from 'mobx-react-lite';
import type { Note, NoteReply } from '../data/notes';
import { noteFormAnalytics, noteTimings, replyAnalytics } from './analytics';
import { NoteCard } from './note-card';
import { NOTES_CHANGED, type NoteSubject, type NotesChange, notes } from './notes-service';
import { Thread, type ThreadEntry } from './thread';

export interface RepliesDrawerContext {
  subject: NoteSubject;
  logId: string;
}

const shownAtFirst = 20;

class RepliesController {
  readonly note = new Load(
    async ({ subject, logId }: RepliesDrawerContext) => {
      noteTimings.beginReplies();
      const note = await notes.read(subject, logId, true);
      noteTimings.endReplies(subject, note.replies?.length ?? 0);
      return note;
    },
    { follows: NOTES_CHANGED },
  );
  /** The drawer stays open after a reply is sent, so that the user can add another. */
  readonly edit = new EditDrawer<{ text: string }, RepliesDrawerContext>({
    open: (context) => {
      void this.note.run(context);
      return { text: '' };
    },
    save: ({ text }) => this.send(text.trim()),
    next: () => ({ text: '' }),
    toast: 'notes.reply.sent',
    onAsked: ({ cause, all }) =>
      noteFormAnalytics.asked(
        this.subject,
        'Reply',
        cause === 'cancel' ? 'Cancel' : all ? 'Close' : 'Unknown',
      ),
    onAnswered: (stays) => noteFormAnalytics.answered(this.subject, 'Reply', stays),
    onLeft: ({ wasDirty }) =>
      wasDirty &&
      this.note.value &&
      replyAnalytics.cancel(this.subject, this.note.value, this.displayed),
  });
  private readonly entry = new IdempotentSave<string, NoteReply | undefined>({
    create: async (text, requestId) =>
      void (await notes.reply(this.note.value!, { text, requestId })),
    find: async () =>
      (await notes.read(this.subject, this.edit.context!.logId, true)).replies ?? [],
    isIt: ({ id, createdBy, text: said }, text) =>
      !this.known.has(id) && createdBy?.userId === userInfo().guid && said === text,
  });

  connect(place: Place) {
    this.edit.connect(place);
    return this.note.end;
  }

  get subject(): NoteSubject {
    return this.edit.context!.subject;
  }
  get displayed(): number {
    return Math.min(this.note.value?.replies?.length ?? 0, shownAtFirst);
  }
  private get known() {
    return new Set<string | undefined>(this.note.value?.replies?.map(({ id }) => id));
  }

  /**
   * Throws if the note has new readers since it was opened, because they could read the reply, too.
   * One of them may be the employee whom the note is about.
   */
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
    replyAnalytics.send(this.subject, this.note.value!, this.displayed, text.length);
    await this.entry.save(text);
    const { subjectCAId: caid, subjectWEId: weid } = this.note.value!;
    broadcast(NOTES_CHANGED, { caid, weid } satisfies NotesChange);
  }
}

const threadEntriesOf = ({ replies = [] }: Note): ThreadEntry[] =>
  replies.map(({ createdBy, ...reply }) => ({
    ...reply,
    writtenBy: {
      guid: createdBy.userId,
      firstName: createdBy.givenName,
      lastName: createdBy.familyName,
    },
  }));

export const RepliesDrawer = observer(function RepliesDrawer() {
  const controller = useController(() => new RepliesController());
  const { edit, note } = controller;
  return (
    <EditDrawerFrame
      edit={edit}
      title="notes.replies"
      cancel="qel.core.label.close"
      save={note.value ? 'notes.reply.send' : null}
    >
      {() => (
        <QelLoad load={note} header="notes.failed">
          {(found) => (
            <div className="notes-form">
              <NoteCard subject={controller.subject} note={found} isWhole />
              <Thread
                label="notes.replies"
                entries={threadEntriesOf(found)}
                visibleCount={shownAtFirst}
                earlierText="notes.replies.earlier"
                onShowEarlier={(words) =>
                  replyAnalytics.showEarlier(controller.subject, found, shownAtFirst, words)
                }
              />
              <QelField
                {...edit.field('text')}
                rows={3}
                label="notes.reply.text"
                required
                error="notes.reply.missing"
              />
            </div>
          )}
        </QelLoad>
      )}
    </EditDrawerFrame>
  );
});
