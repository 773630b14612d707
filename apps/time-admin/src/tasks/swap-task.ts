import { standardFormatName } from '@vandrel/core/person-name';
import { UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { textBy } from '@vandrel/framework/locale';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { reported } from '@vandrel/time/analytics';
import { transactions } from '@vandrel/time/codes';
import { YesNoMessage } from '@vandrel/time/messages';
import type { UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { type ShiftRequester, type ShiftToDecide, taskTypes } from '@vandrel/time/tasks';
import { compact } from 'es-toolkit';
import { toasts } from './decision-toasts';
import { type SwapReport, swapAnalytics } from './swap-analytics';
import { TaskDrawer } from './task-drawer';
import type { Key } from './texts/en';

const textOf = textBy<Key>();

export type Shift = ShiftToDecide & Required<Pick<ShiftToDecide, 'Requesters'>> & { showsWages: boolean };
/** Who gets a shift that several want. */
interface Decision {
  selectedShiftSwapRequesters: readonly number[];
}
/** What each would earn with the shift. Whoever is missing is paid in another way, or it could not be told. */
export type Wages = ReadonlyMap<UserId, number>;

/** So often in a row people are asked to try again. */
export const tries = 3;

/** None where it is true of nobody. */
function warningOf(warning: 'overtimeWarning' | 'conflictWarning', people: readonly ShiftRequester[]): string | undefined {
  if (people.length === 0) return undefined;
  const names = people.map(({ FirstName, LastName }) => standardFormatName(FirstName, undefined, LastName));
  return textOf(`vandrel.app.time.admin.tasks.${warning}`, names.join(', '));
}

/** A shift that somebody offers, or that others want. */
export class SwapTask {
  readonly task: TaskDrawer<Shift, Decision> = new TaskDrawer<Shift, Decision>({
    measure: {
      name: 'Load [TimeApp AdminTaskDrawer] ShiftSwapRequest',
      tag: 'load shift swap request drawer',
      transaction: transactions.LOAD_ADMIN_TASK_SHIFTSWAP_DRAWER,
    },
    open: async ({ account, task }, step) => {
      const asked = { ...this.request, customerId: task.CustomerID };
      const [shift, access] = await Promise.all([
        account.record('ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST', asked, step),
        account.access(),
      ]);
      // By the hour, they are somebody's pay rate.
      return { ...shift, Requesters: shift.Requesters ?? [], showsWages: rightsIn(access).section('PAY_RATES').view };
    },
    begin: () => ({ selectedShiftSwapRequesters: [] }),
    save: () => this.approve(),
    toast: () => toasts.approved,
    onOpened: ({ record }) => {
      const report = { ...this.report, isActionable: record !== undefined };
      if (!this.isPickUp) return swapAnalytics.OpenPostShiftRequest(report);
      swapAnalytics.OpenPickUpShiftRequest(report);
      if (record?.NumberOfShifts) swapAnalytics.MultipleShiftsAvailable(report, record.NumberOfShifts);
    },
    onClosed: (_task, way) => swapAnalytics.DrawerClosed(this.report, way),
  });
  readonly wages = new Load(() => this.getEstimatedWagesForUsers());
  /** The last so many estimates have failed. */
  private failures = 0;
  /** Somebody has tried to choose more people than there are shifts. */
  isFull = false;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.task.connect(place);
    return this.wages.end;
  }

  get isPickUp(): boolean {
    return this.task.edit.context?.taskData.TaskType === taskTypes.SCHEDULE_SWAP_PICK;
  }
  get selected(): readonly number[] {
    return this.task.edit.value?.selectedShiftSwapRequesters ?? [];
  }
  get canApprove(): boolean {
    return !this.isPickUp || this.selected.length > 0;
  }
  updateSelectedRequesters(request: number, isChecked: boolean) {
    const { selected, task } = this;
    // Where the service doesn’t tell how many there are, it refuses more.
    const { NumberOfShifts = Number.POSITIVE_INFINITY, Requesters } = task.record!;
    this.isFull = isChecked && selected.length >= NumberOfShifts;
    if (this.isFull) {
      const requester = Requesters.find(({ ShiftSwapRequestID }) => ShiftSwapRequestID === request)!;
      return swapAnalytics.OpenTooltip(this.report, NumberOfShifts, requester.UserID);
    }
    const others = selected.filter((one) => one !== request);
    task.edit.change({ selectedShiftSwapRequesters: isChecked ? [...others, request] : others });
  }

  deny(): Promise<void> {
    return this.task.settleBy(() => this.decide(false), toasts.denied);
  }

  private async getEstimatedWagesForUsers(): Promise<Wages> {
    const { account, record } = this.task;
    const { ShiftSwapRequestID, Requesters, Poster } = record!;
    const shiftSwapRequestId = (this.isPickUp && Requesters[0]?.ShiftSwapRequestID) || ShiftSwapRequestID;
    const userIDs = [...Requesters, ...(Poster ? [Poster] : [])].map(({ UserID }) => UserID).filter((id) => id > 0);
    const asked = { shiftSwapRequestId, userIDs, assumedId: 'string' };
    const answer = await reported(account.call('ADMIN.SCHEDULE.SHIFTSWAP.GET_ESTIMATED_WAGES_FOR_USERS', asked), this.reportEstimate);
    const known = (answer.EstimatedWagesForUsers ?? []).filter(({ Success }) => Success);
    return new Map(known.flatMap(({ UserID, TotalWages }) => (TotalWages === undefined ? [] : [[UserID, TotalWages] as const])));
  }
  private reportEstimate(isDone: boolean) {
    const { report, isPickUp } = this;
    swapAnalytics.EstWagesButtonClicked(report, isDone);
    this.failures = isDone ? 0 : this.failures + 1;
    if (isDone) return;
    const notice = `Something went wrong. Could not calculate${this.failures > tries ? '' : ', try again'}.`;
    (isPickUp ? swapAnalytics.PickupShiftRequestNotificationDisplayed : swapAnalytics.NotificationPostShiftRequest)(report, notice);
  }

  private async approve(): Promise<void> {
    const { report, selected, isPickUp } = this;
    const chosen = this.task.record!.Requesters.filter(({ ShiftSwapRequestID }) => selected.includes(ShiftSwapRequestID));
    const overtime = warningOf('overtimeWarning', isPickUp ? chosen.filter(({ OvertimeSecs = 0 }) => OvertimeSecs > 0) : []);
    const conflict = warningOf('conflictWarning', isPickUp ? chosen.filter(({ HasConflict }) => HasConflict) : []);
    if (overtime || conflict) {
      if (overtime) swapAnalytics.OvertimeNotificationDisplayed(report, overtime);
      const labels = { yes: 'vandrel.app.time.admin.tasks.approve', no: 'qel.core.label.cancel' } as const;
      const warning = compact([conflict, overtime]).join(' ');
      const isMeant = await agreed(new YesNoMessage(warning, 'vandrel.app.time.admin.tasks.approveAnyway' satisfies Key, labels));
      if (overtime) swapAnalytics.OvertimeNotificationSelection(report, overtime, isMeant);
      if (!isMeant) throw new UserCancellationError('Somebody else should have the shift.');
    }
    await this.decide(true);
  }

  private async decide(isApprove: boolean): Promise<void> {
    const { report, selected } = this;
    const asked = { ...this.request, isApprove, ShiftSwapRequestIDs: isApprove ? [...selected] : [], mgrNote: '' };
    const told = isApprove ? swapAnalytics.ApproveButtonClicked : swapAnalytics.DenyButtonClicked;
    const sent = this.task.account.call('ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST', asked);
    await reported(sent, (isDone) => told(report, isDone));
  }

  private get request() {
    const { TaskType: taskType, TaskTypeObject } = this.task.task;
    const { scheduleAvailabilityID = 0, scheduleSwapRequestID = 0 } = TaskTypeObject;
    return { requestId: this.isPickUp ? scheduleAvailabilityID : scheduleSwapRequestID, taskType };
  }
  private get report(): SwapReport {
    const { record, report, task } = this.task;
    return {
      ...report,
      isPickUp: this.isPickUp,
      requestId: this.request.requestId,
      userIdOfRequest: task.TaskTypeObject.affectedUserID,
      empId: record?.Poster?.EmpIdentifier,
      numberOfRequesters: record?.Requesters.length,
    };
  }
}
