import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { RequestedDay } from '@vandrel/time/tasks';
import { TaskDrawer } from './task-drawer';
import { timeOffAnalytics, timeOffFactsOf, timeOffUsageTracker } from './time-off-analytics';
import { approvalsOf, dayIdOf, timeOff, timeOffInsights } from './time-off-decision';
import { daysNotDenied, remainingOf } from './time-off-request';

export class TimeOffTask {
  readonly task = new TaskDrawer(timeOff, timeOffUsageTracker);
  /** The expected balance on the last day of the time off. */
  readonly projectedBalance = new Load(() => this.insights.balance());
  readonly othersAway = new Load(() => this.insights.othersAway());

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.task.connect(place);
    return [this.projectedBalance.end, this.othersAway.end];
  }

  get approvals(): readonly boolean[] {
    const { record, edit } = this.task;
    if (!record || !edit.value) return [];
    return approvalsOf({ record, entered: edit.value, isApproved: true });
  }
  get approvedDayCount(): number {
    return this.approvals.filter(Boolean).length;
  }
  get remaining() {
    const { record } = this.task;
    return record && remainingOf(record, this.approvedDayCount);
  }

  setDayApproval(day: RequestedDay, isApproved: boolean) {
    const { edit } = this.task;
    const id = dayIdOf(day);
    const otherDenied = edit.value!.denied.filter((denied) => denied !== id);
    edit.change({ denied: isApproved ? otherDenied : [...otherDenied, id].toSorted() });
  }

  /**
   * Switches between one decision for all days and one for each. Choices for single days are lost,
   * so the user is asked first.
   */
  async toggleApprovalMode(): Promise<void> {
    const { edit, isByDay, toggleByDay } = this.task;
    if (edit.isDirty()) {
      const isLeaving = await inject(FormManager)
        .dirtyPrompt(edit.formId)
        .then(
          () => true,
          () => false,
        );
      if (!isLeaving) return;
    }
    timeOffAnalytics.changeMode(timeOffFactsOf(this.task), isByDay);
    edit.change({ denied: [] });
    toggleByDay();
  }

  openEdit(): void {
    const { edit, account, context, reload } = this.task;
    const record = this.task.record!;
    // Days that are already approved are included too. The service removes all days that aren't in
    // the new range.
    const torDetails = daysNotDenied(record).flatMap(({ StartDateTime: startDateTime }) =>
      startDateTime ? { startDateTime } : [],
    );
    void edit.openDrawer('TAAEditTimeoffRequestDrawer', {
      taskData: context.taskData,
      requestedSecondsPerDay: record.secondsPerDay,
      payTypeID: record.PayTypeId,
      payTypeName: record.PayTypeName,
      account,
      torDetails,
      onSaved: reload,
    });
  }

  private get insights() {
    const { account, task } = this.task;
    const record = this.task.record!;
    return timeOffInsights(account, {
      ...record,
      userId: task.TaskTypeObject.affectedUserID ?? 0,
      PayTypeID: record.PayTypeId,
    });
  }
}
