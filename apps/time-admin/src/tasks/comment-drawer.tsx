import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { observer } from 'mobx-react-lite';
import type { LeaveUsageTracker } from './task-analytics';
import { leaveButtonText } from './task-drawer';
import type { Key } from './texts/en';

export interface CommentDrawerContext {
  affectedUserName?: string;
  decision: 'approve' | 'deny' | 'submit';
  /** The comment of an earlier try that was refused. */
  mgrNote: string;
  /** Tracks the question about unsaved changes. */
  usageTracker?: LeaveUsageTracker;
}
export interface CommentResult {
  mgrNote: string;
}

const commentDrawer = () =>
  new EditDrawer<CommentResult, CommentDrawerContext>({
    open: ({ mgrNote }) => ({ mgrNote }),
    save: ({ mgrNote }): CommentResult => ({ mgrNote: mgrNote.trim() }),
    returnsResult: true,
    onLeaveQuestion: ({ cause }, { usageTracker }) =>
      usageTracker?.trackLeavePrompt?.(leaveButtonText(cause, 'Cancel')),
    onLeaveAnswer: (stays, { usageTracker }) => usageTracker?.trackLeaveAnswer?.(stays),
  });

export const CommentDrawer = observer(function CommentDrawer() {
  const edit = useController(commentDrawer);
  const { decision = 'approve', affectedUserName } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={`vandrel.app.time.admin.tasks.comment.${decision}` satisfies Key}
      subtitle={affectedUserName}
      save={`vandrel.app.time.admin.tasks.${decision}` satisfies Key}
    >
      {() => (
        <QelField
          {...edit.field('mgrNote')}
          label="vandrel.app.time.admin.tasks.comment"
          rows={4}
          autoId="task.comment"
        />
      )}
    </EditDrawerFrame>
  );
});
