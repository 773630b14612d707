import type { Day } from '@vandrel/core/day';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { reasonOf, type TimeAccount } from '@vandrel/time/account';
import { startOf } from '@vandrel/time/clock';
import type { ColleaguesShift } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { makeAutoObservable } from 'mobx';
import { type AskChoice, AskDialog } from './ask-dialog';
import { DayPages } from './day-pages';
import { scheduleAnalytics } from './schedule-analytics';
import { tellFailure } from './tell-failure';
import type { Key } from './texts/en';

/** A colleague's shift, or one that nobody works yet, with what somebody has done about it. */
export class ShiftEntry {
  IsShiftRequested = false;
  EstimatedWage: number | undefined = undefined;
  EstimatedWageLoading = false;
  RequestShiftLoading = false;
  error: { title: string; text?: string } | undefined = undefined;

  constructor(readonly shift: ColleaguesShift) {
    makeAutoObservable(this, { shift: false }, { deep: false });
  }
  get isAvailable(): boolean {
    return this.shift.IsOpenShift || this.shift.IsPostedShift;
  }
  get key(): string {
    return `${this.shift.ScheduleID} ${this.shift.AdvancedScheduleCapacityDetailID}`;
  }
  take(fields: Partial<Pick<ShiftEntry, 'IsShiftRequested' | 'EstimatedWage' | 'EstimatedWageLoading' | 'RequestShiftLoading' | 'error'>>) {
    Object.assign(this, fields);
  }
}

/** Who else works on a day, and whose shift can be had. */
export class ColleaguesShiftsController {
  readonly pages = new DayPages((skip) => this.load(skip));
  readonly preference = new Load((): Promise<TimePreference> => this.account.preference());

  private isThere = false;

  constructor(
    private readonly account: TimeAccount,
    private readonly selectedDate: Day,
  ) {}

  connect() {
    this.isThere = true;
    void this.preference.run();
    void this.pages.first.run();
    return [
      this.pages.end,
      this.preference.end,
      () => {
        this.isThere = false;
      },
    ];
  }

  async calculateEstimatedWages(entry: ShiftEntry): Promise<void> {
    if (entry.EstimatedWageLoading) return;
    const { ScheduleID: ScheduleId, AdvancedScheduleCapacityDetailID: AdvancedScheduleCapacityDetailId } = entry.shift;
    const { rows } = this.pages;
    const report = (result: 'Success' | 'Fail') =>
      scheduleAnalytics.trackCalculateEstimatedWageClick(
        result,
        rows.length,
        rows.filter(({ shift }) => !shift.IsOpenShift).length,
        rows.filter(({ isAvailable }) => isAvailable).length,
      );
    entry.take({ EstimatedWageLoading: true, error: undefined });
    try {
      const asked = { ScheduleId, AdvancedScheduleCapacityDetailId };
      const { value } = await this.account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES', asked);
      entry.take({ EstimatedWage: value });
      report('Success');
    } catch (error) {
      Tracker.errors.log(error);
      entry.take({ error: { title: 'app.time.schedule.wagesFailed' satisfies Key } });
      report('Fail');
    } finally {
      entry.take({ EstimatedWageLoading: false });
    }
  }

  async requestShift(entry: ShiftEntry): Promise<void> {
    if (entry.RequestShiftLoading) return;
    const { closePromise } = inject(IVandrelDialogService).open<AskChoice>({
      view: AskDialog,
      data: { shift: entry.shift, preference: this.preference.value, day: this.selectedDate },
      width: 560,
      closeByEscape: true,
      closeByDocument: true,
    });
    const { value: choice } = await closePromise;
    if (typeof choice !== 'object') return;
    await this.settle(entry, true, async (asked) => {
      scheduleAnalytics.trackRequestShiftClick(this.selectedDate);
      return this.account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT', { ...asked, EmployeeNote: choice.Note });
    });
  }

  async cancelRequestedShift(entry: ShiftEntry): Promise<void> {
    const isDone = await this.settle(entry, false, (asked) =>
      this.account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT', asked),
    );
    if (isDone) scheduleAnalytics.trackCancelRequestedShiftClick(this.selectedDate);
  }

  private async settle(
    entry: ShiftEntry,
    isWanted: boolean,
    send: (asked: { ShiftID: number; IsOpenShift: boolean }) => Promise<{ value: boolean }>,
  ): Promise<boolean> {
    if (entry.RequestShiftLoading) return false;
    const { IsOpenShift, ScheduleID, AdvancedScheduleCapacityDetailID } = entry.shift;
    entry.take({ RequestShiftLoading: true, error: undefined });
    try {
      const { value } = await send({ ShiftID: IsOpenShift ? AdvancedScheduleCapacityDetailID : ScheduleID, IsOpenShift });
      if (value !== true) throw new Error('The request for a shift has not been changed.');
      entry.take({ IsShiftRequested: isWanted });
    } catch (error) {
      Tracker.errors.log(error);
      const reason = reasonOf(error);
      // An answer may have been lost on its way: what stands is asked for.
      if (!reason) await this.markRequested([entry]).catch(Tracker.errors.log);
      if (entry.IsShiftRequested !== isWanted) {
        const title: Key = 'app.time.schedule.askFailedTitle';
        const text = reason ?? ('app.time.schedule.askFailedText' satisfies Key);
        entry.take({ error: { title, text } });
        if (!this.isThere) tellFailure(this.selectedDate, text);
        return false;
      }
    } finally {
      entry.take({ RequestShiftLoading: false });
    }
    const done: Key = isWanted ? 'app.time.schedule.isAsked' : 'app.time.schedule.isUnasked';
    void inject(ToastFactory).showSimpleToast(done, 'top center', 3000);
    return true;
  }

  private async load(skip: number) {
    const { value, '@odata.count': count } = await this.account.call(
      'Employee.GetOtherEmployeeScheduleDetails',
      { Date: startOf(this.selectedDate) },
      { query: { skip } },
    );
    const entries = value.map((shift) => new ShiftEntry(shift));
    await this.markRequested(entries.filter((entry) => entry.isAvailable));
    return { value: entries, '@odata.count': count };
  }

  /** Which of these somebody has asked for already. */
  private async markRequested(entries: readonly ShiftEntry[]) {
    if (entries.length === 0) return;
    const [open, posted] = [entries.filter(({ shift }) => shift.IsOpenShift), entries.filter(({ shift }) => !shift.IsOpenShift)];
    const day = startOf(this.selectedDate);
    const { value } = await this.account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS', {
      StartDate: day,
      EndDate: day,
      ScheduleIdList: posted.map(({ shift }) => shift.ScheduleID),
      OpenShiftIdList: open.map(({ shift }) => shift.AdvancedScheduleCapacityDetailID),
    });
    const shifts = new Set(value.map(({ ScheduleID }) => ScheduleID));
    const capacities = new Set(value.filter(({ ScheduleID }) => !ScheduleID).map((one) => one.AdvScheduleCapacityDetailID));
    for (const entry of posted) entry.take({ IsShiftRequested: shifts.has(entry.shift.ScheduleID) });
    for (const entry of open) entry.take({ IsShiftRequested: capacities.has(entry.shift.AdvancedScheduleCapacityDetailID) });
  }
}
