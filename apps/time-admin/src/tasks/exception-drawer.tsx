import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { displayTime } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import type { TimeCardExceptionRecord } from '@vandrel/time/tasks';
import { observer } from 'mobx-react-lite';
import { type TaskState, type TaskUsageTracker, taskAnalytics } from './task-analytics';
import { TaskDrawer } from './task-drawer';
import { TaskDrawerFrame } from './task-drawer-frame';
import type { TaskKind } from './task-kind';

const timeCardException: TaskKind<TimeCardExceptionRecord> = {
  reading: [
    'TimeCardException',
    'load time card exception drawer',
    measuredTransactions.LOAD_ADMIN_TASK_TIMECARDEXCEPTION_DRAWER,
  ],
  read: async ({ account, task }, step) => {
    const { affectedUserID: UserId = 0, timeSlicePostExceptionDetailID: ExceptionDetailID = 0 } =
      task.TaskTypeObject;
    const asked = {
      UserId,
      AssumedId: account.userGuid,
      ExceptionDetailID,
      customerId: task.CustomerID,
    };
    return {
      recordToDecide: await account.record(
        'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION',
        asked,
        step,
      ),
    };
  },
  send: ({ account, task }) => {
    const { affectedUserID: userId = 0, timeSlicePostExceptionDetailID: ExceptionDetailID = 0 } =
      task.TaskTypeObject;
    return account.call('ADMIN.TIMETRACK.TIMECARD.ACKNOWLEDGE_TIMECARD_EXCEPTION', {
      userId,
      ExceptionDetailID,
    });
  },
  toast: () => 'vandrel.app.time.admin.drawers.TimeCardExceptionTaskDrawer.acknowledge.success',
};

function exceptionUsageTracker({
  facts: ofTask,
  task,
}: TaskState<TimeCardExceptionRecord>): TaskUsageTracker<TimeCardExceptionRecord> {
  const report = { ...ofTask, requestId: task.TaskTypeObject.timeSlicePostExceptionDetailID };
  const opened = (isActionable: boolean) =>
    taskAnalytics.openException({ ...report, isActionable });
  return {
    trackOpening: opened,
    trackLoadFailure: () => opened(false),
    trackClosing: (way) => taskAnalytics.closeException(report, way),
    trackDecision: (_decision, isDone) => {
      taskAnalytics.acknowledgeException({ ...report, isDone });
      if (isDone) taskAnalytics.complete({ ...report, actionItemTaskType: 'Exception' });
    },
  };
}

/** The drawer for an exception, such as a late start. */
export const TimeCardExceptionDrawer = observer(function TimeCardExceptionDrawer() {
  const dates = useDates();
  const task = useController(() => new TaskDrawer(timeCardException, exceptionUsageTracker));
  const { applyToDate } = task.edit.context?.taskData.TaskTypeObject ?? {};
  return (
    <TaskDrawerFrame
      task={task}
      title="vandrel.app.time.admin.tasks.TimeCardException"
      save="vandrel.app.time.admin.tasks.acknowledge"
    >
      {({ ExceptionName, ExceptionPunchTime, ExceptionMessage }) => (
        <Facts>
          <Fact label="vandrel.app.time.admin.tasks.what">{ExceptionName}</Fact>
          <Fact label="vandrel.app.time.admin.tasks.day">{dates.day(applyToDate, 'weekday')}</Fact>
          <Fact label="vandrel.app.time.admin.tasks.time">
            {ExceptionPunchTime && displayTime(ExceptionPunchTime, task.preference)}
          </Fact>
          <Fact label="vandrel.app.time.admin.tasks.message">
            {ExceptionMessage !== ExceptionName && ExceptionMessage}
          </Fact>
        </Facts>
      )}
    </TaskDrawerFrame>
  );
});
