import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { TaskDrawer } from './task-drawer';
import { timeOffAnalytics, timeOffFactsOf, timeOffUsageTracker } from './time-off-analytics';
import { approvalsOf, dayIdOf, timeOff, timeOffInsights } from './time-off-decision';
import { daysNotDenied, remainingOf } from './time-off-request';

/** Days off, decided all at once or one by one. */
export class TimeOffTask {
  readonly task = new TaskDrawer(timeOff, timeOffUsageTracker);
  /** What there will be on the last of the days. */
  readonly projectedBalance = new Load(() => this.prospects.balance());
  readonly othersAway = new Load(() => this.prospects.others());

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.task.connect(place);
    return [this.projectedBalance.end, this.othersAway.end];
  }

  /** For each day. */
  get approvals(): readonly boolean[] {
    const { record, edit } = this.task;
    return record && edit.value ? approvalsOf({ record, entered: edit.value, isApproved: true }) : [];
  }
  get approvedDayCount(): number {
    return this.approvals.filter(Boolean).length;
  }
  get remaining() {
    const { record } = this.task;
    return record && remainingOf(record, this.approvedDayCount);
  }

  setDayApproval(at: number, isApproved: boolean) {
    const day = dayIdOf(this.task.record!.days[at]!);
    const others = this.task.edit.value!.denied.filter((one) => one !== day);
    this.task.edit.change({ denied: isApproved ? others : [...others, day].toSorted() });
  }

  /** Whoever goes back to deciding all at once gives up what they have chosen. */
  async toggleApprovalMode(): Promise<void> {
    const { edit, isByDay, toggleByDay } = this.task;
    const leaves = () => false;
    const stays = () => true;
    if (edit.isDirty() && (await inject(FormManager).dirtyPrompt(edit.formId).then(leaves, stays))) return;
    timeOffAnalytics.changeMode(timeOffFactsOf(this.task), isByDay);
    edit.change({ denied: [] });
    toggleByDay();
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
      torDetails: daysNotDenied(record!).flatMap(({ StartDateTime: startDateTime }) => (startDateTime ? { startDateTime } : [])),
      onSaved: reload,
    });
  }

  private get prospects() {
    const { account, record, task } = this.task;
    return timeOffInsights(account, { ...record!, userId: task.TaskTypeObject.affectedUserID ?? 0, PayTypeID: record!.PayTypeId });
  }
}
