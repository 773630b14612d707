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
import {
  isOutdated,
  taskEndOf,
  type UndecidedReason,
  undecidedMessage,
} from '../../tasks/task-kind';
import { timeOff, timeOffInsights } from '../../tasks/time-off-decision';
import { nameOf, type TimeOffEnvironment } from '../environment';
import { Hours } from '../hours';
import type { Key } from '../texts/en';
import { taskDrawerArgumentsOf } from './open-request';

const textPrefix = 'vandrel.app.time.admin.timeOff';

interface InsightsSubject {
  request: PersonsTimeOffRequest;
  environment: TimeOffEnvironment;
}

/** A button that shows what helps to decide a request, such as the balance. */
export function InsightsButton({ request, environment }: InsightsSubject) {
  const text = useText<Key>();
  if (request.IsBuyoutRequest || !isUndecided(request.StatusType)) return null;
  const open = () => openDialog(InsightsDialog, { request, environment }, { showClose: true });
  return (
    <RowTool
      icon="star-aistars"
      label={text(`${textPrefix}.insightsOf`, nameOf(request))}
      onClick={open}
    />
  );
}

/** Loads the balance on the last day and who else is away, and sends the decision. */
class Insights {
  readonly load = new Load(() => this.read());
  readonly deciding = new Action((decision: { isApproved: boolean }) => this.decide(decision));
  private readonly idempotentDecision = new IdempotentDecision(timeOff);

  constructor(
    private readonly subject: InsightsSubject,
    private readonly hide: () => void,
  ) {}

  connect() {
    return this.load.start();
  }

  private get task() {
    const { request, environment } = this.subject;
    const [, { taskData }] = taskDrawerArgumentsOf(request, environment);
    return { account: environment.account, task: taskData };
  }

  private async read() {
    const { request, environment } = this.subject;
    const { UserID: userId, PayTypeID } = request;
    const current = await timeOff.read(this.task).catch(undefinedIfMissing);
    const { recordToDecide, settledRecord } = current ?? {};
    const insights = timeOffInsights(environment.account, {
      ...request,
      userId,
      PayTypeID: settledRecord?.PayTypeId ?? PayTypeID,
      available: recordToDecide?.available,
    });
    const [balance, othersAway] = await Promise.all([insights.balance(), insights.othersAway()]);
    return { recordToDecide, balance, othersAway };
  }

  /** Decides all days of the request at once, without a comment. */
  private async decide({ isApproved }: { isApproved: boolean }) {
    try {
      const confirmation = await this.idempotentDecision.send({
        ...this.task,
        record: this.load.value!.recordToDecide!,
        entered: { denied: [] },
        isApproved,
        isByDay: false,
        comment: '',
      });
      this.hide();
      void toast(confirmation);
    } catch (error) {
      const [serviceMessage] = (error as ValidationError).messageGroup?.messages ?? [];
      const reason = undecidedReasonOf(error);
      await showMessage(
        serviceMessage instanceof VandrelMessage ? serviceMessage : undecidedMessage(reason),
      );
      if (reason === 'overtaken') this.hide();
    } finally {
      // The lists reload even after a failure, as a colleague may have decided the request first.
      sendNotice('TIME_OFF_CHANGED', { userId: this.subject.request.UserID });
    }
  }
}

function undecidedReasonOf(error: unknown): UndecidedReason {
  const isOvertaken = isOutdated(error) || taskEndOf(error) === 'taskNoLongerValid';
  if (isOvertaken && !refusalTextOf(error)) return 'overtaken';
  return isRefusal(error) ? 'failed' : 'unsure';
}

const InsightsDialog = observer(function InsightsDialog({
  data,
  hide,
}: DialogProps<InsightsSubject>) {
  const text = useText<Key>();
  const dates = useDates();
  const { load, deciding } = useController(() => new Insights(data, hide));
  const { request, environment } = data;
  const { StartDateTime, EndDateTime, PayTypeName } = request;
  const period = (from?: string, to?: string) =>
    dates.period({ startDate: dayIn(from), endDate: dayIn(to) });
  const decision = environment.rights.canDecide && load.value?.recordToDecide && (
    <>
      <QelButton
        text={`${textPrefix}.deny`}
        waiting={deciding.isRunning}
        onClick={() => void deciding.run({ isApproved: false })}
      />
      <QelButton
        kind="primary"
        text={`${textPrefix}.approve`}
        loading={deciding.isRunning}
        onClick={() => void deciding.run({ isApproved: true })}
      />
    </>
  );
  return (
    <DialogFrame title={text(`${textPrefix}.insightsOf`, nameOf(request))} actions={decision}>
      <p className="days-off-mark">
        {[PayTypeName, period(StartDateTime, EndDateTime)].filter(Boolean).join(', ')}
      </p>
      <QelLoad load={load}>
        {({ balance, othersAway }) => (
          <Facts>
            <Fact
              label={text(`${textPrefix}.balanceOn`, dates.day(dayIn(EndDateTime), 'shortWeekday'))}
            >
              <Hours seconds={balance} preference={environment.preference} />
            </Fact>
            <Fact label={`${textPrefix}.alsoOff`}>
              {othersAway?.length === 0 && text(`${textPrefix}.nobodyElse`)}
              {othersAway?.map((other) => (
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
