import './time-off.css';
import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRows } from '@vandrel/framework/kit/rows';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { TimeRefusal } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { hoursIn, type TimeOffRequest } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { messagesOf, timeOffAnalytics } from './analytics';
import { Hours } from './hours';
import { type OwnTimeOff, tellOfChange } from './own-time-off';
import { daysOf, RequestStatus } from './request-row';
import type { Key } from './texts/en';

interface RequestDetailContext {
  timeOff: OwnTimeOff;
  request: TimeOffRequest;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PTORequestDetailDrawer': RequestDetailContext;
  }
}

const buttons = {
  abort: 'app.time.employee.pto.customMessage.cancelRequest.abort',
  continue: 'app.time.employee.pto.customMessage.cancelRequest.continue',
} as const satisfies Record<string, Key>;

class CancelMessage extends VandrelMessage {
  static readonly ABORT = 'ABORT';
  static readonly CONTINUE = 'CONTINUE';
  constructor(text: Key) {
    super(
      undefined,
      text,
      'WARNING',
      [
        { actionId: CancelMessage.ABORT, actionName: buttons.abort, isDefault: false },
        { actionId: CancelMessage.CONTINUE, actionName: buttons.continue, isDefault: true, isDestructive: true },
      ],
      'app.time.off.cancel.header' satisfies Key,
    );
  }
}

const isWaiting = ({ GetTimeOffRequestDetails: days }: TimeOffRequest) => days.some(({ DetailStatus }) => DetailStatus === 'Requested');
/** What was approved can be given back for as long as it is still to come. */
const canCancel = (request: TimeOffRequest) =>
  isWaiting(request) ||
  (!request.IsBuyoutRequest &&
    request.GetTimeOffRequestDetails.some((day) => day.DetailStatus === 'Approved' && dayIn(day.StartDateTime) >= today()));

class RequestDetail {
  readonly edit = new EditDrawer<RequestDetailContext>({
    open: (context: RequestDetailContext) => context,
    save: () => undefined,
    onLeft: ({ cause }) => cause === 'back' && timeOffAnalytics.requestsTabSubmittedRequest(),
  });
  readonly connect = this.edit.connect;

  /** As it stands now. */
  get request(): TimeOffRequest | undefined {
    const { timeOff, request } = this.edit.value ?? {};
    return timeOff?.load.value?.requests.find((one) => one.TimeOffRequestID === request!.TimeOffRequestID) ?? request;
  }

  async cancel(): Promise<void> {
    const request = this.request!;
    if (!(await this.isMeant(request))) return;
    await this.edit.send(
      () => this.send(request),
      (isWaiting(request) ? 'app.time.off.cancel.done' : 'app.time.off.cancel.asked') satisfies Key,
    );
  }

  private async isMeant(request: TimeOffRequest): Promise<boolean> {
    const { IsBuyoutRequest, PayTypeName, DurationSeconds, EmpNotes } = request;
    const hours = hoursIn(DurationSeconds);
    if (IsBuyoutRequest) timeOffAnalytics.cancelSubmittedBuyoutInitiate(PayTypeName, hours);
    const message = new CancelMessage(isWaiting(request) ? 'app.time.off.cancel.waiting' : 'app.time.off.cancel.approved');
    const { value } = await inject(INotificationService).displaySingleMessage({ message });
    const isMeant = value === CancelMessage.CONTINUE;
    if (!isMeant && IsBuyoutRequest)
      timeOffAnalytics.cancelSubmittedBuyoutCancel(PayTypeName, hours, EmpNotes, inject(LocaleService).text(buttons.abort));
    return isMeant;
  }

  private async send({ TimeOffRequestID, IsBuyoutRequest, PayTypeName, DurationSeconds, EmpNotes }: TimeOffRequest) {
    const report = (isSuccess: boolean, error?: unknown) => {
      const pressed = inject(LocaleService).text(buttons.continue);
      const hours = hoursIn(DurationSeconds);
      if (IsBuyoutRequest)
        timeOffAnalytics.cancelSubmittedBuyoutConfirm(PayTypeName, hours, EmpNotes, pressed, isSuccess, messagesOf(error));
    };
    try {
      await this.edit.value!.timeOff.account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID });
    } catch (error) {
      // Its answer may have been lost, or a manager was quicker.
      await this.edit.value!.timeOff.load.again();
      if (error instanceof TimeRefusal || canCancel(this.request!)) {
        report(false, error);
        throw error;
      }
    }
    report(true);
    tellOfChange();
  }
}

/** One request: its days, what has become of them, and the way to take it back. */
export const PTORequestDetailDrawer = observer(function PTORequestDetailDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const detail = useController(() => new RequestDetail());
  const { edit, request } = detail;
  if (!request) return <DrawerFrame title={text('app.time.employee.pto.drawer.requests.title')} />;
  const {
    PayTypeName,
    IsBuyoutRequest,
    StatusType,
    DateTimeSubmitted,
    DurationSeconds,
    EmpNotes,
    GetTimeOffRequestDetails: days,
  } = request;
  return (
    <DrawerFrame
      title={IsBuyoutRequest ? `${PayTypeName}: ${text('app.time.employee.pto.drawer.requests.buyoutRequestTag')}` : PayTypeName}
      subtitle={daysOf(request)}
      actions={
        canCancel(request) && (
          <QelButton
            destructive
            text={text('app.time.off.cancel')}
            autoId="timeOff.cancel"
            loading={edit.isSending}
            onClick={() => void detail.cancel()}
          />
        )
      }
    >
      <QelMessages id={edit.form} />
      <div className="time-off-detail">
        <p className="time-off-standing">
          <RequestStatus status={StatusType} />
          <small>{text('app.time.off.detail.sent', dates.moment(DateTimeSubmitted, 'medium'))}</small>
        </p>
        <QelRows>
          {days.map((day) => (
            <li key={day.TimeOffRequestDetailID}>
              <span>
                {dates.day(dayIn(day.StartDateTime), 'weekday')}
                {day.MgrNotes && <small className="time-off-line">{day.MgrNotes}</small>}
              </span>
              {day.DetailStatus !== StatusType && <RequestStatus status={day.DetailStatus} />}
              <strong>
                <Hours seconds={day.DurationSeconds} />
              </strong>
            </li>
          ))}
          {days.length > 1 && (
            <li>
              <span>{text('app.time.off.detail.total')}</span>
              <strong>
                <Hours seconds={DurationSeconds} />
              </strong>
            </li>
          )}
        </QelRows>
        {EmpNotes && (
          <p>
            <small className="time-off-line">{text('app.time.off.detail.note')}</small>
            {EmpNotes}
          </p>
        )}
      </div>
    </DrawerFrame>
  );
});
