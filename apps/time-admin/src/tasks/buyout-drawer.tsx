import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { reported } from '@vandrel/time/analytics';
import { withoutZone } from '@vandrel/time/clock';
import { transactions } from '@vandrel/time/codes';
import type { BuyoutToDecide } from '@vandrel/time/tasks';
import { isDecided, isToTakeBack } from '@vandrel/time/time-off-status';
import { observer } from 'mobx-react-lite';
import { type BuyoutReport, buyoutAnalytics } from './buyout-analytics';
import { toasts } from './decision-toasts';
import { useHours } from './hours';
import { RequestStatus } from './request-status';
import { TaskDrawer } from './task-drawer';
import { DecidedFacts, TaskFrame } from './task-frame';
import type { Key } from './texts/en';
import { decide } from './time-off-decision';

type BuyoutTask = TaskDrawer<BuyoutToDecide>;

const reportOf = ({ report, record, task }: BuyoutTask): BuyoutReport => ({
  ...report,
  requestId: task.TaskTypeObject.timeOffRequestID,
  empId: record?.EmployeeId,
  statusOfRequest: record?.RequestStatus ?? report.statusOfRequest,
});

/** Hours that are to be paid for count as one day. */
const withDay = (request: BuyoutToDecide | undefined) => request && { ...request, days: [request] };

async function decideBuyout(task: BuyoutTask, isApprove: boolean): Promise<void> {
  const { account, record } = task;
  const report = reportOf(task);
  (isApprove ? buyoutAnalytics.AcceptBuyoutRequest : buyoutAnalytics.DenyBuyoutRequest)(report);
  const MgrNotes = await task.comment({
    decision: isApprove ? 'approve' : 'deny',
    reports: {
      asked: (way) => buyoutAnalytics.DirtyPromptDisplayedForBuyoutComment(report, way),
      left: () => buyoutAnalytics.DirtyPromptSelectedForAbandon(report),
      stayed: () => buyoutAnalytics.DirtyPromptSelectedForContinue(report),
    },
  });
  const told = MgrNotes ? buyoutAnalytics.CommentIncludedWithBuyoutRequest : buyoutAnalytics.CommentNotIncludedWithBuyoutRequest;
  const now = async () => withDay(await task.now());
  const sent = decide(account, { request: withDay(record)!, now, approvals: [isApprove], MgrNotes });
  await reported(sent, (isDone) => told(report, isApprove, isDone));
}

const buyoutTask = () =>
  new TaskDrawer<BuyoutToDecide>({
    measure: {
      name: 'Load [TimeApp AdminTaskDrawer] BuyoutRequest',
      tag: 'load buyout request drawer',
      transaction: transactions.LOAD_ADMIN_TASK_BUYOUT_DRAWER,
    },
    open: async ({ account, task, context, onlyShow }, step) => {
      const { timeOffRequestID = 0 } = task.TaskTypeObject;
      const request = await account.record('ADMIN.TIMEOFF.GET_BUYOUT_REQUEST', { timeOffRequestID, customerId: task.CustomerID }, step);
      return !isDecided(request.RequestStatus) && context.canDecide !== false ? request : onlyShow(request);
    },
    save: (task) => decideBuyout(task, true),
    toast: () => toasts.approved,
    onOpened: (task) => buyoutAnalytics.OpenBuyoutRequest({ ...reportOf(task), isActionable: task.record !== undefined }),
    onClosed: (task, way) => buyoutAnalytics.CloseBuyoutRequest(reportOf(task), way),
  });

/** Hours that somebody wants to be paid for instead of taking them off. */
export const BuyoutDrawer = observer(function BuyoutDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const hours = useHours();
  const task = useController(buyoutTask);
  const isCancellation = isToTakeBack(task.record?.RequestStatus ?? '');
  return (
    <TaskFrame
      task={task}
      title={`vandrel.app.time.admin.tasks.BuyoutRequest${isCancellation ? '.cancellation' : ''}`}
      save="vandrel.app.time.admin.tasks.approve"
      onDeny={() => void task.settleBy(() => decideBuyout(task, false), toasts.denied)}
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
            <Fact label={text('vandrel.app.time.admin.tasks.type')}>{PayTypeName}</Fact>
            <Fact label={text('vandrel.app.time.admin.tasks.asked')}>{dates.moment(`${withoutZone(DateTimeSubmitted)}Z`, 'medium')}</Fact>
            <Fact label={text('vandrel.app.time.admin.tasks.note')}>{EmployeeNote?.trim()}</Fact>
            <DecidedFacts decided={{ status: request.RequestStatus, by: request.ActionedBy, mgrNote: request.ManagerNote }} />
          </Facts>
          <Facts align="end">
            {isOpen && <Fact label={text('vandrel.app.time.admin.tasks.available')}>{hours(3600 * available)}</Fact>}
            <Fact label={text('vandrel.app.time.admin.tasks.requested')}>{hours(3600 * requested)}</Fact>
            {isOpen && (
              <Fact label={text('vandrel.app.time.admin.tasks.remaining')} isTotal>
                {hours(3600 * (available - requested))}
              </Fact>
            )}
          </Facts>
        </>
      )}
    </TaskFrame>
  );
});
