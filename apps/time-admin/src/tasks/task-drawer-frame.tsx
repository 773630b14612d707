import './tasks.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import {
  EditDrawerFrame,
  type EditDrawerFrameProps,
} from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact } from '@vandrel/framework/kit/facts';
import { normalizedStatus } from '@vandrel/time/time-off-status';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { TaskDrawer } from './task-drawer';
import { AndOthers } from './task-row';
import type { Key } from './texts/en';
import type { EarlierDecision } from './time-off-request';

interface TaskDrawerFrameProps<R>
  extends Pick<EditDrawerFrameProps<object>, 'canSave' | 'actions'> {
  task: TaskDrawer<R, any>;
  title: Key;
  /** The text of the primary button. */
  save: Key;
  canDeny?: boolean;
  /** True if the decision applies to several employees at once. */
  isForAll?: boolean;
  /** `isOpen` is false if there is nothing to decide, only something to read. */
  children(record: R, isOpen: boolean): ReactNode;
}

/**
 * The frame of all task drawers. It shows the employee, the details and the buttons. If there is
 * nothing to decide any more, it says why.
 */
export const TaskDrawerFrame = observer(function TaskFrame<R>({
  task,
  title,
  save,
  canDeny,
  isForAll,
  actions,
  children,
  ...frame
}: TaskDrawerFrameProps<R>) {
  const { edit, record, taskEnd, endReason, settled } = task;
  const shown = record ?? settled;
  const about = edit.context?.taskData;
  const deny = canDeny && (
    <QelButton
      text={`vandrel.app.time.admin.tasks.${isForAll ? 'denyAll' : 'deny'}` satisfies Key}
      autoId="task.deny"
      onClick={() => void task.deny()}
    />
  );
  return (
    <EditDrawerFrame
      {...frame}
      edit={edit}
      title={title}
      subtitle={
        about && (
          <>
            {about.TaskTypeObject.affectedUserName}{' '}
            <small>{about.TaskTypeObject.affectedEmpIdentifier ?? numberIn(shown)}</small>{' '}
            <AndOthers task={about} />
          </>
        )
      }
      save={taskEnd || shown !== record ? null : save}
      actions={
        record && (
          <>
            {deny}
            {actions}
          </>
        )
      }
    >
      {() => (
        <>
          {taskEnd && (
            <QelEmptyStateMessage
              title={`vandrel.app.time.admin.tasks.end.${taskEnd}` satisfies Key}
              description={
                endReason ?? (`vandrel.app.time.admin.tasks.end.${taskEnd}.text` satisfies Key)
              }
              autoId={`task.${taskEnd}`}
            />
          )}
          {shown && <div className="time-task">{children(shown, shown === record)}</div>}
        </>
      )}
    </EditDrawerFrame>
  );
});

/** Returns the employee's number. The field has different names in different records. */
function numberIn(record: unknown): string | undefined {
  const { EmployeeId, EmpIdentifier } = (record ?? {}) as {
    EmployeeId?: string;
    EmpIdentifier?: string;
  };
  return EmployeeId ?? EmpIdentifier;
}

export function DecidedFacts({
  decided: { status, decidedBy, decidedOn, mgrNote },
}: {
  decided: EarlierDecision;
}) {
  const dates = useDates();
  const name = normalizedStatus(status);
  const how = name?.includes('Partially')
    ? 'partly'
    : name?.includes('Denied')
      ? 'denied'
      : 'approved';
  return (
    <>
      <Fact label={`vandrel.app.time.admin.tasks.decided.${how}` satisfies Key}>
        {name && decidedBy && [decidedBy, dates.day(decidedOn)].filter(Boolean).join(', ')}
      </Fact>
      <Fact label="vandrel.app.time.admin.tasks.mgrNote">{mgrNote?.trim()}</Fact>
    </>
  );
}
