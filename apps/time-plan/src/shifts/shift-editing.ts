import type { Day } from '@vandrel/core/day';
import { today } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { dates } from '@vandrel/framework/kit/dates';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { refusalTextOf, undefinedIfMissing } from '@vandrel/time/account';
import { triggerOf } from '@vandrel/time/analytics';
import { dayIn } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import { readWorkerLevels } from '@vandrel/time/labor-levels';
import type { WallClock } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { bookedAsUsual, endDayProposal } from '@vandrel/time/segments';
import { entryOf, IdempotentShiftSave, type ShiftEntry } from '@vandrel/time/shift-entry';
import { readPolicies } from '@vandrel/time/shift-policies';
import { startStep } from '@vandrel/time/step';
import { compact } from 'es-toolkit';
import { reaction } from 'mobx';
import { isNotifiedImmediately, notifyAndReload } from './notify';
import { shiftAnalytics } from './shift-analytics';
import type { ShiftDrawerContext } from './shift-context';
import { beginOf, type ShiftHours, type ShiftRules, shiftHoursOf, unitEndOf } from './shift-rules';

export interface ShiftDrawerFields extends ShiftEntry, ShiftRules {
  rights: { add: boolean; delete: boolean };
}

const duplicateDrawer = 'vandrel.app.time.admin.drawers.AdminScheduleDrawers.DuplicateShiftDrawer';
const saveMeasureName = 'Save and Reload [TimeApp AdminBasicSchedules]';
/** How the two ways to copy a shift are named in the firm's statistics. */
const copyReports = {
  days: {
    label: 'Duplicate Shift Different Days: Initiate',
    option: 'Duplicate Shift Different Days',
  },
  people: {
    label: 'Duplicate Shift Other Employees: Initiate Employee Selection',
    option: 'Duplicate Shift Other Employees: Select Employee',
  },
};

export class ShiftEditing {
  readonly edit = new EditDrawer<ShiftDrawerFields, ShiftDrawerContext>({
    open: (context) => this.open(context),
    proposed: endDayProposal,
    save: (shift, context) => this.save(shift, context),
    toast: 'vandrel.app.time.admin.shift.saved',
    onLeaveQuestion: ({ cause }) =>
      shiftAnalytics.leaveQuestionShown(this.isEdit ? 'edit' : 'add', triggerOf(cause)),
    onLeaveAnswer: (stays) =>
      shiftAnalytics.leaveQuestionAnswered(this.isEdit ? 'edit' : 'add', stays),
    onLeave: ({ wasDirty }, context) => {
      if (!wasDirty) return;
      shiftAnalytics.cancel(this.isEdit, this.hours);
      this.showInSchedule(context, this.edit.value!);
    },
  });
  private readonly shiftSave = new IdempotentShiftSave();

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    const reportEndedUnit = (end: WallClock | undefined) => {
      if (end && !this.isEdit)
        shiftAnalytics.errorShown(
          `The current labor level is end dated for ${dates.day(dayIn(end))}`,
        );
    };
    return reaction(() => this.unitEnd, reportEndedUnit);
  }

  get storedShift(): ScheduleShift | undefined {
    return this.edit.context?.selectedShiftData;
  }
  get isEdit(): boolean {
    return this.storedShift !== undefined;
  }
  get hours(): ShiftHours {
    const shift = this.edit.value!;
    const { policyOf, preference, levels } = shift;
    return shiftHoursOf(shift, { policyOf, preference, levels }, this.storedShift);
  }
  /** The end of the unit, if the unit ends before the shift. The shift can't be saved then. */
  get unitEnd(): WallClock | undefined {
    const { value } = this.edit;
    return value && unitEndOf(value, value.levels);
  }
  /**
   * If the user has stretched the shift to the edge of the visible hours, it already has new times
   * and can be saved without another change. After a lost response, saving stays possible even if
   * the user has changed everything back.
   */
  get canSave(): boolean {
    const { edit, shiftSave } = this;
    if (this.unitEnd !== undefined) return false;
    if (!this.isEdit) return true;
    const isStretched = edit.context!.openedFromEdge !== undefined;
    return isStretched || edit.isDirty() || shiftSave.isInDoubt;
  }

  copy(to: 'days' | 'people', text: string): void {
    const { context } = this.edit;
    const { selectedShiftData } = context ?? {};
    if (!context || !selectedShiftData) return;
    shiftAnalytics.copy({ ...copyReports[to], text });
    const shiftDrawerContext = { ...context, selectedShiftData };
    void this.edit.openDrawer(duplicateDrawer, {
      isSameEmployee: to === 'days',
      shiftDrawerContext,
    });
  }

  async remove(): Promise<void> {
    await this.edit.send(async (shift, context) => {
      const storedShift = context.selectedShiftData!;
      const isDeleted = await context.deleteShiftPrompt(storedShift, { isFromDrawer: true });
      if (!isDeleted) throw new UserCancellationError();
      this.showInSchedule(context, shift);
      // The deletion has already reloaded the schedule, so this is only for the notification.
      if (isNotifiedImmediately())
        void notifyAndReload(context, [dayIn(storedShift.StartDateTime)]);
    });
  }

  private async open({
    account,
    selectedUser,
    selectedShiftData,
    openedFromEdge,
    defaultDate = today(),
  }: ShiftDrawerContext) {
    const day = selectedShiftData ? dayIn(selectedShiftData.StartDateTime) : defaultDate;
    const [preference, access, policyOf, levels] = await Promise.all([
      account.preference(),
      account.access(),
      readPolicies(account, selectedUser.UserID).catch(undefinedIfMissing),
      readWorkerLevels(account, selectedUser.UserID, day).catch(undefinedIfMissing),
    ]);
    const rights = rightsIn(access).section('SCHEDULES_VISUALSCHEDULER');
    const shift = selectedShiftData
      ? entryOf(selectedShiftData, openedFromEdge)
      : newShift(selectedUser.UserID, day);
    return { ...shift, preference, policyOf: policyOf ?? (() => undefined), levels, rights };
  }

  private async save(shift: ShiftDrawerFields, context: ShiftDrawerContext) {
    const { account, selectedShiftData: storedShift } = context;
    const { step, stop } = startStep(
      saveMeasureName,
      measuredTransactions.ADMIN_SCHEDULE_SAVE_SHIFT,
      ['admin', 'AdminBasicSchedules'],
    );
    const saving = this.shiftSave.save(account, shift, storedShift, { step });
    const hasNote = shift.note.trim() !== '';
    try {
      await trackOutcome(saving, (isSaved) =>
        shiftAnalytics.save({ isEdit: this.isEdit, hours: this.hours, hasNote, isSaved }),
      );
    } catch (error) {
      stop();
      // A colleague may have changed or deleted the shift, so the schedule is loaded again.
      void context.reloadShiftDataAndRefreshGrid();
      const reason = refusalTextOf(error);
      if (reason && storedShift) shiftAnalytics.overlapShown(reason);
      throw error;
    }
    void this.updateSchedule(shift, context).finally(() => stop());
  }

  /** The drawer closes without waiting for this. */
  private async updateSchedule(shift: ShiftDrawerFields, context: ShiftDrawerContext) {
    const { selectedShiftData: storedShift } = context;
    const dayBefore = storedShift && dayIn(storedShift.StartDateTime);
    await notifyAndReload(context, compact([shift.startDay, dayBefore]));
    this.showInSchedule(context, shift);
  }

  private showInSchedule({ navigateToUserandTime }: ShiftDrawerContext, shift: ShiftEntry) {
    if (shift.startDay) navigateToUserandTime(shift.userId, beginOf(shift));
  }
}

const newShift = (userId: number, day: Day): ShiftEntry => ({
  userId,
  startDay: day,
  start: '',
  endDay: day,
  end: '',
  meals: [],
  transfers: [],
  details: bookedAsUsual,
  note: '',
});
