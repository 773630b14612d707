import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { M3Service } from '@vandrel/framework/server-messages';
import { ToastFactory } from '@vandrel/framework/toasts';
import { startOf } from '@vandrel/time/clock';
import type { EmployeePayAdjustment, PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { isOpen } from '@vandrel/time/periods';
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { AmountText } from '../amount-text';
import type { OpenedCard } from '../opened-card';
import type { Key } from '../texts/en';
import { adjustmentAnalytics } from './analytics';
import { aggregateHistory, type PayAdjustmentHistorySummary } from './history';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PayAdjustmentAddDrawer': OpenedCard;
  }
}

interface History {
  records: readonly EmployeePayAdjustment[];
  /** That the person may enter in the range. */
  allowedTypes: readonly PayAdjustmentType[];
}

class AdjustmentsController {
  readonly drawer = new DrawerBase<OpenedCard>();
  readonly history = new Load(() => this.load());
  readonly messages = 'payAdjustmentAddForm.errorid';
  isApproving = false;

  constructor() {
    makeAutoObservable(this, { drawer: false, history: false, messages: false }, { autoBind: true });
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.history.run(), resume: () => void this.history.again() });
    return this.history.end;
  }

  get card(): OpenedCard {
    return this.drawer.context!;
  }

  add(types: readonly PayAdjustmentType[]) {
    const { card } = this;
    adjustmentAnalytics.SubNavigationAddAdjustment(this.history.value?.records.length ?? 0, card);
    void this.drawer.open('vandrel.app.time.employee.drawers.PayAdjustmentEditDrawer', { card, types });
  }

  openPayAdjustment({ PayAdjustmentID, PayAdjustmentName }: PayAdjustmentHistorySummary, day: Day, { records, allowedTypes }: History) {
    const { card } = this;
    adjustmentAnalytics.ViewPayAdjustmentDetail(records.length, PayAdjustmentName, card);
    void this.drawer.open('vandrel.app.time.employee.drawers.PayAdjustmentDetailDrawer', {
      card,
      day,
      type: card.adjustmentTypes.find((type) => type.PayAdjustmentID === PayAdjustmentID),
      isEditable: isOpen(day, card.user) && allowedTypes.some((type) => type.PayAdjustmentID === PayAdjustmentID),
      isDeletable: isOpen(day, card.user),
    });
  }

  async approve(records: readonly EmployeePayAdjustment[]) {
    if (this.isApproving) return;
    this.setApproving(true);
    try {
      const PayAdjustmentDataIDs = records.map((one) => one.PayAdjustmentDataID);
      await this.card.account.call('EMPLOYEE.PAYADJUSTMENTDATA.UPDATE_EMPLOYEE_APPROVAL', { PayAdjustmentDataIDs, IsApproved: true });
      void inject(ToastFactory).showSimpleToast('app.time.adjustments.approved' satisfies Key);
      await this.history.again();
    } catch (error) {
      inject(M3Service).showFailure(this.messages, error);
    } finally {
      this.setApproving(false);
    }
  }

  private setApproving(isApproving: boolean) {
    this.isApproving = isApproving;
  }

  private async load(): Promise<History> {
    const { account, range, preference, activeTypes } = this.card;
    const { PreferenceID, LimitPayAdjustmentTypes } = preference;
    const dates = { StartDate: startOf(range.start), EndDate: startOf(range.end) };
    const [{ value: records }, allowed] = await Promise.all([
      account.call('EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA', dates),
      LimitPayAdjustmentTypes ? account.call('EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS', { PreferenceID }) : undefined,
    ]);
    return { records, allowedTypes: activeTypes.filter((type) => allowed?.value.includes(type.PayAdjustmentID) ?? true) };
  }
}

/** What is paid beside the hours of a range: what there is, and the way to more. */
export const PayAdjustmentAddDrawer = observer(function PayAdjustmentAddDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const controller = useController(() => new AdjustmentsController());
  const { history, drawer, messages } = controller;
  const card = drawer.context;
  const canAdd = card?.isOpen && history.value?.allowedTypes.length;
  return (
    <DrawerFrame
      title={card?.preference.EmpHomePayAdjustmentsLabel || text('app.time.adjustments')}
      subtitle={card && dates.period({ startDate: card.range.start, endDate: card.range.end })}
      actions={
        canAdd && (
          <QelButton
            kind="primary"
            text={text('app.time.adjustments.add')}
            autoId="payAdjustments.add"
            onClick={() => controller.add(history.value!.allowedTypes)}
          />
        )
      }
    >
      <QelMessages id={messages} />
      <QelLoad load={history}>{(loaded) => <Records controller={controller} history={loaded} />}</QelLoad>
    </DrawerFrame>
  );
});

const Records = observer(function Records({ controller, history }: { controller: AdjustmentsController; history: History }) {
  const text = useText<Key>();
  const dates = useDates();
  const { records } = history;
  const { adjustmentTypes, preference, user, isOpen: isRangeOpen } = controller.card;
  if (records.length === 0)
    return <QelEmptyStateMessage title={text('app.time.adjustments.none')} description={text('app.time.adjustments.noneText')} />;
  const isApproved = records.every((one) => one.EmpApproved);
  const statusOf = (day: Day, EmpApproved: boolean) => (isOpen(day, user) ? (EmpApproved ? 'SUCCESS' : 'WARNING') : 'WAITING');
  return (
    <div className="time-card-content">
      {aggregateHistory(records, adjustmentTypes).map((summary) => (
        <QelCard key={summary.PayAdjustmentID} header={summary.PayAdjustmentName} headerActions={<AmountText amount={summary.amount} />}>
          <ul className="time-card-days time-card-adjustments">
            {summary.Days.map(({ day, amount, EmpApproved }) => (
              <li key={day}>
                <button
                  type="button"
                  data-vndlautoid={`payAdjustments.${summary.PayAdjustmentID}.${day}`}
                  onClick={() => controller.openPayAdjustment(summary, day, history)}
                >
                  <strong>{dates.day(day, 'shortWeekday')}</strong>
                  <AmountText amount={amount} />
                  <QelStatusIndicator
                    statusType={statusOf(day, EmpApproved)}
                    text={text(`app.time.employee.timecard.${EmpApproved ? 'approved' : 'unapproved'}`)}
                  />
                </button>
              </li>
            ))}
          </ul>
        </QelCard>
      ))}
      {preference.TimeCardApprovalsEnabled && isRangeOpen && !isApproved && (
        <div className="time-card-actions">
          <QelButton
            text={text('app.time.adjustments.approve')}
            autoId="payAdjustments.approve"
            loading={controller.isApproving}
            onClick={() => void controller.approve(records)}
          />
        </div>
      )}
    </div>
  );
});
