import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { observer } from 'mobx-react-lite';
import { removeEmojis } from '../data/emojis';
import type { Goal, GoalComment } from '../data/goals';
import type { NoteSubject } from '../notes/notes-service';
import type { Key } from '../notes/texts/en';
import { Thread, type ThreadEntry } from '../notes/thread';
import { GoalCard } from './goal-card';
import { goals, onGoalsChange, tellGoalsChangeAfter } from './goals-service';

export interface CommentsDrawerContext {
  subject: NoteSubject;
  goal: Goal;
}

class CommentsController {
  readonly goal = new Load((goal: Goal) => goals.read(goal));
  /** The drawer stays open after a comment is sent, so that the user can add another. */
  readonly edit = new EditDrawer<{ text: string }, CommentsDrawerContext>({
    open: ({ goal }) => {
      void this.goal.clearAndLoad(goal);
      return { text: '' };
    },
    save: ({ text }) => tellGoalsChangeAfter(this.commentSave.save(text.trim())),
    nextRecord: () => ({ text: '' }),
    toast: 'goals.comment.sent',
  });
  private readonly commentSave = new IdempotentSave<string, GoalComment | undefined>({
    create: async (text, requestId) => {
      await goals.comment(this.goal.value!, { text, requestId });
      return undefined;
    },
    find: async () => {
      const { comments = [] } = await goals.read(this.goal.value!);
      return comments;
    },
    isIt: (comment, text) =>
      !this.shownCommentIds.has(comment.id) &&
      comment.createdByUEId === userInfo().guid &&
      comment.text === text,
  });

  connect(place: Place) {
    this.edit.connect(place);
    return [this.goal.end, onGoalsChange(this.goal.reload)];
  }

  private get shownCommentIds() {
    return new Set(this.goal.value?.comments?.map(({ id }) => id));
  }
}

const threadEntriesOf = ({ comments = [] }: Goal): ThreadEntry[] =>
  comments.map(({ createdBy: { name }, createdByUEId, ...comment }) => ({
    ...comment,
    writtenBy: {
      guid: createdByUEId,
      firstName: name?.displayFirstName,
      lastName: name?.displayLastName,
    },
  }));

const drawer = 'vandrel.app.humanresources.drawers.gdGoalCommentDrawer';
const keys = 'vandrel.app.humanresources.drawers.goal.drawer.comments';

export const CommentsDrawer = observer(function CommentsDrawer() {
  const text = useText<Key>();
  const { edit, goal } = useController(() => new CommentsController());
  const field = edit.value && edit.field('text');
  return (
    <EditDrawerFrame
      edit={edit}
      title={<span data-vndlautoid={`${drawer}.header`}>{text(`${keys}.title`)}</span>}
      cancel="qel.core.label.close"
      save={goal.value ? 'notes.reply.send' : null}
      errorId={`${drawer}.saveComment.error`}
    >
      {() => (
        <QelLoad load={goal} header="goals.failed" autoId="goals-comment-drawer-error">
          {(found) => (
            <div className="notes-form">
              <GoalCard goal={found} />
              <Thread
                label={`${keys}.title`}
                entries={threadEntriesOf(found)}
                visibleCount={20}
                earlierText="goals.comments.earlier"
              />
              <QelField
                {...field!}
                rows={3}
                label={`${keys}.typeMessage`}
                required
                error="goals.comment.missing"
                onChange={(words) => field!.onChange(removeEmojis(words).trimStart())}
              />
            </div>
          )}
        </QelLoad>
      )}
    </EditDrawerFrame>
  );
});
