import type { Day } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { trackOutcome } from '@vandrel/framework/analytics';
import { openDialog } from '@vandrel/framework/dialogs';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { Pages } from '@vandrel/framework/pages';
import { toast } from '@vandrel/framework/toasts';
import type { TimeAccount } from '@vandrel/time/account';
import { dayStartWallClock } from '@vandrel/time/clock';
import type { ColleaguesShift } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { RequestShiftDialog } from './request-shift-dialog';
import { scheduleAnalytics } from './schedule-analytics';
import type { Key } from './texts/en';

/** A colleague's shift or an open shift, with the user's request for it. */
export class ColleagueShiftEntry {
  IsShiftRequested = false;
  EstimatedWage: number | undefined = undefined;

  constructor(public shift: ColleaguesShift) {
    observed(this);
  }
  get isAvailable(): boolean {
    return this.shift.IsOpenShift || this.shift.IsPostedShift === true;
  }
  get key(): string {
    return keyOf(this.shift);
  }
  get messageArea(): string {
    return `otherEmployeeScheduleDetails ${this.key}`;
  }
  update(
    fields: Partial<Pick<ColleagueShiftEntry, 'shift' | 'IsShiftRequested' | 'EstimatedWage'>>,
  ) {
    Object.assign(this, fields);
  }
}

/** Loads the colleagues' shifts on a day, and the shifts that the user can request. */
export class ColleaguesShiftsController {
  readonly pages = new Pages(({ skip }) => this.load(skip));
  readonly preference = new Load((): Promise<TimePreference> => this.account.preference());
  readonly calculating = new Action(
    (entry: ColleagueShiftEntry) => this.calculateEstimatedWages(entry),
    ({ messageArea }) => messageArea,
  );
  /**
   * Requests a shift, or cancels the request. The message names the day, because the user may have
   * closed it.
   */
  readonly requesting = new Action(
    (entry: ColleagueShiftEntry) =>
      entry.IsShiftRequested ? this.cancelRequestedShift(entry) : this.requestShift(entry),
    ({ messageArea }) => ({ id: messageArea, about: dates.day(this.selectedDate, 'weekday') }),
  );

  constructor(
    private readonly account: TimeAccount,
    private readonly selectedDate: Day,
  ) {}

  connect() {
    return [this.pages.end, this.preference.start()];
  }

  private async calculateEstimatedWages(entry: ColleagueShiftEntry): Promise<void> {
    const {
      ScheduleID: ScheduleId,
      AdvancedScheduleCapacityDetailID: AdvancedScheduleCapacityDetailId,
    } = entry.shift;
    const { rows } = this.pages;
    const report = (isDone: boolean) =>
      scheduleAnalytics.estimateWage(isDone, {
        shifts: rows.length,
        workers: rows.filter(({ shift }) => !shift.IsOpenShift).length,
        availableShifts: rows.filter(({ isAvailable }) => isAvailable).length,
      });
    const wage = this.account.value('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CALCULATE_ESTIMATED_WAGES', {
      ScheduleId,
      AdvancedScheduleCapacityDetailId,
    });
    entry.update({ EstimatedWage: await trackOutcome(wage, report) });
  }

  private async requestShift(entry: ColleagueShiftEntry): Promise<void> {
    const currentShift = await this.readCurrentShift(entry);
    if (currentShift) entry.update({ shift: currentShift });
    if (!currentShift || !entry.isAvailable) throw objection('app.time.schedule.isGone');
    const question = {
      shift: entry.shift,
      preference: this.preference.value,
      day: this.selectedDate,
    };
    const choice = await openDialog(RequestShiftDialog, question, {
      width: 560,
      closeByDocument: true,
    });
    if (!choice) return;
    scheduleAnalytics.requestShift(this.selectedDate);
    const request = { ...idOf(entry), EmployeeNote: choice.Note };
    const send = () => this.account.value('EMPLOYEE.SCHEDULE.SHIFT_SWAP.REQUEST_SHIFT', request);
    await this.changeRequest(entry, { isRequested: true, send });
    void toast('app.time.schedule.isAsked' satisfies Key, 3000);
  }

  private async cancelRequestedShift(entry: ColleagueShiftEntry): Promise<void> {
    const send = () =>
      this.account.value('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_REQUESTED_SHIFT', idOf(entry));
    await this.changeRequest(entry, { isRequested: false, send });
    void toast('app.time.schedule.isUnasked' satisfies Key, 3000);
    scheduleAnalytics.cancelRequestedShift(this.selectedDate);
  }

  /** Sends a request for a shift, or cancels one. `isRequested` is the state afterwards. */
  private async changeRequest(
    entry: ColleagueShiftEntry,
    { isRequested, send }: { isRequested: boolean; send: () => Promise<boolean | undefined> },
  ): Promise<void> {
    const change = async () => {
      const isDone = await send();
      if (!isDone) throw new Error('The request for a shift has not been changed.');
      entry.update({ IsShiftRequested: isRequested });
    };
    const isChanged = async () => {
      await this.markRequested([entry]);
      return entry.IsShiftRequested === isRequested;
    };
    await new IdempotentRequest().send(change, isChanged);
  }

  private read(skip: number) {
    return this.account.page(
      'Employee.GetOtherEmployeeScheduleDetails',
      { Date: dayStartWallClock(this.selectedDate) },
      { query: { skip } },
    );
  }
  /**
   * Returns the current version of the shift. The colleague may have withdrawn it, or a manager may
   * have changed its hours.
   */
  private async readCurrentShift(
    entry: ColleagueShiftEntry,
    skip = 0,
  ): Promise<ColleaguesShift | undefined> {
    const { rows, total = 0 } = await this.read(skip);
    const found = rows.find((shift) => keyOf(shift) === entry.key);
    const nextSkip = skip + rows.length;
    const isLastPage = rows.length === 0 || nextSkip >= total;
    return found || isLastPage ? found : this.readCurrentShift(entry, nextSkip);
  }

  private async load(skip: number) {
    const { rows, total } = await this.read(skip);
    const entries = rows.map((shift) => new ColleagueShiftEntry(shift));
    await this.markRequested(entries.filter((entry) => entry.isAvailable));
    return { rows: entries, total };
  }

  /** Marks the shifts that the user has already requested. */
  private async markRequested(entries: readonly ColleagueShiftEntry[]) {
    if (entries.length === 0) return;
    const openShifts = entries.filter(({ shift }) => shift.IsOpenShift);
    const postedShifts = entries.filter(({ shift }) => !shift.IsOpenShift);
    const day = dayStartWallClock(this.selectedDate);
    const requestedShifts = await this.account.rows(
      'EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_REQUESTED_SHIFTS',
      {
        StartDate: day,
        EndDate: day,
        ScheduleIdList: postedShifts.map(({ shift }) => shift.ScheduleID),
        OpenShiftIdList: openShifts.map(({ shift }) => shift.AdvancedScheduleCapacityDetailID),
      },
    );
    const requestedPostedIds = new Set(requestedShifts.map(({ ScheduleID }) => ScheduleID));
    // Requests for open shifts have no schedule id.
    const requestsForOpen = requestedShifts.filter(({ ScheduleID }) => !ScheduleID);
    const requestedOpenIds = new Set(requestsForOpen.map((one) => one.AdvScheduleCapacityDetailID));
    for (const entry of postedShifts)
      entry.update({ IsShiftRequested: requestedPostedIds.has(entry.shift.ScheduleID) });
    for (const entry of openShifts)
      entry.update({
        IsShiftRequested: requestedOpenIds.has(entry.shift.AdvancedScheduleCapacityDetailID),
      });
  }
}

const keyOf = ({ ScheduleID, AdvancedScheduleCapacityDetailID }: ColleaguesShift) =>
  `${ScheduleID} ${AdvancedScheduleCapacityDetailID}`;
const idOf = ({
  shift: { IsOpenShift, ScheduleID, AdvancedScheduleCapacityDetailID },
}: ColleagueShiftEntry) => ({
  ShiftID: IsOpenShift ? AdvancedScheduleCapacityDetailID : ScheduleID,
  IsOpenShift,
});
