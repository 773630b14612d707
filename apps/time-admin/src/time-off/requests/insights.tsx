import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { isRefusal, type ValidationError } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { refusalTextOf, undefinedIfMissing } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { isUndecided } from '@vandrel/time/time-off-status';
import { observer } from 'mobx-react-lite';
import { IdempotentDecision } from '../../tasks/idempotent-decision';
import { isOutdated, taskEndOf, undecidedMessage } from '../../tasks/task-kind';
import { timeOff, timeOffInsights } from '../../tasks/time-off-decision';
import { nameOf, type TimeOffEnvironment } from '../environment';
import { Hours } from '../hours';
import type { Key } from '../texts/en';
import { taskDrawerArgumentsOf } from './open-request';

const idPrefix = 'vandrel.app.time.admin.timeOff';

interface Asked {
  request: PersonsTimeOffRequest;
  host: TimeOffEnvironment;
}

/** A button that shows what helps to decide a request, such as the balance. */
export function InsightsButton({ request, host }: Asked) {
  const text = useText<Key>();
  if (request.IsBuyoutRequest || !isUndecided(request.StatusType)) return null;
  const open = () => openDialog(InsightsDialog, { request, host }, { showClose: true });
  return (
    <RowTool
      icon="star-aistars"
      label={text(`${idPrefix}.insightsOf`, nameOf(request))}
      onClick={open}
    />
  );
}

/** Loads the balance on the last day and who else is away, and sends the decision. */
class Insights {
  readonly load = new Load(() => this.read());
  readonly deciding = new Action((isApproved: boolean) => this.decide(isApproved));
  private readonly once = new IdempotentDecision(timeOff);

  constructor(
    private readonly asked: Asked,
    private readonly hide: () => void,
  ) {}

  connect() {
    return this.load.start();
  }

  private get about() {
    const { request, host } = this.asked;
    return { account: host.account, task: taskDrawerArgumentsOf(request, host)[1].taskData };
  }

  private async read() {
    const { request, host } = this.asked;
    const { UserID: userId, PayTypeID } = request;
    const { recordToDecide: open, settledRecord } =
      (await timeOff.read(this.about).catch(undefinedIfMissing)) ?? {};
    const ahead = timeOffInsights(host.account, {
      ...request,
      userId,
      PayTypeID: settledRecord?.PayTypeId ?? PayTypeID,
      available: open?.available,
    });
    const [balance, others] = await Promise.all([ahead.balance(), ahead.others()]);
    return { open, balance, others };
  }

  /** Decides all days of the request at once, without a comment. */
  private async decide(isApproved: boolean) {
    const record = this.load.value!.open!;
    try {
      const said = await this.once.send({
        ...this.about,
        record,
        entered: { denied: [] },
        isApproved,
        isByDay: false,
        comment: '',
      });
      this.hide();
      void toast(said);
    } catch (error) {
      const [said] = (error as ValidationError).messageGroup?.messages ?? [];
      const isLate =
        !refusalTextOf(error) && (isOutdated(error) || taskEndOf(error) === 'taskNoLongerValid');
      const reason = isLate ? 'overtaken' : isRefusal(error) ? 'failed' : 'unsure';
      const message = said instanceof VandrelMessage ? said : undecidedMessage(reason);
      await showMessage(message);
      if (isLate) this.hide();
    } finally {
      // The lists reload even after a failure, as a colleague may have decided the request first.
      sendNotice('TIME_OFF_CHANGED', { userId: this.asked.request.UserID });
    }
  }
}

const InsightsDialog = observer(function InsightsDialog({ data, hide }: DialogProps<Asked>) {
  const text = useText<Key>();
  const dates = useDates();
  const { load, deciding } = useController(() => new Insights(data, hide));
  const { request, host } = data;
  const { StartDateTime, EndDateTime, PayTypeName } = request;
  const period = (from?: string, to?: string) =>
    dates.period({ startDate: dayIn(from), endDate: dayIn(to) });
  const decision = host.rights.canDecide && load.value?.open && (
    <>
      <QelButton
        text={`${idPrefix}.deny`}
        waiting={deciding.isRunning}
        onClick={() => void deciding.run(false)}
      />
      <QelButton
        kind="primary"
        text={`${idPrefix}.approve`}
        loading={deciding.isRunning}
        onClick={() => void deciding.run(true)}
      />
    </>
  );
  return (
    <DialogFrame title={text(`${idPrefix}.insightsOf`, nameOf(request))} actions={decision}>
      <p className="days-off-mark">
        {[PayTypeName, period(StartDateTime, EndDateTime)].filter(Boolean).join(', ')}
      </p>
      <QelLoad load={load}>
        {({ balance, others }) => (
          <Facts>
            <Fact
              label={text(`${idPrefix}.balanceOn`, dates.day(dayIn(EndDateTime), 'shortWeekday'))}
            >
              <Hours seconds={balance} preference={host.preference} />
            </Fact>
            <Fact label={`${idPrefix}.alsoOff`}>
              {others?.length === 0 && text(`${idPrefix}.nobodyElse`)}
              {others?.map((other) => (
                <span key={`${other.UserID} ${other.StartDateTime}`} className="days-off-other">
                  {[nameOf(other), period(other.StartDateTime, other.EndDateTime)]
                    .filter(Boolean)
                    .join(', ')}
                </span>
              ))}
            </Fact>
          </Facts>
        )}
      </QelLoad>
    </DialogFrame>
  );
});
