import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { LeaveReports } from './task-analytics';
import { wayOf } from './task-drawer';
import type { Key } from './texts/en';

export interface CommentContext {
  affectedUserName?: string;
  decision: 'approve' | 'deny' | 'submit';
  /** What was said before the decision was refused. */
  mgrNote: string;
  /** Whoever leaves it with a comment is asked, and that is reported. */
  reports?: LeaveReports;
}
export interface CommentGiven {
  mgrNote: string;
}

const commentDrawer = () => {
  const edit: EditDrawer<CommentGiven, CommentContext> = new EditDrawer<CommentGiven, CommentContext>({
    open: ({ mgrNote }) => ({ mgrNote }),
    save: ({ mgrNote }): CommentGiven => ({ mgrNote: mgrNote.trim() }),
    handsBack: true,
    onAsked: ({ cause }) => edit.context!.reports?.asked?.(wayOf(cause, 'Cancel')),
    onAnswered: (stays) => edit.context!.reports?.answered?.(stays),
  });
  return edit;
};

/** The last step of a decision: what there is to say about it. */
export const CommentDrawer = observer(function CommentDrawer() {
  const text = useText<Key>();
  const edit = useController(commentDrawer);
  const { decision = 'approve', affectedUserName } = edit.context ?? {};
  return (
    <EditFrame
      edit={edit}
      title={text(`vandrel.app.time.admin.tasks.comment.${decision}`)}
      subtitle={affectedUserName}
      save={text(`vandrel.app.time.admin.tasks.${decision}`)}
    >
      {() => <QelField {...edit.field('mgrNote')} label={text('vandrel.app.time.admin.tasks.comment')} rows={4} autoId="task.comment" />}
    </EditFrame>
  );
});
