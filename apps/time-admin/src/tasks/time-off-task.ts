import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { TaskDrawer } from './task-drawer';
import { timeOffAnalytics, timeOffReportOf, timeOffReports } from './time-off-analytics';
import { approvalsOf, nameOf, prospects, timeOff } from './time-off-decision';
import { remainingOf, standingDays } from './time-off-request';

/** Days off, decided all at once or one by one. */
export class TimeOffTask {
  readonly task = new TaskDrawer(timeOff, timeOffReports);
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

  /** For each day. */
  get approvals(): readonly boolean[] {
    const { record, edit } = this.task;
    return record && edit.value ? approvalsOf({ record, entered: edit.value, isApproved: true }) : [];
  }
  get granted(): number {
    return this.approvals.filter(Boolean).length;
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
    const { edit, isByDay, turnMode } = this.task;
    const leaves = () => false;
    const stays = () => true;
    if (edit.differs() && (await inject(FormManager).dirtyPrompt(edit.form).then(leaves, stays))) return;
    timeOffAnalytics.changeMode(timeOffReportOf(this.task), isByDay);
    edit.change({ denied: [] });
    turnMode();
  }

  openEdit(): void {
    const { edit, record, account, context, reload } = this.task;
    const { secondsPerDay: requestedSecondsPerDay, PayTypeId: payTypeID, PayTypeName: payTypeName } = record!;
    void edit.ask('TAAEditTimeoffRequestDrawer', {
      taskData: context.taskData,
      requestedSecondsPerDay,
      payTypeID,
      payTypeName,
      account,
      // Also those that are approved already: whatever lies outside of them goes.
      torDetails: standingDays(record!).flatMap(({ StartDateTime: startDateTime }) => (startDateTime ? { startDateTime } : [])),
      onSaved: reload,
    });
  }

  private get prospects() {
    const { account, record, task } = this.task;
    return prospects(account, { ...record!, userId: task.TaskTypeObject.affectedUserID ?? 0, PayTypeID: record!.PayTypeId });
  }
}
