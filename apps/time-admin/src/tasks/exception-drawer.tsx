import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { reported } from '@vandrel/time/analytics';
import { displayTime } from '@vandrel/time/clock';
import { transactions } from '@vandrel/time/codes';
import type { TimeCardExceptionRecord } from '@vandrel/time/tasks';
import { observer } from 'mobx-react-lite';
import { type TaskReport, taskAnalytics } from './task-analytics';
import { TaskDrawer } from './task-drawer';
import { TaskFrame } from './task-frame';
import type { Key } from './texts/en';

type ExceptionTask = TaskDrawer<TimeCardExceptionRecord>;

const reportOf = ({ report, task }: ExceptionTask): TaskReport => ({
  ...report,
  requestId: task.TaskTypeObject.timeSlicePostExceptionDetailID,
});

async function acknowledge(task: ExceptionTask): Promise<void> {
  const { affectedUserID: userId = 0, timeSlicePostExceptionDetailID: ExceptionDetailID = 0 } = task.task.TaskTypeObject;
  const sent = task.account.call('ADMIN.TIMETRACK.TIMECARD.ACKNOWLEDGE_TIMECARD_EXCEPTION', { userId, ExceptionDetailID });
  const report = reportOf(task);
  await reported(sent, (isDone) => taskAnalytics.TimeCardExceptionDrawerAcknowledgeTimeCardException({ ...report, isDone }));
  taskAnalytics.ActionItemsCompleted({ ...report, actionItemTaskType: 'Exception' });
}

const reportOpened = (task: ExceptionTask) =>
  taskAnalytics.TimeCardExceptionDrawerOpenExceptionRequestDrawer({ ...reportOf(task), isActionable: task.record !== undefined });

const exceptionTask = () =>
  new TaskDrawer<TimeCardExceptionRecord>({
    measure: {
      name: 'Load [TimeApp AdminTaskDrawer] TimeCardException',
      tag: 'load time card exception drawer',
      transaction: transactions.LOAD_ADMIN_TASK_TIMECARDEXCEPTION_DRAWER,
    },
    open: ({ account, task }, step) => {
      const { affectedUserID: UserId = 0, timeSlicePostExceptionDetailID: ExceptionDetailID = 0 } = task.TaskTypeObject;
      const asked = { UserId, AssumedId: account.userGuid, ExceptionDetailID, customerId: task.CustomerID };
      return account.record('ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION', asked, step);
    },
    save: acknowledge,
    toast: () => 'vandrel.app.time.admin.drawers.TimeCardExceptionTaskDrawer.acknowledge.success' satisfies Key,
    onOpened: reportOpened,
    onFailed: reportOpened,
    onClosed: (task, way) => taskAnalytics.TimeCardExceptionDrawerCloseDrawerWithoutAcknowledge(reportOf(task), way),
  });

/** Something that did not go by the company’s rules, such as a late start. */
export const TimeCardExceptionDrawer = observer(function TimeCardExceptionDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const task = useController(exceptionTask);
  const { applyToDate } = task.edit.context?.taskData.TaskTypeObject ?? {};
  return (
    <TaskFrame task={task} title="vandrel.app.time.admin.tasks.TimeCardException" save="vandrel.app.time.admin.tasks.acknowledge">
      {({ ExceptionName, ExceptionPunchTime, ExceptionMessage, EmpIdentifier }) => (
        <Facts>
          <Fact label={text('vandrel.app.time.admin.tasks.what')}>{ExceptionName}</Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.day')}>{applyToDate && dates.day(applyToDate, 'weekday')}</Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.time')}>
            {ExceptionPunchTime && displayTime(ExceptionPunchTime, task.preference)}
          </Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.message')}>{ExceptionMessage !== ExceptionName && ExceptionMessage}</Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.employeeId')}>{EmpIdentifier}</Fact>
        </Facts>
      )}
    </TaskFrame>
  );
});
