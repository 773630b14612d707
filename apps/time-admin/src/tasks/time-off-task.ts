import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { TaskDrawer } from './task-drawer';
import { timeOffAnalytics, timeOffFactsOf, timeOffUsageTracker } from './time-off-analytics';
import { approvalsOf, dayIdOf, timeOff, timeOffInsights } from './time-off-decision';
import { daysNotDenied, remainingOf } from './time-off-request';

export class TimeOffTask {
  readonly task = new TaskDrawer(timeOff, timeOffUsageTracker);
  /** The expected balance on the last day of the time off. */
  readonly projectedBalance = new Load(() => this.prospects.balance());
  readonly othersAway = new Load(() => this.prospects.others());

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.task.connect(place);
    return [this.projectedBalance.end, this.othersAway.end];
  }

  get approvals(): readonly boolean[] {
    const { record, edit } = this.task;
    return record && edit.value
      ? approvalsOf({ record, entered: edit.value, isApproved: true })
      : [];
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

  /**
   * Switches between one decision for all days and one for each. Choices for single days are lost,
   * so the user is asked first.
   */
  async toggleApprovalMode(): Promise<void> {
    const { edit, isByDay, toggleByDay } = this.task;
    const leaves = () => false;
    const stays = () => true;
    if (edit.isDirty() && (await inject(FormManager).dirtyPrompt(edit.formId).then(leaves, stays)))
      return;
    timeOffAnalytics.changeMode(timeOffFactsOf(this.task), isByDay);
    edit.change({ denied: [] });
    toggleByDay();
  }

  openEdit(): void {
    const { edit, record, account, context, reload } = this.task;
    const {
      secondsPerDay: requestedSecondsPerDay,
      PayTypeId: payTypeID,
      PayTypeName: payTypeName,
    } = record!;
    void edit.ask('TAAEditTimeoffRequestDrawer', {
      taskData: context.taskData,
      requestedSecondsPerDay,
      payTypeID,
      payTypeName,
      account,
      // Days that are already approved are included too. The service removes all days that aren't
      // in the new range.
      torDetails: daysNotDenied(record!).flatMap(({ StartDateTime: startDateTime }) =>
        startDateTime ? { startDateTime } : [],
      ),
      onSaved: reload,
    });
  }

  private get prospects() {
    const { account, record, task } = this.task;
    return timeOffInsights(account, {
      ...record!,
      userId: task.TaskTypeObject.affectedUserID ?? 0,
      PayTypeID: record!.PayTypeId,
    });
  }
}
