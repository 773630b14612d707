import '../time-off.css';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { dates as plainDates, useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import { mustAgreeTo } from '@vandrel/framework/notifications';
import { dayIn, hoursInputMode, localMidnightInUtc, secondsIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { WallClock } from '@vandrel/time/records';
import type { BuyoutPayType, PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { normalizedStatus } from '@vandrel/time/time-off-status';
import { observer } from 'mobx-react-lite';
import { NoteField } from '../../tasks/note-field';
import type { TimeOffPerson, TimeOffPersonDrawerContext } from '../environment';
import { hoursText } from '../hours';
import type { Key } from '../texts/en';
import { drawerAnalytics, leaveTrackingOptions } from './drawer-analytics';
import { idempotentTimeOffSave, throwIfRefused } from './person';
import { readRequests, shownDays } from './requests-tab';
import { limitOf, payDayOf, worthOf } from './scheduled-hours';
import { TypeField } from './type-field';

const textPrefix = 'vandrel.app.time.admin.timeOff';

interface Entered {
  types: readonly BuyoutPayType[];
  /** The hourly pay rate. Missing if the user may not see it. */
  rate: number | undefined;
  /**
   * The first and the last day of the pay period, in the service's own format, as one of them is
   * sent back. Missing if the service doesn't send them.
   */
  period: { first: WallClock; last: WallClock } | undefined;
  type: string;
  hours: string;
  note: string;
}

const chosenTypeIn = ({ types, type }: Entered) =>
  types.find(({ PayTypeID }) => PayTypeID > 0 && PayTypeID === Number(type));

async function open({ person }: TimeOffPersonDrawerContext): Promise<Entered> {
  const { account, userId: TLRUserID, rights, weid } = person;
  drawerAnalytics.buyout.opened(weid);
  // The date in the company's time zone. In the afternoon in America, UTC already has the next day,
  // which may be in the next pay period.
  const today = dayIn(await account.now());
  const [{ FromDate, ToDate }, { HourlyPayRate, PayTypes = [] }] = await Promise.all([
    account.call('ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_PAY_PERIOD_DATE_RANGE_FOR_BUYOUT', {
      TLRUserID,
      ReferenceDate: localMidnightInUtc(today),
    }),
    account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT', {
      TLRUserID,
    }),
  ]);
  return {
    types: PayTypes,
    // The service sends 0 if it doesn't disclose the rate.
    rate: (rights.canViewPayRates && HourlyPayRate) || undefined,
    period: FromDate && ToDate ? { first: FromDate, last: ToDate } : undefined,
    type: '',
    hours: '',
    note: '',
  };
}

function payoutIn(entered: Entered) {
  const type = chosenTypeIn(entered)!;
  return { type, payDay: payDayOf(type, entered.period!), seconds: secondsIn(entered.hours) ?? 0 };
}

const buyoutSaver = (person: TimeOffPerson) =>
  idempotentTimeOffSave<Entered, PersonsTimeOffRequest>(person, {
    send: async (entered, requestId) => {
      const { type, payDay, seconds } = payoutIn(entered);
      const params = {
        TLRUserId: person.userId,
        PayTypeID: type.PayTypeID,
        MgrNotes: entered.note.trim(),
        TimeOffPolicyDetailID: type.TimeOffPolicyDetailID,
        PayAdjustmentID: type.PayAdjustmentID,
        BuyoutEffectiveDate: payDay,
        BuyoutHours: seconds / 3600,
      };
      const operation = 'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST';
      const answer = await person.account.call(operation, params, { requestId });
      throwIfRefused(answer);
    },
    find: () => readRequests(person, shownDays(person)),
    idOf: ({ TimeOffRequestID }) => TimeOffRequestID,
    isIt: ({ IsBuyoutRequest, PayTypeName }, entered) =>
      IsBuyoutRequest && PayTypeName === chosenTypeIn(entered)!.PayTypeName,
  });

/**
 * Asks before the same hours are paid a second time. They may have been saved by an earlier try
 * whose response was lost, or by a colleague.
 */
async function confirmIfRepeated(entered: Entered, person: TimeOffPerson): Promise<void> {
  const { type, payDay, seconds } = payoutIn(entered);
  const day = dayIn(payDay);
  const isSame = ({
    IsBuyoutRequest,
    PayTypeName,
    DurationSeconds = seconds,
    StartDateTime,
    StatusType,
  }: PersonsTimeOffRequest) =>
    IsBuyoutRequest &&
    PayTypeName === type.PayTypeName &&
    // The service may store 7:20 as 7.33 hours, so a difference of less than 0.01 hours is ignored.
    Math.abs(DurationSeconds - seconds) < 36 &&
    dayIn(StartDateTime) === day &&
    !['Denied', 'CancellationApproved'].includes(normalizedStatus(StatusType) ?? '');
  const requests = await readRequests(person, shownDays(person));
  if (!requests.some(isSame)) return;
  await mustAgreeTo({
    header: `${textPrefix}.buyOut.again`,
    text: `${textPrefix}.buyOut.againText`,
    args: [hoursText(seconds, person.preference), type.PayTypeName ?? '', plainDates.day(day)],
    yes: `${textPrefix}.buyOut.payAgain`,
  });
}

function buyoutDrawer() {
  let saver: ReturnType<typeof buyoutSaver>;
  return new EditDrawer<Entered, TimeOffPersonDrawerContext>({
    open: (context) => {
      saver = buyoutSaver(context.person);
      return open(context);
    },
    save: async (entered, { person }) => {
      const { userId, weid } = person;
      if (!saver.isInDoubt) await confirmIfRepeated(entered, person);
      const report = (isDone: boolean) =>
        drawerAnalytics.buyout.saved(weid, chosenTypeIn(entered)!.PayTypeName ?? '', isDone);
      await trackOutcome(saver.save(entered), report);
      sendNotice('TIME_OFF_CHANGED', { userId });
    },
    toast: `${textPrefix}.buyOut.done`,
    ...leaveTrackingOptions(drawerAnalytics.buyout, { closeButton: 'X' }),
  });
}

/** The drawer that pays an employee for hours of time off. */
export const AddBuyoutDrawer = observer(function AddBuyoutDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(buyoutDrawer);
  const { value, context } = edit;
  const chosenType = value && chosenTypeIn(value);
  const limit = chosenType ? limitOf(chosenType) : 0;
  const readHours = (typed: string) => {
    const seconds = secondsIn(typed, context?.person.preference) ?? 0;
    return seconds > 0 && seconds <= limit ? seconds / 3600 : undefined;
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.buyOut`}
      subtitle={context?.person.name}
      canSave={value?.period !== undefined && chosenType !== undefined && limit > 0}
    >
      {({ types, rate, period, hours }) => (
        <div className="days-off-drawer">
          {!period && <QelAlert status="WARNING" text={`${textPrefix}.noPeriod`} />}
          <TypeField
            {...edit.field('type')}
            balances={types}
            preference={context!.person.preference}
          />
          {chosenType && (
            <QelFigureField
              {...edit.field('hours')}
              label={text(
                `${textPrefix}.buyOut.hours`,
                Number.isFinite(limit)
                  ? hoursText(limit, context!.person.preference)
                  : text(`${textPrefix}.unlimited`),
              )}
              required
              read={readHours}
              inputMode={hoursInputMode(context!.person.preference)}
              error={`${textPrefix}.buyOut.hoursWrong`}
            />
          )}
          <NoteField {...edit.field('note')} label="vandrel.app.time.admin.tasks.yourNote" />
          <Facts>
            {period && (
              <Fact label={`${textPrefix}.payPeriod`}>
                {dates.period({ startDate: dayIn(period.first), endDate: dayIn(period.last) })}
              </Fact>
            )}
            {period && chosenType && (
              <Fact label={`${textPrefix}.payDay`}>
                {dates.day(dayIn(payDayOf(chosenType, period)))}
              </Fact>
            )}
            {rate !== undefined && <Fact label={`${textPrefix}.rate`}>{rateText(rate)}</Fact>}
            {rate !== undefined && readHours(hours) !== undefined && (
              <Fact label={`${textPrefix}.amount`} isTotal>
                {qelBigDecimalToCurrency(worthOf(readHours(hours)!, rate))}
              </Fact>
            )}
          </Facts>
        </div>
      )}
    </EditDrawerFrame>
  );
});
