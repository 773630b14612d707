import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { figureText, qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import { TimeRefusal } from '@vandrel/time/account';
import { measuredTransactions } from '@vandrel/time/codes';
import { rightsIn } from '@vandrel/time/rights';
import type { AdjustmentToReview } from '@vandrel/time/tasks';
import { observer } from 'mobx-react-lite';
import { hasVisibleUnits, readAdjustment } from './adjustment';
import {
  adjustmentAnalytics,
  adjustmentFactsOf,
  adjustmentUsageTracker,
} from './adjustment-analytics';
import { TaskDrawer } from './task-drawer';
import { TaskDrawerFrame } from './task-drawer-frame';
import type { TaskKind } from './task-kind';
import type { Key } from './texts/en';

interface ReviewedAdjustment extends AdjustmentToReview {
  canEdit: boolean;
}

const payAdjustment: TaskKind<ReviewedAdjustment> = {
  loadMeasure: {
    name: 'PayAdjustmentRequest',
    tag: 'load pay adjustment request drawer',
    transaction: measuredTransactions.LOAD_ADMIN_TASK_PAYADJUSTMENT_DRAWER,
  },
  read: async ({ account, task }, step) => {
    const [adjustment, access] = await Promise.all([
      readAdjustment(account, task, step),
      account.access(),
    ]);
    return {
      recordToDecide: { ...adjustment, canEdit: rightsIn(access).section('PAY_ADJUSTMENTS').edit },
    };
  },
  send: async ({ account, record }) => {
    const { UserID: EmployeeID, PayAdjustmentDataID, HashCode } = record;
    const params = { EmployeeID, PayAdjustments: [{ PayAdjustmentDataID, HashCode }] };
    const { PayAdjustments: [result] = [] } = await account.call(
      'ADMIN.TIMETRACK.PAYADJUSTMENT.ACKNOWLEDGE_PAY_ADJUSTMENTS',
      params,
    );
    if (result && !result.Success) throw new TimeRefusal(result);
  },
  toast: () => 'vandrel.app.time.admin.tasks.acknowledged',
};

const money = (amount: number | null | undefined) =>
  amount != null && qelBigDecimalToCurrency(new BigDecimal(amount));
/** Formats a rate. Rates may have tenths of a cent, for example for mileage. */
const rate = (figure: number | null | undefined) => figure != null && rateText(figure);

/**
 * The drawer for a pay adjustment that an employee has entered, such as mileage. It is paid in
 * addition to the hours.
 */
export const PayAdjustmentDrawer = observer(function PayAdjustmentDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const task = useController(() => new TaskDrawer(payAdjustment, adjustmentUsageTracker));
  const { record } = task;
  const edit = () => {
    const facts = adjustmentFactsOf(task);
    adjustmentAnalytics.edit(facts);
    const id = 'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequestEdit';
    void task.edit.openDrawer(id, {
      account: task.account,
      task: task.task,
      adjustment: record!,
      facts,
      onSaved: task.reload,
    });
  };
  return (
    <TaskDrawerFrame
      task={task}
      title="vandrel.app.time.admin.tasks.PayAdjustmentRequest"
      save="vandrel.app.time.admin.tasks.acknowledge"
      actions={
        record?.canEdit && (
          <QelButton text="vandrel.app.time.admin.tasks.edit" autoId="task.edit" onClick={edit} />
        )
      }
    >
      {(adjustment) => (
        <Facts>
          <Fact label="vandrel.app.time.admin.tasks.what">{adjustment.PayAdjustmentName}</Fact>
          <Fact label="vandrel.app.time.admin.tasks.day">
            {dates.day(adjustment.PayAdjustmentDate, 'weekday')}
          </Fact>
          {adjustment.UseFormula && hasVisibleUnits(adjustment) && (
            <Fact label="vandrel.app.time.admin.tasks.units">
              {figureText(new BigDecimal(adjustment.Unit!))} {adjustment.UnitLabel}
            </Fact>
          )}
          <Fact label="vandrel.app.time.admin.tasks.rate">
            {adjustment.UseFormula && rate(adjustment.PayPerUnit)}
          </Fact>
          <Fact label="vandrel.app.time.admin.tasks.amount">
            {money(adjustment.Amount) || text('vandrel.app.time.admin.tasks.hidden')}
          </Fact>
          <Fact label="vandrel.app.time.admin.tasks.where">{adjustment.LLDisplayName}</Fact>
          <Fact label="vandrel.app.time.admin.tasks.note">{adjustment.Notes?.trim()}</Fact>
        </Facts>
      )}
    </TaskDrawerFrame>
  );
});
