import { useController } from '@vandrel/framework/controller';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { displayMoment } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import type { BuyoutToDecide } from '@vandrel/time/tasks';
import { isCancellationRequested, isDecided } from '@vandrel/time/time-off-status';
import { observer } from 'mobx-react-lite';
import { buyoutUsageTracker } from './buyout-analytics';
import { useHoursFormatter } from './hours-formatter';
import { RequestStatus } from './request-status';
import { TaskDrawer } from './task-drawer';
import { DecidedFacts, TaskDrawerFrame } from './task-drawer-frame';
import type { TaskKind } from './task-kind';
import { decideTimeOff, relevantValuesOf } from './time-off-decision';
import { isGranted } from './time-off-request';

/** Adds `days`, as time off requests have them. A buyout counts as a single day. */
const withDay = (request: BuyoutToDecide) => ({ ...request, days: [request] });

const buyout: TaskKind<BuyoutToDecide> = {
  loadMeasure: {
    name: 'BuyoutRequest',
    tag: 'load buyout request drawer',
    transaction: measuredTransactions.LOAD_ADMIN_TASK_BUYOUT_DRAWER,
  },
  read: async ({ account, task }, step) => {
    const { timeOffRequestID = 0 } = task.TaskTypeObject;
    const request = await account.record(
      'ADMIN.TIMEOFF.GET_BUYOUT_REQUEST',
      { timeOffRequestID, customerId: task.CustomerID },
      step,
    );
    return {
      recordToDecide: isDecided(request.RequestStatus) ? undefined : request,
      settledRecord: request,
    };
  },
  comment: ({ isApproved }) => (isApproved ? 'approve' : 'deny'),
  relevantValues: (request) => relevantValuesOf(withDay(request)),
  send: ({ account, record, isApproved, comment }) =>
    decideTimeOff(account, withDay(record), [isApproved], comment),
  isSameDecision: ({ RequestStatus }, { isApproved }) => isGranted(RequestStatus) === isApproved,
};

/** The drawer for a request to be paid for time off instead of taking it. */
export const BuyoutDrawer = observer(function BuyoutDrawer() {
  const hours = useHoursFormatter();
  const task = useController(() => new TaskDrawer(buyout, buyoutUsageTracker));
  const isCancellation = isCancellationRequested(task.record?.RequestStatus ?? '');
  return (
    <TaskDrawerFrame
      task={task}
      title={`vandrel.app.time.admin.tasks.BuyoutRequest${isCancellation ? '.cancellation' : ''}`}
      save="vandrel.app.time.admin.tasks.approve"
      canDeny
    >
      {(
        {
          PayTypeName,
          DateTimeSubmitted,
          EmployeeNote,
          AvailableBuyoutBalance: available = Number.NaN,
          RequestedHours: requested = Number.NaN,
          ...request
        },
        isOpen,
      ) => (
        <>
          {!isOpen && (
            <div>
              <RequestStatus status={request.RequestStatus} />
            </div>
          )}
          <Facts>
            <Fact label="vandrel.app.time.admin.tasks.type">{PayTypeName}</Fact>
            <Fact label="vandrel.app.time.admin.tasks.asked">
              {displayMoment(DateTimeSubmitted, task.preference)}
            </Fact>
            <Fact label="vandrel.app.time.admin.tasks.note">{EmployeeNote?.trim()}</Fact>
            <DecidedFacts
              decided={{
                status: request.RequestStatus,
                decidedBy: request.ActionedBy,
                mgrNote: request.ManagerNote,
              }}
            />
          </Facts>
          <Facts align="end">
            {isOpen && (
              <Fact label="vandrel.app.time.admin.tasks.payable">{hours(3600 * available)}</Fact>
            )}
            <Fact label="vandrel.app.time.admin.tasks.requested">{hours(3600 * requested)}</Fact>
            {isOpen && (
              <Fact label="vandrel.app.time.admin.tasks.remaining" isTotal>
                {hours(3600 * (available - requested))}
              </Fact>
            )}
          </Facts>
        </>
      )}
    </TaskDrawerFrame>
  );
});
