import './time-off.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { isRefusal } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { translator, useText } from '@vandrel/framework/locale';
import { type AnyMessage, VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { dayIn, displayMoment } from '@vandrel/time/clock';
import { hoursIn, type ShownRequest } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { messagesOf, timeOffAnalytics } from './analytics';
import { Hours } from './hours';
import { type OwnTimeOff, requestKeyOf, tellOfChange } from './own-time-off';
import { RequestStatus, requestDaysText } from './request-row';
import type { Key } from './texts/en';

const textOf = translator<Key>();

interface RequestDetailContext {
  timeOff: OwnTimeOff;
  request: ShownRequest;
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

const cancelQuestion = (text: Key) =>
  new VandrelMessage(
    undefined,
    text,
    'WARNING',
    [
      { actionId: 'ABORT', actionName: buttons.abort, isDefault: false },
      { actionId: 'CONTINUE', actionName: buttons.continue, isDefault: true, isDestructive: true },
    ],
    'app.time.off.cancel.header' satisfies Key,
  );

const isWaiting = ({ days }: ShownRequest) => days.some(({ status }) => status === 'Requested');
/** Single days can't be canceled, so the message says that the whole request is affected. */
function consequenceOf(request: ShownRequest): Key {
  if (!isWaiting(request)) return 'app.time.off.cancel.approved';
  return request.days.length > 1 ? 'app.time.off.cancel.several' : 'app.time.off.cancel.waiting';
}
/** Returns true for requests that wait for approval, and for approved days in the future. */
function isCancelable(request: ShownRequest, today: Day): boolean {
  if (isWaiting(request)) return true;
  return (
    !request.IsBuyoutRequest &&
    request.days.some(({ status, start }) => status === 'Approved' && dayIn(start) >= today)
  );
}
const buyoutOf = ({ PayTypeName = '', seconds, EmpNotes = '' }: ShownRequest) => ({
  typeName: PayTypeName,
  hours: hoursIn(seconds),
  note: EmpNotes,
});

class RequestDetail {
  readonly edit = new EditDrawer<RequestDetailContext>({
    open: (context: RequestDetailContext) => context,
    save: () => undefined,
    onLeave: ({ cause }) => cause === 'back' && timeOffAnalytics.backToRequests(),
  });
  readonly connect = this.edit.connect;

  private readonly canceling = new IdempotentRequest();

  /** The current version of the request. */
  get request(): ShownRequest | undefined {
    const { timeOff, request } = this.edit.value ?? {};
    return (
      timeOff?.load.value?.requests.find((one) => requestKeyOf(one) === requestKeyOf(request!)) ??
      request
    );
  }
  get canCancel(): boolean {
    const { request } = this;
    if (!request) return false;
    const { today = '' } = this.edit.value!.timeOff.load.value ?? {};
    return isCancelable(request, today);
  }

  async cancel(): Promise<void> {
    const request = this.request!;
    const isConfirmed = await this.confirmCancellation(request);
    if (!isConfirmed) return;
    await this.edit.send(() => this.send(request), {
      toast: (isDone) =>
        (isDone ? 'app.time.off.cancel.done' : 'app.time.off.cancel.asked') satisfies Key,
    });
  }

  private async confirmCancellation(request: ShownRequest): Promise<boolean> {
    const { IsBuyoutRequest } = request;
    if (IsBuyoutRequest) timeOffAnalytics.askToCancelBuyout(buyoutOf(request));
    const isConfirmed = await agreed(cancelQuestion(consequenceOf(request)));
    if (!isConfirmed && IsBuyoutRequest)
      timeOffAnalytics.keepBuyout(buyoutOf(request), textOf(buttons.abort));
    return isConfirmed;
  }

  /**
   * Cancels the request. Returns false if a manager has to agree first, because the request was
   * approved meanwhile.
   */
  private async send(request: ShownRequest): Promise<boolean> {
    const { TimeOffRequestID, IsBuyoutRequest } = request;
    const { account, load } = this.edit.value!.timeOff;
    const report = (result: { isSuccess: boolean; messages: readonly AnyMessage[] }) => {
      if (IsBuyoutRequest)
        timeOffAnalytics.cancelBuyout(buyoutOf(request), textOf(buttons.continue), result);
    };
    const isCanceled = async () => {
      await load.reload();
      return !this.canCancel;
    };
    try {
      await this.canceling.send(
        () => account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID }),
        isCanceled,
      );
    } catch (error) {
      report({ isSuccess: false, messages: messagesOf(error) });
      // A manager may have decided meanwhile.
      if (isRefusal(error)) await load.reload();
      throw error;
    }
    report({ isSuccess: true, messages: [] });
    await load.reload();
    tellOfChange();
    return (
      isWaiting(request) &&
      !this.request!.days.some(({ status }) => status === 'CancellationRequested')
    );
  }
}

/** Shows a request with its days and their status. The employee can cancel it here. */
export const PTORequestDetailDrawer = observer(function PTORequestDetailDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const detail = useController(() => new RequestDetail());
  const { edit, request, canCancel } = detail;
  const { PayTypeName = text('app.time.employee.pto.drawer.requests.title'), IsBuyoutRequest } =
    request ?? {};
  const draw = ({ StatusType, DateTimeSubmitted, seconds, EmpNotes, days }: ShownRequest) => (
    <div className="time-off-detail">
      <p className="time-off-standing">
        <RequestStatus status={StatusType} />
        <small>
          {text(
            'app.time.off.detail.sent',
            displayMoment(DateTimeSubmitted, edit.value?.timeOff.load.value?.preference),
          )}
        </small>
      </p>
      <QelCardList>
        {days.map(({ start, status, note }) => (
          <li key={start}>
            <span>
              {dates.day(dayIn(start), 'weekday')}
              {note && <small className="time-off-line">{note}</small>}
            </span>
            {status !== StatusType && <RequestStatus status={status} />}
            {/* Of several days only the average is known, and one of them may be half a day. */}
            {days.length === 1 && (
              <strong>
                <Hours seconds={seconds} />
              </strong>
            )}
          </li>
        ))}
        {days.length > 1 && (
          <li>
            <span>{text('app.time.off.detail.total')}</span>
            <strong>
              <Hours seconds={seconds} />
            </strong>
          </li>
        )}
      </QelCardList>
      {EmpNotes && (
        <p>
          <small className="time-off-line">{text('app.time.off.detail.note')}</small>
          {EmpNotes}
        </p>
      )}
    </div>
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title={
        IsBuyoutRequest
          ? `${PayTypeName}: ${text('app.time.employee.pto.drawer.requests.buyoutRequestTag')}`
          : PayTypeName
      }
      subtitle={request && requestDaysText(request)}
      save={null}
      actions={
        canCancel && (
          <QelButton
            destructive
            text="app.time.off.cancel"
            autoId="timeOff.cancel"
            loading={edit.isSending}
            onClick={() => void detail.cancel()}
          />
        )
      }
    >
      {() => draw(request!)}
    </EditDrawerFrame>
  );
});
