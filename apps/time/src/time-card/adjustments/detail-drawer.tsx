import type { Day } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { figureText } from '@vandrel/framework/money';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { deleteUnlessChanged } from '@vandrel/time/account';
import type { EmployeePayAdjustment, PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { observer } from 'mobx-react-lite';
import { AmountText } from '../amount-text';
import type { TimeCardRangeDrawerContext } from '../range-drawers';
import { adjustmentAnalytics } from './analytics';
import { readAdjustments, readCurrentAdjustment } from './sent-adjustment';

interface PayAdjustmentDetailDrawerContext {
  card: TimeCardRangeDrawerContext;
  day: Day;
  /** Undefined if the company no longer has this type. */
  type: PayAdjustmentType | undefined;
  isEditable: boolean;
  isDeletable: boolean;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PayAdjustmentDetailDrawer': PayAdjustmentDetailDrawerContext;
  }
}

const messages = 'payAdjustmentDetail.errorid';

class DetailController {
  readonly drawer = new DrawerBase<PayAdjustmentDetailDrawerContext>({
    onLeave: ({ cause }) => cause === 'back' && adjustmentAnalytics.leaveDetail(),
  });
  readonly records = new Load(() => this.load());
  readonly removing = new Action((data: EmployeePayAdjustment) => this.remove(data), messages);

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => void this.records.clearAndLoad(),
      resume: () => void this.renew(),
    });
    return this.records.end;
  }

  edit(data: EmployeePayAdjustment, type: PayAdjustmentType) {
    const { card } = this.drawer.context!;
    adjustmentAnalytics.edit(this.records.value?.length ?? 0, type.PayAdjustmentName ?? '', card);
    void this.drawer.open('vandrel.app.time.employee.drawers.PayAdjustmentEditDrawer', {
      card,
      types: [type],
      adjustment: data,
    });
  }

  private async remove(data: EmployeePayAdjustment) {
    const { PayAdjustmentDataID } = data;
    const { card, day, type } = this.drawer.context!;
    const count = this.records.value?.length ?? 0;
    const name = type?.PayAdjustmentName ?? '';
    adjustmentAnalytics.askToDelete(day, count, name);
    const isMeant = await agreedToDelete({
      header: 'app.time.adjustments.deleteHeader',
      text: 'app.time.adjustments.deleteText',
    });
    if (!isMeant) return adjustmentAnalytics.keep(name);
    adjustmentAnalytics.remove(day, count, name);
    const readCurrent = () => readCurrentAdjustment(card.account, data);
    try {
      await deleteUnlessChanged(data, readCurrent, () =>
        card.account.call('EMPLOYEE.PAYADJUSTMENTDATA.DELETE_PAY_ADJUSTMENT_DATA', {
          PayAdjustmentDataID,
        }),
      );
      void toast('app.time.adjustments.deleted');
    } finally {
      // Also runs after an error, because a manager may have changed the adjustment.
      void card.reloadCurrentTimeCard();
      await this.renew();
    }
  }

  /** Loads the adjustments again. If none is left, the drawer closes. */
  private async renew() {
    await this.records.keepAndLoad();
    if (this.records.value?.length === 0) await this.drawer.goBack(undefined, 'deleted');
  }

  private async load() {
    const { card, day, type } = this.drawer.context!;
    const adjustments = await readAdjustments(card.account, { start: day, end: day });
    const knownTypeIds = card.adjustmentTypes.map((one) => one.PayAdjustmentID);
    return adjustments.filter((one) =>
      type
        ? one.PayAdjustmentID === type.PayAdjustmentID
        : !knownTypeIds.includes(one.PayAdjustmentID),
    );
  }
}

/** Lists the adjustments of one type on one day. */
export const PayAdjustmentDetailDrawer = observer(function PayAdjustmentDetailDrawer() {
  const dates = useDates();
  const controller = useController(() => new DetailController());
  const { drawer, records, removing } = controller;
  const context = drawer.context;
  const type = context?.type;
  return (
    <DrawerFrame
      title={type?.PayAdjustmentName ?? 'app.time.adjustments'}
      subtitle={context && dates.day(context.day, 'weekday')}
    >
      <QelMessages id={messages} />
      <QelLoad load={records}>
        {(adjustments) => (
          <QelCardList>
            {adjustments.map((one) => (
              <li key={one.PayAdjustmentDataID}>
                <span>
                  <AmountText
                    amount={one.Amount == null ? undefined : new BigDecimal(one.Amount)}
                  />
                  {type?.UseFormula && one.Unit != null && (
                    <small className="time-card-line">
                      {figureText(new BigDecimal(one.Unit))} {type.UnitLabel}
                    </small>
                  )}
                  {one.Notes && <small className="time-card-line">{one.Notes}</small>}
                </span>
                {context?.isDeletable && (
                  <QelButton
                    kind="tertiary"
                    destructive
                    text="qel.core.label.delete"
                    autoId="payAdjustmentDetail.delete"
                    loading={removing.isRunningFor(one)}
                    waiting={removing.isRunning}
                    onClick={() => void removing.run(one)}
                  />
                )}
                {context?.isEditable && type && one.Unit != null && (
                  <QelButton
                    text="app.time.adjustments.change"
                    autoId="payAdjustmentDetail.edit"
                    onClick={() => controller.edit(one, type)}
                  />
                )}
              </li>
            ))}
          </QelCardList>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
