import type { Day } from '@vandrel/core/day';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { reported } from '@vandrel/time/analytics';
import { dayIn } from '@vandrel/time/clock';
import { transactions } from '@vandrel/time/codes';
import type { RequestedDay } from '@vandrel/time/tasks';
import { toasts } from './decision-toasts';
import { during, TaskDrawer } from './task-drawer';
import { type TimeOffReport, timeOffAnalytics } from './time-off-analytics';
import { decide, prospects } from './time-off-decision';
import { type RequestedTimeOff, remainingOf, requestedTimeOff, wholeTimeOff } from './time-off-request';

/** Which of its days are not granted. */
interface Decision {
  denied: readonly (Day | `${number}`)[];
}
/** A day that is entered anew gets another id. */
const nameOf = ({ StartDateTime, TimeOffRequestDetailID }: RequestedDay) => dayIn(StartDateTime) || (`${TimeOffRequestDetailID}` as const);

const cancelNotice = {
  summary: 'Time off already approved.',
  text: 'Time off already approved. This employee is cancelling a previously approved Time Off Request.',
  isError: false,
};

const failure = {
  summary: 'Sorry about that.... Something went wrong',
  text: 'Sorry about that.... Something went wrong when trying to load the time off request. Our team has been notified so that we can do something about it.',
  isError: true,
};

/** Days off, decided all at once or one by one. */
export class TimeOffTask {
  /** Day by day. */
  approvingIndividually = false;
  readonly task = new TaskDrawer<RequestedTimeOff, Decision>({
    measure: {
      name: 'Load [TimeApp AdminTaskDrawer] TimeOffRequest',
      tag: 'TimeOffRequest',
      transaction: transactions.LOAD_ADMIN_TASK_TOR_DRAWER,
    },
    open: async ({ account, task, context, onlyShow }, step) => {
      const { timeOffRequestID = 0 } = task.TaskTypeObject;
      const request = await account.record('ADMIN.TIMEOFF.GET_REQUEST', { timeOffRequestID, customerId: task.CustomerID }, step);
      return (context.canDecide !== false && requestedTimeOff(request)) || onlyShow(wholeTimeOff(request));
    },
    begin: () => ({ denied: [] }),
    save: () => this.decide(this.approvals),
    toast: () => toasts[this.outcome],
    onOpened: ({ record }) => {
      timeOffAnalytics.OpenTimeOffRequest({ ...this.report, isActionable: record !== undefined });
      if (record?.isCancellation) timeOffAnalytics.NotificationDisplayed(this.report, cancelNotice);
    },
    onFailed: () => timeOffAnalytics.NotificationDisplayed(this.report, failure),
    onClosed: (_task, way) => timeOffAnalytics.DrawerClosed(this.report, way),
  });
  /** What there will be on the last of the days. */
  readonly balanceThen = new Load(() => this.prospects.balance());
  readonly others = new Load(() => this.prospects.others());

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.task.connect(place);
    return [this.balanceThen.end, this.others.end];
  }

  /** For each day. Its days may have been changed since it was opened. */
  get approvals(): readonly boolean[] {
    const { record, edit } = this.task;
    return record?.days.map((day) => !edit.value?.denied.includes(nameOf(day))) ?? [];
  }
  get granted(): number {
    return this.approvals.filter(Boolean).length;
  }
  private get outcome() {
    if (this.granted === 0) return 'denied';
    return this.granted < this.approvals.length ? 'partly' : 'approved';
  }
  get remaining() {
    const { record } = this.task;
    return record && remainingOf(record, this.granted);
  }

  grant(at: number, isApproved: boolean) {
    const day = nameOf(this.task.record!.days[at]!);
    const others = this.task.edit.value!.denied.filter((one) => one !== day);
    this.task.edit.change({ denied: isApproved ? others : [...others, day].toSorted() });
  }

  /** Whoever goes back to deciding all at once gives up what they have chosen. */
  async toggleApprovalMode(): Promise<void> {
    const { edit } = this.task;
    const stays = () => false;
    if (
      edit.differs() &&
      !(await inject(FormManager)
        .dirtyPrompt(edit.form)
        .then(() => true, stays))
    )
      return;
    timeOffAnalytics.ChangeRequestApprovalMode(this.report, this.approvingIndividually);
    edit.change({ denied: [] });
    this.turnMode();
  }
  private turnMode() {
    this.approvingIndividually = !this.approvingIndividually;
  }

  openEdit(): void {
    const { edit, record, account, context, reload } = this.task;
    const { days, secondsPerDay: requestedSecondsPerDay, PayTypeId: payTypeID } = record!;
    void edit.ask('TAAEditTimeoffRequestDrawer', {
      taskData: context.taskData,
      requestedSecondsPerDay,
      payTypeID,
      account,
      torDetails: days.flatMap(({ StartDateTime: startDateTime }) => (startDateTime ? { startDateTime } : [])),
      onSaved: reload,
    });
  }

  deny(): Promise<void> {
    return this.task.settleBy(() => this.decide(this.approvals.map(() => false)), toasts.denied);
  }

  private get report(): TimeOffReport {
    const { task, report, settled, record = settled } = this.task;
    const { timeOffRequestID, affectedUserID, isCancellation = false } = task.TaskTypeObject;
    return {
      ...report,
      requestId: timeOffRequestID,
      userIdOfRequest: affectedUserID,
      isCancellation: record?.isCancellation ?? isCancellation,
      payTypeName: record?.PayTypeName,
      statusOfRequest: record?.RequestStatus ?? report.statusOfRequest,
    };
  }

  private async decide(approvals: readonly boolean[]): Promise<void> {
    const { task, report } = this;
    const isApprove = approvals.includes(true);
    if (this.approvingIndividually) timeOffAnalytics.SubmitButtonClicked(report, approvals);
    else timeOffAnalytics.ApproveOrDenyButtonClicked(report, !isApprove);
    const MgrNotes = await task.comment({
      decision: this.approvingIndividually && isApprove ? 'submit' : isApprove ? 'approve' : 'deny',
      reports: {
        asked: (way) => timeOffAnalytics.DirtyPromptDisplayedForTimeOffRequestComment(report, way),
        left: () => timeOffAnalytics.DirtyPromptSelectedForAbandon(report),
        stayed: () => timeOffAnalytics.DirtyPromptSelectedForContinue(report),
      },
    });
    const told = MgrNotes ? timeOffAnalytics.CommentIncludedWithTOR : timeOffAnalytics.CommentNotIncludedWithTOR;
    const measure = {
      name: 'Action [TimeApp AdminTaskDrawer] TimeOffRequest',
      tag: 'TimeOffRequest',
      transaction: transactions.ADMIN_TIMEOFF_ACTION_TIMEOFF_REQUEST,
    };
    const sent = during(measure, (step) =>
      decide(task.account, { request: task.record!, now: () => task.now(), approvals, MgrNotes }, step),
    );
    await reported(sent, (isDone) => told(report, isApprove, isDone));
  }

  private get prospects() {
    const { account, record, task } = this.task;
    return prospects(account, { ...record!, userId: task.TaskTypeObject.affectedUserID ?? 0, PayTypeID: record!.PayTypeId });
  }
}
