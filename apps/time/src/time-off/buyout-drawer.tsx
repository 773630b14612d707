import './time-off.css';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { mustAgreeTo } from '@vandrel/framework/notifications';
import { dayInUtc, hoursInputMode, secondsIn } from '@vandrel/time/clock';
import {
  type BuyoutBalance,
  hoursForInput,
  hoursIn,
  type TimeOffPolicyDetail,
} from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { messagesOf, timeOffAnalytics } from './analytics';
import { IdempotentTimeOffRequest } from './idempotent-time-off-request';
import { NoteField } from './note-field';
import { canBePaidOut, loadBuyout, type OwnTimeOff, tellOfChange } from './own-time-off';
import type { Key } from './texts/en';
import { TypeField } from './type-field';

interface BuyoutContext {
  timeOff: OwnTimeOff;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PTOSubmitBuyoutDrawer': BuyoutContext;
  }
}

const againQuestion = {
  header: 'app.time.off.buyout.again',
  text: 'app.time.off.buyout.againText',
  yes: 'app.time.off.buyout.requestAgain',
} satisfies Record<string, Key>;

interface Offer {
  detail: TimeOffPolicyDetail;
  balance: BuyoutBalance | undefined;
}

class BuyoutForm {
  /** The hours that can be paid out now, by type. */
  offers: readonly Offer[] = [];
  private request: IdempotentTimeOffRequest | undefined;
  readonly edit = new EditDrawer<{ type: string; hours: string; note: string }, BuyoutContext>({
    open: async ({ timeOff }) => {
      const { account } = timeOff;
      const timeOffData = await timeOff.settled();
      this.request = new IdempotentTimeOffRequest(timeOff, 'buyout');
      const details = timeOffData.policy.TimeOffPolicyDetails.filter(canBePaidOut);
      this.offers = await Promise.all(
        details.map(async (detail) => ({
          detail,
          balance: await loadBuyout(account, detail, timeOffData),
        })),
      );
      return { type: details.length === 1 ? `${details[0]!.PayTypeID}` : '', hours: '', note: '' };
    },
    save: async ({ hours: typed, note }, { timeOff }) => {
      const { PayTypeID, PayType } = this.offer!.detail;
      const buyout = {
        typeName: PayType?.PayTypeName ?? '',
        hours: secondsIn(typed)! / 3600,
        note: note.trim(),
      };
      const today = dayInUtc(timeOff.load.value!.today);
      const items = [{ RequestedDate: today, HoursPerDay: buyout.hours, PayTypeID }];
      const isWaiting = await this.request!.isWaiting(items);
      if (isWaiting) await mustAgreeTo(againQuestion);
      try {
        await this.request!.send(buyout.note, items);
      } catch (error) {
        timeOffAnalytics.sendBuyout(buyout, { isSuccess: false, messages: messagesOf(error) });
        throw error;
      }
      timeOffAnalytics.sendBuyout(buyout, { isSuccess: true, messages: [] });
      tellOfChange();
    },
    toast: 'app.time.off.ask.sent',
    onLeaveQuestion: ({ cause }) => timeOffAnalytics.leaveQuestionShown(cause),
    onLeaveAnswer: timeOffAnalytics.leaveQuestionAnswered,
    onLeave: ({ cause }) => {
      if (cause === 'saved') return;
      this.request?.giveUp();
      timeOffAnalytics.leaveBuyout(cause);
    },
  });
  readonly connect = this.edit.connect;

  get offer(): Offer | undefined {
    const { type } = this.edit.value ?? {};
    return this.offers.find(({ detail }) => `${detail.PayTypeID}` === type);
  }
}

/** Requests payment for unused time off. */
export const PTOSubmitBuyoutDrawer = observer(function PTOSubmitBuyoutDrawer() {
  const text = useText<Key>();
  const form = useController(() => new BuyoutForm());
  const { edit, offer } = form;
  const available = offer?.balance?.AvailableBuyoutBalance ?? 0;
  const hasAvailable = hoursIn(available) > 0;
  const rate = offer?.balance?.EmployeePayRate;
  const preference = edit.context?.timeOff.load.value?.preference;
  const availableHours = hoursForInput(available, preference);
  const readHours = (typed: string) => {
    const seconds = secondsIn(typed, preference) ?? 0;
    const isAvailable = seconds > 0 && seconds <= available;
    const hasThreeDecimals = /\.\d{3}/.test(typed);
    return isAvailable && !hasThreeDecimals ? new BigDecimal(seconds / 3600) : undefined;
  };
  const amountOf = (typed: string) =>
    rate ? readHours(typed)?.times(new BigDecimal(rate)) : undefined;
  return (
    <EditDrawerFrame
      edit={edit}
      title="app.time.off.buyout.title"
      save="app.time.off.ask.send"
      canSave={!offer || hasAvailable}
    >
      {({ hours }) => (
        <>
          <p>{text('app.time.off.buyout.text')}</p>
          <TypeField {...edit.field('type')} types={form.offers.map(({ detail }) => detail)} />
          {offer && (
            <p>
              {hasAvailable
                ? text('app.time.off.buyout.available', availableHours)
                : text('app.time.off.buyout.none')}
            </p>
          )}
          {hasAvailable && (
            <>
              <QelFigureField
                {...edit.field('hours')}
                label="app.time.off.buyout.hours"
                required
                read={readHours}
                inputMode={hoursInputMode(preference)}
                error={text('app.time.off.buyout.hoursWrong', availableHours)}
                autoId="timeOff.buyout.hours"
              />
              <p aria-live="polite">
                {amountOf(hours) &&
                  text('app.time.off.buyout.amount', qelBigDecimalToCurrency(amountOf(hours)))}
              </p>
              <NoteField {...edit.field('note')} />
            </>
          )}
        </>
      )}
    </EditDrawerFrame>
  );
});
