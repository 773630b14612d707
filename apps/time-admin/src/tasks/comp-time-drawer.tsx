import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { isRefusal } from '@vandrel/framework/sent-once';
import { TimeRefusal } from '@vandrel/time/account';
import { reported } from '@vandrel/time/analytics';
import { orUnknown, withoutZone } from '@vandrel/time/clock';
import { compTimeStatuses, statusCodes, transactions } from '@vandrel/time/codes';
import type { CompTimeToDecide } from '@vandrel/time/tasks';
import { observer } from 'mobx-react-lite';
import { toasts } from './decision-toasts';
import { useHours } from './hours';
import { type TaskReport, taskAnalytics } from './task-analytics';
import { during, type Step, TaskDrawer } from './task-drawer';
import { TaskFrame } from './task-frame';
import type { Key } from './texts/en';

type CompTimeTask = TaskDrawer<CompTimeToDecide>;

const reportOf = ({ report, task }: CompTimeTask): TaskReport => ({ ...report, requestId: task.TaskTypeObject.compTimeRequestID });
const about = ({ task }: CompTimeTask) => {
  const { compTimeRequestID = 0, affectedUserID = 0 } = task.TaskTypeObject;
  return { id: compTimeRequestID, userId: affectedUserID, assumedId: 'string' };
};

function read(task: CompTimeTask, step?: Step) {
  const { id: requestId, ...person } = about(task);
  const asked = { requestId, ...person, customerId: task.task.CustomerID };
  return task.account.call('ADMIN.TIMETRACK.COMPTIMEREQUEST.GET_COMP_TIME_REQUESTS', asked, step);
}

async function decide(task: CompTimeTask, isApprove: boolean): Promise<void> {
  const { id: compTimeRequestId, ...person } = about(task);
  const measure = {
    name: 'Action [TimeApp AdminTaskDrawer] CompTimeRequest',
    tag: 'action comp time request drawer',
    transaction: transactions.ADMIN_COMPTIME_APPROVE_DENY,
  };
  const asked = { compTimeRequestId, ...person, mgrNote: '', isApprove };
  const sent = during(measure, (step) =>
    task.account.call('ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL', asked, step),
  ).catch(async (error) => {
    // Where the answer is lost, a colleague may have decided otherwise before this had arrived.
    const other = isApprove ? compTimeStatuses.DENIED : compTimeStatuses.APPROVED;
    if (isRefusal(error) || (await read(task)).RequestStatus !== other) throw error;
    throw new TimeRefusal({ Success: false, StatusCode: statusCodes.INVALID_REQUEST });
  });
  const told = isApprove ? taskAnalytics.AcceptComptimeRequest : taskAnalytics.DenyComptimeRequest;
  await reported(sent, (isDone) => told({ ...reportOf(task), isDone }));
}

const compTimeTask = () =>
  new TaskDrawer<CompTimeToDecide>({
    measure: {
      name: 'Load [TimeApp AdminTaskDrawer] CompTimeRequest',
      tag: 'load comp time request drawer',
      transaction: transactions.LOAD_ADMIN_TASK_COMPTIME_DRAWER,
    },
    open: async (task, step) => {
      const request = await read(task, step);
      // One that was taken back comes without anything in it.
      const isThere = Boolean(request.EmployeeId || request.EmployeeName || request.RequestedHours);
      return isThere && request.RequestStatus === compTimeStatuses.REQUESTED ? request : undefined;
    },
    save: (task) => decide(task, true),
    toast: () => toasts.approved,
    onOpened: (task) => taskAnalytics.OpenCompTimeRequest({ ...reportOf(task), isActionable: task.record !== undefined }),
    onClosed: (task, way) => taskAnalytics.CloseComptimeRequest(reportOf(task), way),
  });

/** Overtime that somebody wants to take as time off. */
export const CompTimeDrawer = observer(function CompTimeDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const hours = useHours();
  const task = useController(compTimeTask);
  return (
    <TaskFrame
      task={task}
      title="vandrel.app.time.admin.tasks.CompTimeRequest"
      save="vandrel.app.time.admin.tasks.approve"
      onDeny={() => void task.settleBy(() => decide(task, false), toasts.denied)}
    >
      {({ RequestedHours, TotalOvertime, EmployeeNote, StartDate, SubmittedOn }) => (
        <Facts>
          <Fact label={text('vandrel.app.time.admin.tasks.requested')}>{hours(3600 * orUnknown(RequestedHours))}</Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.overtime')}>{hours(3600 * orUnknown(TotalOvertime))}</Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.days')}>
            {dates.period({ startDate: StartDate, endDate: task.task.TaskTypeObject.endDateTime ?? StartDate })}
          </Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.asked')}>{dates.moment(`${withoutZone(SubmittedOn)}Z`, 'medium')}</Fact>
          <Fact label={text('vandrel.app.time.admin.tasks.note')}>{EmployeeNote?.trim()}</Fact>
        </Facts>
      )}
    </TaskFrame>
  );
});
