import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { CANDIDATE_NOTES_CHANGED, candidateService } from '../client';
import { AuthoredText } from '../opened/authored-text';
import type { NoteReply } from '../records';
import type { Key } from '../texts/en';
import { noteAnalytics } from './note-analytics';
import { NoteCard } from './note-card';
import { loadNote, type NoteDrawerContext } from './note-drawer';

class RepliesController {
  readonly note = new Load(loadNote, { follows: CANDIDATE_NOTES_CHANGED });
  /** The drawer stays open after a reply is sent, so that the user can add another. */
  readonly edit = new EditDrawer<{ text: string }, Required<NoteDrawerContext>>({
    open: (context) => {
      void this.note.clearAndLoad(context);
      return { text: '' };
    },
    save: async ({ text }, { subject }) => {
      const reply = text.trim();
      await this.creation.save(reply);
      noteAnalytics.reply(subject, reply.length);
    },
    nextRecord: () => ({ text: '' }),
    toast: 'candidate.reply.sent',
    onLeaveQuestion: ({ cause }) => noteAnalytics.askAboutReply(cause),
    onLeaveAnswer: noteAnalytics.answerAboutReply,
  });
  private readonly creation = new IdempotentSave<string, NoteReply | undefined>({
    create: async (text, requestId) => {
      const { subject, noteId } = this.edit.context!;
      const { caid, applicantId } = subject;
      await candidateService.reply({ caid, applicantId, noteId }, { text, requestId });
      return undefined;
    },
    find: async () => {
      const { replies } = await loadNote(this.edit.context!);
      return replies;
    },
    idOf: ({ id }) => id,
    isIt: (reply, text) => reply.isOwn === true && reply.text === text,
  });

  connect(place: Place) {
    this.edit.connect(place);
    return this.note.end;
  }
}

export const RepliesDrawer = observer(function RepliesDrawer() {
  const text = useText<Key>();
  const { edit, note } = useController(() => new RepliesController());
  return (
    <EditDrawerFrame
      edit={edit}
      title="candidate.note"
      subtitle={edit.context?.subject.name}
      cancel="qel.core.label.close"
      save={note.value ? 'candidate.reply.send' : null}
      errorId="note-reply-save-note-error"
    >
      {() => (
        <QelLoad load={note} header="candidate.notes.failed">
          {(loadedNote) => (
            <div className="candidate-form" data-vndlautoid="cm-view-note-drawer">
              <NoteCard note={loadedNote} />
              {loadedNote.replies.length > 0 && (
                <ol className="candidate-replies" aria-label={text('candidate.replies')}>
                  {loadedNote.replies.map((reply) => (
                    <li key={reply.id}>
                      <AuthoredText {...reply}>
                        <p className="candidate-words">{reply.text}</p>
                      </AuthoredText>
                    </li>
                  ))}
                </ol>
              )}
              <QelField
                {...edit.field('text')}
                rows={3}
                label="candidate.reply"
                required
                error="candidate.reply.missing"
              />
            </div>
          )}
        </QelLoad>
      )}
    </EditDrawerFrame>
  );
});
