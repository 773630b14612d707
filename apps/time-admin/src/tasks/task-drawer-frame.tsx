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
  const { edit, record, taskEnd, endReason, settledRecord } = task;
  const shownRecord = record ?? settledRecord;
  const isOpen = shownRecord === record;
  const taskData = edit.context?.taskData;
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
        taskData && (
          <>
            {taskData.TaskTypeObject.affectedUserName}{' '}
            <small>
              {taskData.TaskTypeObject.affectedEmpIdentifier ?? employeeNumberIn(shownRecord)}
            </small>{' '}
            <AndOthers task={taskData} />
          </>
        )
      }
      save={isOpen && !taskEnd ? save : null}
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
          {shownRecord && <div className="time-task">{children(shownRecord, isOpen)}</div>}
        </>
      )}
    </EditDrawerFrame>
  );
});

/** Returns the employee's number. The field has different names in different records. */
function employeeNumberIn(record: unknown): string | undefined {
  const { EmployeeId, EmpIdentifier } = (record ?? {}) as {
    EmployeeId?: string;
    EmpIdentifier?: string;
  };
  return EmployeeId ?? EmpIdentifier;
}

function decisionNameOf(status: string | undefined): 'partly' | 'denied' | 'approved' {
  if (status?.includes('Partially')) return 'partly';
  return status?.includes('Denied') ? 'denied' : 'approved';
}

export function DecidedFacts({
  decided: { status, decidedBy, decidedOn, mgrNote },
}: {
  decided: EarlierDecision;
}) {
  const dates = useDates();
  const knownStatus = normalizedStatus(status);
  return (
    <>
      <Fact
        label={`vandrel.app.time.admin.tasks.decided.${decisionNameOf(knownStatus)}` satisfies Key}
      >
        {knownStatus && decidedBy && [decidedBy, dates.day(decidedOn)].filter(Boolean).join(', ')}
      </Fact>
      <Fact label="vandrel.app.time.admin.tasks.mgrNote">{mgrNote?.trim()}</Fact>
    </>
  );
}
