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
import { closeDrawerActionOf, noteFormAnalytics, noteTimings, replyAnalytics } from './analytics';
import { NoteCard } from './note-card';
import { NOTES_CHANGED, type NoteSubject, type NotesChange, notes } from './notes-service';
import { Thread, type ThreadEntry } from './thread';

export interface RepliesDrawerContext {
  subject: NoteSubject;
  logId: string;
}

const countAtFirst = 20;

class RepliesController {
  readonly note = new Load(
    async ({ subject, logId }: RepliesDrawerContext) => {
      noteTimings.beginReplies();
      const note = await notes.read(subject, logId, { includeReplies: true });
      noteTimings.endReplies(subject, note.replies?.length ?? 0);
      return note;
    },
    { follows: NOTES_CHANGED },
  );
  /** The drawer stays open after a reply is sent, so that the user can add another. */
  readonly edit = new EditDrawer<{ text: string }, RepliesDrawerContext>({
    open: (context) => {
      void this.note.clearAndLoad(context);
      return { text: '' };
    },
    save: ({ text }) => this.send(text.trim()),
    nextRecord: () => ({ text: '' }),
    toast: 'notes.reply.sent',
    onLeaveQuestion: (leave) =>
      noteFormAnalytics.asked(this.subject, 'Reply', closeDrawerActionOf(leave)),
    onLeaveAnswer: (stays) => noteFormAnalytics.answered(this.subject, 'Reply', stays),
    onLeave: ({ wasDirty }) => {
      const { value: note } = this.note;
      if (wasDirty && note) replyAnalytics.cancel(this.subject, note, this.displayed);
    },
  });
  private readonly replySave = new IdempotentSave<string, NoteReply | undefined>({
    create: async (text, requestId) => {
      await notes.reply(this.note.value!, { text, requestId });
      return undefined;
    },
    find: async () => {
      const { subject, logId } = this.edit.context!;
      const { replies = [] } = await notes.read(subject, logId, { includeReplies: true });
      return replies;
    },
    isIt: (reply, text) =>
      !this.shownReplyIds.has(reply.id) &&
      reply.createdBy?.userId === userInfo().guid &&
      reply.text === text,
  });

  connect(place: Place) {
    this.edit.connect(place);
    return this.note.end;
  }

  get subject(): NoteSubject {
    return this.edit.context!.subject;
  }
  get displayed(): number {
    return Math.min(this.note.value?.replies?.length ?? 0, countAtFirst);
  }
  private get shownReplyIds() {
    return new Set<string | undefined>(this.note.value?.replies?.map(({ id }) => id));
  }

  /**
   * Throws if the note has new readers since it was opened, because they could read the reply, too.
   * One of them may be the employee whom the note is about.
   */
  private async mustHaveSameReaders() {
    const { subject, logId } = this.edit.context!;
    const current = await notes.read(subject, logId, { includeReplies: true });
    const knownReaders = new Set(this.note.value!.hasAccess.map(({ ueid, weid }) => ueid ?? weid));
    const hasSameReaders = current.hasAccess.every(({ ueid, weid }) =>
      knownReaders.has(ueid ?? weid),
    );
    if (hasSameReaders) return;
    this.note.value = current;
    throw objection('notes.reply.moreReaders');
  }

  private async send(text: string) {
    await this.mustHaveSameReaders();
    replyAnalytics.send(this.subject, this.note.value!, this.displayed, text.length);
    await this.replySave.save(text);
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
                visibleCount={countAtFirst}
                earlierText="notes.replies.earlier"
                onShowEarlier={(buttonText) =>
                  replyAnalytics.showEarlier(controller.subject, found, countAtFirst, buttonText)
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
