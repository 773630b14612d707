import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { displayMoment, orNaN } from '@vandrel/time/clock';
import { compTimeStatuses, measuredTransactions } from '@vandrel/time/codes';
import type { CompTimeToDecide } from '@vandrel/time/tasks';
import { observer } from 'mobx-react-lite';
import { useHoursFormatter } from './hours-formatter';
import { type TaskState, type TaskUsageTracker, taskAnalytics } from './task-analytics';
import { TaskDrawer } from './task-drawer';
import { TaskDrawerFrame } from './task-drawer-frame';
import type { TaskKind } from './task-kind';

/**
 * True if the request is surely decided. Any other status can be sent to the service, which refuses
 * if it is decided.
 */
const isDecided = ({ RequestStatus }: CompTimeToDecide) =>
  RequestStatus === compTimeStatuses.APPROVED ||
  RequestStatus === compTimeStatuses.DENIED ||
  RequestStatus === compTimeStatuses.CONVERTED;

const compTime: TaskKind<CompTimeToDecide> = {
  loadMeasure: {
    name: 'CompTimeRequest',
    tag: 'load comp time request drawer',
    transaction: measuredTransactions.LOAD_ADMIN_TASK_COMPTIME_DRAWER,
  },
  read: async ({ account, task }, step) => {
    const { compTimeRequestID: requestId = 0, affectedUserID: userId = 0 } = task.TaskTypeObject;
    const params = { requestId, userId, assumedId: 'string', customerId: task.CustomerID };
    const request = await account.call(
      'ADMIN.TIMETRACK.COMPTIMEREQUEST.GET_COMP_TIME_REQUESTS',
      params,
      step,
    );
    // The service sends an empty record for a request that the employee has withdrawn.
    if (!request.EmployeeId && !request.EmployeeName && !request.RequestedHours) return {};
    return isDecided(request) ? { settledRecord: request } : { recordToDecide: request };
  },
  sendMeasure: {
    name: 'CompTimeRequest',
    tag: 'action comp time request drawer',
    transaction: measuredTransactions.ADMIN_COMPTIME_APPROVE_DENY,
  },
  send: ({ account, task, isApproved: isApprove }, step) => {
    const { compTimeRequestID: compTimeRequestId = 0, affectedUserID: userId = 0 } =
      task.TaskTypeObject;
    const params = { compTimeRequestId, userId, assumedId: 'string', mgrNote: '', isApprove };
    return account.call('ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL', params, step);
  },
  isSameDecision: ({ RequestStatus }, { isApproved }) =>
    (RequestStatus !== compTimeStatuses.DENIED) === isApproved,
};

function compTimeUsageTracker({
  facts: taskFacts,
  task,
}: TaskState<CompTimeToDecide>): TaskUsageTracker<CompTimeToDecide> {
  const facts = { ...taskFacts, requestId: task.TaskTypeObject.compTimeRequestID };
  return {
    trackOpening: (isActionable) => taskAnalytics.openCompTime({ ...facts, isActionable }),
    trackClosing: (buttonText) => taskAnalytics.closeCompTime(facts, buttonText),
    trackDecision: ({ isApproved }, isDone) =>
      (isApproved ? taskAnalytics.approveCompTime : taskAnalytics.denyCompTime)({
        ...facts,
        isDone,
      }),
  };
}

/** The drawer for a request to take overtime as time off. */
export const CompTimeDrawer = observer(function CompTimeDrawer() {
  const dates = useDates();
  const hours = useHoursFormatter();
  const task = useController(() => new TaskDrawer(compTime, compTimeUsageTracker));
  return (
    <TaskDrawerFrame
      task={task}
      title="vandrel.app.time.admin.tasks.CompTimeRequest"
      save="vandrel.app.time.admin.tasks.approve"
      canDeny
    >
      {({ RequestedHours, TotalOvertime, EmployeeNote, StartDate, SubmittedOn }, isOpen) =>
        isOpen && (
          <Facts>
            <Fact label="vandrel.app.time.admin.tasks.requested">
              {hours(3600 * orNaN(RequestedHours))}
            </Fact>
            <Fact label="vandrel.app.time.admin.tasks.overtime">
              {hours(3600 * orNaN(TotalOvertime))}
            </Fact>
            <Fact label="vandrel.app.time.admin.tasks.days">
              {dates.period({
                startDate: StartDate,
                endDate: task.task.TaskTypeObject.endDateTime ?? StartDate,
              })}
            </Fact>
            <Fact label="vandrel.app.time.admin.tasks.asked">
              {displayMoment(SubmittedOn, task.preference)}
            </Fact>
            <Fact label="vandrel.app.time.admin.tasks.note">{EmployeeNote?.trim()}</Fact>
          </Facts>
        )
      }
    </TaskDrawerFrame>
  );
});
