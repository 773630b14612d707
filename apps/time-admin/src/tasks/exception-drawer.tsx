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
  loadMeasure: {
    name: 'TimeCardException',
    tag: 'load time card exception drawer',
    transaction: measuredTransactions.LOAD_ADMIN_TASK_TIMECARDEXCEPTION_DRAWER,
  },
  read: async ({ account, task }, step) => {
    const { affectedUserID: UserId = 0, timeSlicePostExceptionDetailID: ExceptionDetailID = 0 } =
      task.TaskTypeObject;
    const params = {
      UserId,
      AssumedId: account.userGuid,
      ExceptionDetailID,
      customerId: task.CustomerID,
    };
    return {
      recordToDecide: await account.record(
        'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION',
        params,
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
  facts: taskFacts,
  task,
}: TaskState<TimeCardExceptionRecord>): TaskUsageTracker<TimeCardExceptionRecord> {
  const facts = { ...taskFacts, requestId: task.TaskTypeObject.timeSlicePostExceptionDetailID };
  return {
    trackOpening: (isActionable) => taskAnalytics.openException({ ...facts, isActionable }),
    trackLoadFailure: () => taskAnalytics.openException({ ...facts, isActionable: false }),
    trackClosing: (buttonText) => taskAnalytics.closeException(facts, buttonText),
    trackDecision: (_decision, isDone) => {
      taskAnalytics.acknowledgeException({ ...facts, isDone });
      if (isDone) taskAnalytics.complete({ ...facts, actionItemTaskType: 'Exception' });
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
