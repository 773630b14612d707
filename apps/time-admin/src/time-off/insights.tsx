import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { ToastFactory } from '@vandrel/framework/toasts';
import { noneIfUnknown, TimeRefusal } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import { tell } from '@vandrel/time/notices';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { isUndecided } from '@vandrel/time/time-off-status';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { toasts } from '../tasks/decision-toasts';
import { requestedTimeOff } from '../tasks/time-off-request';
import { nameOf, type TimeOffHost } from './host';
import { Hours } from './hours';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.timeOff';

interface Asked {
  request: PersonsTimeOffRequest;
  host: TimeOffHost;
}

/** What speaks for and against a request, at a glance. */
export function InsightsButton({ request, host }: Asked) {
  const text = useText<Key>();
  if (request.IsBuyoutRequest || !isUndecided(request.StatusType)) return null;
  const open = () =>
    inject(IVandrelDialogService).open({ view: InsightsDialog, data: { request, host }, showClose: true, closeByEscape: true });
  return <RowTool icon="star-aistars" label={text(`${own}.insightsOf`, nameOf(request))} onClick={open} />;
}

/** The balance on its last day, who else is away, and the decision. */
class Insights {
  readonly load = new Load(() => this.read());
  readonly deciding = new Action((isApproved: boolean) => this.decide(isApproved));

  constructor(
    private readonly asked: Asked,
    private readonly hide: () => void,
  ) {}

  connect() {
    void this.load.run();
    return this.load.end;
  }

  private async read() {
    const { request, host } = this.asked;
    const { UserID: TLRUserID, TimeOffRequestID: timeOffRequestID, StartDateTime, EndDateTime } = request;
    const { account } = host;
    const [found, { ApprovedTimeOffRequests: others }] = await Promise.all([
      account.call('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID, customerId: 0 }).catch(noneIfUnknown),
      account.call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS', { StartDateTime, EndDateTime }),
    ]);
    const PayTypeID = found?.PayTypeId ?? request.PayTypeID;
    const asked = PayTypeID !== undefined && { TLRUserID, PayTypeID, AsOfDate: dayIn(EndDateTime) };
    const projected = asked && (await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES', asked));
    return {
      open: found && requestedTimeOff(found),
      balance: projected ? projected.ProjectedBalance : undefined,
      others: compact(others ?? []).filter(({ UserID }) => UserID !== TLRUserID),
    };
  }

  private async decide(IsApproved: boolean) {
    const { request, host } = this.asked;
    const { days, RequestID: TimeOffRequestID } = this.load.value!.open!;
    const Days = days.map(({ TimeOffRequestDetailID }) => ({ TimeOffRequestDetailID, IsApproved }));
    const { account } = host;
    const send = () => account.call('ADMIN.TIMEOFF.DECIDE_REQUEST', { TimeOffRequestID, Days, MgrNotes: '' });
    const isDecided = async () =>
      !requestedTimeOff(await account.call('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID: TimeOffRequestID, customerId: 0 }));
    try {
      await new SingleEntry().send(send, isDecided);
    } catch (error) {
      await inject(INotificationService).displaySingleMessage({ message: refusalOf(error) });
      return;
    } finally {
      // A colleague may have been quicker.
      tell('TIME_OFF_CHANGED', { userId: request.UserID });
    }
    this.hide();
    void inject(ToastFactory).showSimpleToast(toasts[IsApproved ? 'approved' : 'denied']);
  }
}

const refusals: Partial<Record<number, 'locked' | 'closed' | 'maxNegative'>> = {
  [statusCodes.CANNOT_EDIT_LOCKED_TIMECARD]: 'locked',
  [statusCodes.CANNOT_EDIT_CLOSED_TIMECARD]: 'closed',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_PROJECTED_BALANCE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_AVAILABLE_BALANCE]: 'maxNegative',
  [statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_BALANCE_BEFORE_LAST_ROLL_OVER]: 'maxNegative',
};

/** Why a decision was not taken. */
export function refusalOf(error: unknown): VandrelMessage {
  const kind = (error instanceof TimeRefusal && refusals[error.statusCode]) || 'failed';
  const close = { actionId: 'CLOSE', actionName: `${own}.gotIt` satisfies Key, isDefault: true };
  return new VandrelMessage(
    `timeOff.${kind}.dialog`,
    `${own}.refused.${kind}.text` satisfies Key,
    'WARNING',
    [close],
    `${own}.refused.${kind}` satisfies Key,
  );
}

const InsightsDialog = observer(function InsightsDialog({ data, hide }: DialogProps<Asked>) {
  const text = useText<Key>();
  const dates = useDates();
  const { load, deciding } = useController(() => new Insights(data, hide));
  const { request, host } = data;
  const { StartDateTime, EndDateTime, PayTypeName } = request;
  const period = (from: string, to: string) => dates.period({ startDate: dayIn(from), endDate: dayIn(to) });
  const decision = host.rights.decide && load.value?.open && (
    <>
      <QelButton text={`${own}.deny` satisfies Key} waiting={deciding.isOn} onClick={() => void deciding.run(false)} />
      <QelButton kind="primary" text={`${own}.approve` satisfies Key} loading={deciding.isOn} onClick={() => void deciding.run(true)} />
    </>
  );
  return (
    <DialogFrame title={text(`${own}.insightsOf`, nameOf(request))} actions={decision}>
      <p className="days-off-mark">
        {PayTypeName}, {period(StartDateTime, EndDateTime)}
      </p>
      <QelLoad load={load}>
        {({ balance, others }) => (
          <Facts>
            <Fact label={text(`${own}.balanceOn`, dates.day(dayIn(EndDateTime), 'shortWeekday'))}>
              <Hours seconds={balance} preference={host.preference} />
            </Fact>
            <Fact label={text(`${own}.alsoOff`)}>
              {others.length === 0 && text(`${own}.nobodyElse`)}
              {others.map((other) => (
                <span key={`${other.UserID} ${other.StartDateTime}`} className="days-off-other">
                  {nameOf(other)}, {period(other.StartDateTime, other.EndDateTime)}
                </span>
              ))}
            </Fact>
          </Facts>
        )}
      </QelLoad>
    </DialogFrame>
  );
});
