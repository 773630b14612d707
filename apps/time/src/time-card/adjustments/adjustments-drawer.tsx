import type { Day } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { dayIn } from '@vandrel/time/clock';
import type { EmployeePayAdjustment, PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { isOpenDay } from '@vandrel/time/periods';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { AmountText } from '../amount-text';
import type { TimeCardRangeDrawerContext } from '../range-drawers';
import type { Key } from '../texts/en';
import { AdjustmentForm } from './adjustment-form';
import { adjustmentAnalytics } from './analytics';
import { AdjustmentFields } from './fields';
import { aggregateHistory, type PayAdjustmentHistorySummary } from './history';
import { readAdjustments } from './sent-adjustment';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PayAdjustmentAddDrawer': TimeCardRangeDrawerContext;
  }
}

const tabs = [
  { id: 'add', text: 'app.time.adjustments.add', autoId: 'payAdjustments.add' },
  { id: 'history', text: 'app.time.adjustments.history', autoId: 'payAdjustments.history' },
] as const satisfies readonly { id: string; text: Key; autoId: string }[];
type Tab = (typeof tabs)[number]['id'];

const messages = 'payAdjustmentAddForm.errorid';
/** Returns the data that the employee approves. */
const approvedDataOf = ({
  PayAdjustmentDataID,
  PayAdjustmentID,
  Unit,
  Amount,
}: EmployeePayAdjustment) => [PayAdjustmentDataID, PayAdjustmentID, Unit, Amount].map(String);

class AdjustmentsController {
  readonly form = new AdjustmentForm<TimeCardRangeDrawerContext>((context) => this.open(context), {
    canAddSeveral: true,
  });
  readonly history = new Load(() => this.readHistory());
  readonly addableTypes = new Load(() => this.readTypes());
  readonly approving = new Action(
    (records: readonly EmployeePayAdjustment[]) => this.approve(records),
    messages,
  );
  context: TimeCardRangeDrawerContext | undefined = undefined;
  tab: Tab = 'history';

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    return [...this.form.connect(place), this.history.end, this.addableTypes.end];
  }

  get canAdd(): boolean {
    return Boolean(this.context?.isOpen && this.addableTypes.value?.length);
  }

  turnTo(tab: Tab) {
    this.tab = tab;
    const { context, history } = this;
    if (tab === 'add') adjustmentAnalytics.showForm(history.value?.length ?? 0, context!);
    else adjustmentAnalytics.showHistory(context!);
  }

  openPayAdjustment({ PayAdjustmentID, PayAdjustmentName }: PayAdjustmentHistorySummary, day: Day) {
    const { history, addableTypes } = this;
    const context = this.context!;
    const isOfType = (type: PayAdjustmentType) => type.PayAdjustmentID === PayAdjustmentID;
    const isOpen = isOpenDay(day, context.user);
    adjustmentAnalytics.openDetail(history.value?.length ?? 0, PayAdjustmentName, context);
    this.form.edit.openDrawer('vandrel.app.time.employee.drawers.PayAdjustmentDetailDrawer', {
      card: context,
      day,
      type: context.adjustmentTypes.find(isOfType),
      isEditable: isOpen && addableTypes.value?.some(isOfType) === true,
      isDeletable: isOpen,
    });
  }

  private async approve(records: readonly EmployeePayAdjustment[]) {
    const PayAdjustmentDataIDs = records.map((one) => one.PayAdjustmentDataID);
    const approval = { PayAdjustmentDataIDs, IsApproved: true } as const;
    // A manager may have changed an amount since the drawer was opened. Employees must not approve
    // amounts that they haven't seen.
    const history = await this.readHistory();
    const storedData = history.map(approvedDataOf);
    const isUnchanged = (record: EmployeePayAdjustment) =>
      storedData.some((data) => isEqual(data, approvedDataOf(record)));
    if (!records.every(isUnchanged)) {
      await this.history.keepAndLoad();
      throw objection('app.time.adjustments.changed');
    }
    const send = async () => {
      const isDone = await this.context!.account.value(
        'EMPLOYEE.PAYADJUSTMENTDATA.UPDATE_EMPLOYEE_APPROVAL',
        approval,
      );
      if (!isDone) throw new Error('The time service has not approved the pay adjustments.');
    };
    const isApproved = async () => {
      const history = await this.readHistory();
      const unapproved = history.filter((one) => !one.EmpApproved);
      return !unapproved.some((one) => PayAdjustmentDataIDs.includes(one.PayAdjustmentDataID));
    };
    await new IdempotentRequest().send(send, isApproved);
    void toast('app.time.adjustments.approved');
    await this.history.keepAndLoad();
  }

  /** Opens the tab for adding an adjustment first, if the employee can add any. */
  private async open(context: TimeCardRangeDrawerContext) {
    const reloadCurrentTimeCard = async () => {
      void this.history.keepAndLoad();
      await context.reloadCurrentTimeCard();
    };
    const card = { ...context, reloadCurrentTimeCard };
    this.context = card;
    await Promise.all([this.history.clearAndLoad(), this.addableTypes.clearAndLoad()]);
    if (this.canAdd) this.tab = 'add';
    return { card, types: this.addableTypes.value ?? [] };
  }

  private readHistory(): Promise<EmployeePayAdjustment[]> {
    const { account, range } = this.context!;
    return readAdjustments(account, range);
  }
  private async readTypes(): Promise<PayAdjustmentType[]> {
    const { account, preference, activeTypes } = this.context!;
    const { PreferenceID, LimitPayAdjustmentTypes } = preference;
    const allowedTypeIds = LimitPayAdjustmentTypes
      ? await account.rows('EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS', {
          PreferenceID,
        })
      : undefined;
    const types = activeTypes.filter(
      (type) => !allowedTypeIds || allowedTypeIds.includes(type.PayAdjustmentID),
    );
    // If loading the types failed at first, they arrive after the form was opened.
    this.form.context.types = types;
    return types;
  }
}

/**
 * The drawer with the pay adjustments of a range. One tab adds new ones, and the other lists the
 * existing ones.
 */
export const PayAdjustmentAddDrawer = observer(function PayAdjustmentAddDrawer() {
  const dates = useDates();
  const controller = useController(() => new AdjustmentsController());
  const { form, history, addableTypes, context, canAdd, tab, turnTo } = controller;
  const records = (
    <div hidden={canAdd && tab !== 'history'}>
      <QelMessages id={messages} />
      {/* If the types can’t be loaded, this shows the error and a button to retry. */}
      <QelLoad load={addableTypes} skeleton={null} autoId="payadjustment-adddrawer-oops">
        {() => null}
      </QelLoad>
      <QelLoad load={history}>
        {(adjustments) => <Records controller={controller} records={adjustments} />}
      </QelLoad>
    </div>
  );
  // `null` hides the button. The default text is used for `undefined`.
  const saveText = canAdd && tab === 'add' ? undefined : null;
  return (
    <EditDrawerFrame
      edit={form.edit}
      title={context?.preference.EmpHomePayAdjustmentsLabel || 'app.time.adjustments'}
      subtitle={
        context && dates.period({ startDate: context.range.start, endDate: context.range.end })
      }
      save={saveText}
    >
      {() =>
        canAdd ? (
          <QelTabs label="app.time.adjustments" tabs={tabs} value={tab} onChange={turnTo}>
            <div className="time-card-form" hidden={tab !== 'add'}>
              <AdjustmentFields form={form} />
            </div>
            {records}
          </QelTabs>
        ) : (
          records
        )
      }
    </EditDrawerFrame>
  );
});

interface RecordsProps {
  controller: AdjustmentsController;
  records: readonly EmployeePayAdjustment[];
}

const Records = observer(function Records({ controller, records }: RecordsProps) {
  const dates = useDates();
  const { approving, context } = controller;
  const { adjustmentTypes, preference, user } = context!;
  if (records.length === 0)
    return (
      <QelEmptyStateMessage
        title="app.time.adjustments.none"
        description="app.time.adjustments.noneText"
      />
    );
  const isApproved = records.every((one) => one.EmpApproved);
  const canApprove =
    preference.TimeCardApprovalsEnabled &&
    records.some((one) => isOpenDay(dayIn(one.PayAdjustmentDate), user));
  const statusTypeOf = (day: Day, EmpApproved: boolean) => {
    if (!isOpenDay(day, user)) return 'WAITING';
    return EmpApproved ? 'SUCCESS' : 'WARNING';
  };
  return (
    <div className="time-card-content">
      {aggregateHistory(records, adjustmentTypes).map((summary) => (
        <QelCard
          key={summary.PayAdjustmentID}
          header={summary.PayAdjustmentName}
          headerActions={<AmountText amount={summary.amount} />}
        >
          <QelCardList className="time-card-days">
            {summary.Days.map(({ day, amount, EmpApproved }) => (
              <QelRow
                key={day}
                autoId={`payAdjustments.${summary.PayAdjustmentID}.${day}`}
                onOpen={() => controller.openPayAdjustment(summary, day)}
              >
                <strong>{dates.day(day, 'shortWeekday')}</strong>
                <AmountText amount={amount} />
                <QelStatusIndicator
                  statusType={statusTypeOf(day, EmpApproved)}
                  text={
                    `app.time.employee.timecard.${EmpApproved ? 'approved' : 'unapproved'}` satisfies Key
                  }
                />
                <QelIcon name="chevron-right" />
              </QelRow>
            ))}
          </QelCardList>
        </QelCard>
      ))}
      {canApprove && (
        <div className="time-card-actions">
          {isApproved ? (
            <QelStatusIndicator
              statusType="SUCCESS"
              text="app.time.employee.timecard.approved"
              autoId="payAdjustments.approved"
            />
          ) : (
            <QelButton
              text="app.time.adjustments.approve"
              autoId="payAdjustments.approve"
              loading={approving.isRunning}
              onClick={() => void approving.run(records)}
            />
          )}
        </div>
      )}
    </div>
  );
});
