import { weekStart } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { openDrawer } from '@vandrel/framework/drawers';
import { translator } from '@vandrel/framework/locale';
import { DeleteConfirmMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { minutesIn, minutesIntoWindow, type TimeSpan } from '@vandrel/schedule-grid/geometry';
import { ensureGone } from '@vandrel/time/account';
import { dayStartWallClock } from '@vandrel/time/clock';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import { nameWithNumber, rowsWithTimes, type WallClock } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { deleteShift } from '@vandrel/time/schedule-client';
import { readCurrentShift } from '@vandrel/time/shift-entry';
import { shiftAnalytics } from '../shifts/shift-analytics';
import type { ShiftDrawerContext } from '../shifts/shift-context';
import { shiftDescription, withShiftInHeader } from '../shifts/which-shift';
import { isAvailable } from './available';
import type { ScheduleEntry } from './entries';
import { shownDimensions } from './schedule-analytics';
import type { ScheduleController } from './schedule-controller';
import { ensureShiftUnchanged } from './shift-times';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.admin.schedule';
const shiftDrawer = 'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer';
export const scheduleMessageArea = 'timeAdminSchedule.messages';

export class ScheduleShiftActions {
  /**
   * Moves that are being saved. A shift is only opened afterwards, because the service could still
   * refuse its new time.
   */
  private runningMoves: Promise<unknown> = Promise.resolve();

  constructor(private readonly schedule: ScheduleController) {}

  /** False for time off, and for users who can't edit shifts. */
  readonly canChange = ({ shift }: ScheduleEntry): boolean =>
    shift !== undefined && this.schedule.rights.edit;
  /**
   * Giving a shift to another employee removes it from one and adds it to the other, so it needs
   * both rights.
   */
  readonly canReassign = (): boolean => this.schedule.rights.add && this.schedule.rights.delete;

  /**
   * Moves a shift. The screen shows the new place immediately, and the old one again if the service
   * refuses.
   */
  readonly moveShift = (entry: ScheduleEntry, to: TimeSpan, person: ScheduleEmployee): void => {
    const { shift } = entry;
    if (!shift) return;
    const times = { StartDateTime: to.start, EndDateTime: to.end };
    if (this.mayEndOutside(entry, to)) {
      this.openShiftDrawer(person, { shift, openedFromEdge: times });
      return;
    }
    // Otherwise, one of its ends was dragged.
    const isMoved = secondsBetween(entry.start, entry.end) === secondsBetween(to.start, to.end);
    if (isMoved) shiftAnalytics.move(shift, times);
    else shiftAnalytics.resize(shift, times);
    const by = isMoved ? secondsBetween(entry.start, to.start) : 0;
    const movedShift: ScheduleShift = {
      ...shift,
      ...times,
      UserID: person.UserID,
      // If the employee knew about the shift, they have to be notified again, unless the week is
      // over.
      UserHasBeenNotified:
        shift.UserHasBeenNotified && to.start < dayStartWallClock(weekStart(this.schedule.today)),
      WorkerScheduleDetailList: rowsWithTimes(shift.WorkerScheduleDetailList).map((one) => ({
        ...one,
        StartDateTime: laterBy(by, one.StartDateTime),
        EndDateTime: laterBy(by, one.EndDateTime),
      })),
    };
    this.runningMoves = Promise.all([
      this.runningMoves,
      new Action(() => this.save(movedShift, shift, person), scheduleMessageArea).run(),
    ]);
  };

  readonly openEntry = async (entry: ScheduleEntry): Promise<void> => {
    const found = await this.readStored(entry);
    if (found) this.openShiftDrawer(found.person, { shift: found.shift });
  };

  /** Deletes the shift directly in the grid. */
  readonly removing = new Action(async (entry: ScheduleEntry) => {
    const found = await this.readStored(entry);
    if (found) await this.remove(found.shift, { isFromDrawer: false });
  }, scheduleMessageArea);

  /**
   * Returns the shift as it is stored, after all moves are saved and the schedule is loaded again.
   */
  private async readStored({
    key,
  }: ScheduleEntry): Promise<{ person: ScheduleEmployee; shift: ScheduleShift } | undefined> {
    await this.runningMoves;
    await this.schedule.plan.settled();
    const { entries, matchingPeople, isOpen } = this.schedule;
    if (!isOpen) return undefined;
    for (const person of matchingPeople) {
      const shift = entries[person.UserID]?.find((one) => one.key === key)?.shift;
      if (shift) return { person, shift };
    }
    return undefined;
  }

  /** Opens the drawer to edit the shift, or to add a new one. */
  readonly openShiftDrawer = (
    selectedUser: ScheduleEmployee,
    {
      shift,
      ...more
    }: { shift?: ScheduleShift } & Pick<ShiftDrawerContext, 'defaultDate' | 'openedFromEdge'>,
  ): void => {
    const { host, plan, shownSchedule, navigateToUserandTime } = this.schedule;
    shiftAnalytics.open(shift !== undefined, shownDimensions(shownSchedule, 'None'));
    openDrawer(shiftDrawer, {
      account: host.account,
      availabilities: plan.value?.availability,
      conflicts: plan.value?.conflicts,
      getFilteredEmployeeList: () => this.schedule.matchingPeople,
      navigateToUserandTime,
      reloadShiftDataAndRefreshGrid: plan.reload,
      deleteShiftPrompt: this.remove,
      selectedUser,
      selectedShiftData: shift,
      ...more,
    });
  };

  private readonly remove = async (
    shift: ScheduleShift,
    { isFromDrawer }: { isFromDrawer: boolean },
  ): Promise<boolean> => {
    const message = new DeleteConfirmMessage(
      'deleteScheduleShift',
      `${textPrefix}.delete.text` satisfies Key,
    );
    const questionText = textOf(message.text as Key);
    if (!isFromDrawer) withShiftInHeader(message, this.descriptionOf(shift));
    shiftAnalytics.askToDelete(isFromDrawer);
    const answer = await showMessage(message);
    if (answer !== DeleteConfirmMessage.CONTINUE) {
      shiftAnalytics.keep({
        isFromDrawer,
        question: questionText,
        isByButton: answer !== undefined,
      });
      return false;
    }
    shiftAnalytics.remove(isFromDrawer, questionText);
    const { host, plan } = this.schedule;
    const isGone = async () => {
      const stored = await readCurrentShift(host.account, shift);
      return !stored;
    };
    try {
      await ensureShiftUnchanged(host.account, shift);
      await ensureGone(deleteShift(host.account, shift), isGone);
    } finally {
      void plan.reload();
    }
    void toast(`${textPrefix}.delete.done`);
    return true;
  };

  private descriptionOf({ UserID, StartDateTime: start, EndDateTime: end }: ScheduleShift): string {
    const owner = this.schedule.matchingPeople.find((one) => one.UserID === UserID);
    return shiftDescription(
      owner && nameWithNumber(owner),
      { start, end },
      this.schedule.host.preference,
    );
  }

  /**
   * Returns true if a shift was stretched to the edge of the visible hours. It may continue beyond
   * them, so the drawer asks for the exact time.
   */
  private mayEndOutside({ shift, start, end }: ScheduleEntry, to: TimeSpan): boolean {
    const { view, window, entries } = this.schedule;
    const isStartPulled = !isSameTime(to.start, start);
    const isEndPulled = !isSameTime(to.end, end);
    if (view !== 'DAY_VIEW' || isStartPulled === isEndPulled) return false;
    const isAtEdge = isStartPulled
      ? minutesIntoWindow(to.start, window) === 0
      : minutesIntoWindow(to.end, window) === minutesIn(window);
    const others = entries[shift!.UserID]!.filter((one) => one.shift && one.shift !== shift);
    return isAtEdge && !others.some((one) => one.start < to.end && one.end > to.start);
  }

  private async save(
    movedShift: ScheduleShift,
    shiftBefore: ScheduleShift,
    person: ScheduleEmployee,
  ) {
    const { schedule } = this;
    const { plan, changes } = schedule;
    let isLast: boolean;
    try {
      const savedCountAtRequest = plan.value?.savedCountAtRequest;
      isLast = await changes.save(movedShift, { savedCountAtRequest, shiftBefore });
    } finally {
      if (schedule.isOpen) void plan.reload();
    }
    await plan.settled();
    if (!isLast || !schedule.isOpen || schedule.view !== 'WEEK_VIEW') return;
    const key = changes.keyOf(movedShift);
    const entry = schedule.entries[person.UserID]?.find((one) => one.key === key);
    const availability = plan.value?.availability;
    if (!entry || !availability) return;
    // The drawer warns that the employee isn't available then.
    if (!isAvailable(availability.get(person.UserID) ?? [], entry))
      this.openShiftDrawer(person, { shift: entry.shift });
  }
}

const isSameTime = (one: WallClock, other: WallClock) => secondsBetween(one, other) === 0;
