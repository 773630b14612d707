import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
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

const commentDrawer = () =>
  new EditDrawer<CommentGiven, CommentContext>({
    open: ({ mgrNote }) => ({ mgrNote }),
    save: ({ mgrNote }): CommentGiven => ({ mgrNote: mgrNote.trim() }),
    handsBack: true,
    onAsked: ({ cause }, { reports }) => reports?.asked?.(wayOf(cause, 'Cancel')),
    onAnswered: (stays, { reports }) => reports?.answered?.(stays),
  });

/** The last step of a decision: what there is to say about it. */
export const CommentDrawer = observer(function CommentDrawer() {
  const edit = useController(commentDrawer);
  const { decision = 'approve', affectedUserName } = edit.context ?? {};
  return (
    <EditFrame
      edit={edit}
      title={`vandrel.app.time.admin.tasks.comment.${decision}` satisfies Key}
      subtitle={affectedUserName}
      save={`vandrel.app.time.admin.tasks.${decision}` satisfies Key}
    >
      {() => <QelField {...edit.field('mgrNote')} label="vandrel.app.time.admin.tasks.comment" rows={4} autoId="task.comment" />}
    </EditFrame>
  );
});
