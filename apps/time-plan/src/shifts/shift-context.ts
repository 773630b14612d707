import type { Day } from '@vandrel/core/day';
import type { TimeAccount } from '@vandrel/time/account';
import type { UserId, WallClock } from '@vandrel/time/records';
import type {
  ScheduleEmployee,
  ScheduleShift,
  ShiftConflict,
  TemplateShift,
} from '@vandrel/time/schedule';
import type { Availabilities } from '@vandrel/time/schedule-client';
import type { Template } from './template-shift';

/** The data and functions that a schedule passes to the drawers over it. */
export interface OpenSchedule {
  account: TimeAccount;
  /** Undefined if they couldn't be loaded. The same goes for the conflicts. */
  availabilities: Availabilities | undefined;
  conflicts: readonly ShiftConflict[] | undefined;
  /** Returns all employees in the list, also those on other pages. */
  getFilteredEmployeeList(): readonly ScheduleEmployee[];
  /** Scrolls to the employee's row and to this time. */
  navigateToUserandTime(userId: UserId, at: WallClock): void;
  reloadShiftDataAndRefreshGrid(): Promise<unknown>;
  /** Asks the user to confirm and deletes the shift. Returns true if it was deleted. */
  deleteShiftPrompt(shift: ScheduleShift, options: { isFromDrawer: boolean }): Promise<boolean>;
}

/**
 * The context of the shift drawer. With `selectedShiftData` it edits that shift, otherwise it adds
 * one.
 */
export interface ShiftDrawerContext extends OpenSchedule {
  selectedUser: ScheduleEmployee;
  /** Missing for a new shift. */
  selectedShiftData?: ScheduleShift;
  /** The day of a new shift. */
  defaultDate?: Day;
  /**
   * The new times, if the user has stretched the shift to the edge of the visible hours. They can
   * be saved without another change.
   */
  openedFromEdge?: Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>;
}

export interface DuplicateShiftDrawerContext {
  /**
   * True to copy the shift to other days of the same employee, false to copy it to other employees.
   */
  isSameEmployee: boolean;
  shiftDrawerContext: ShiftDrawerContext & { selectedShiftData: ScheduleShift };
}

/** The template whose shifts are edited. */
interface OpenTemplate {
  account: TimeAccount;
  template: Pick<Template, 'ScheduleTempID' | 'ReferenceDate' | 'NoOfDays'>;
  scheduleRefreshFunction(): Promise<unknown>;
}
export interface TemplateShiftAddDrawerContext extends OpenTemplate {
  /** Counted from 1. Defaults to the first day. */
  dayNumber?: number;
}
export interface TemplateShiftEditDrawerContext extends OpenTemplate {
  selectedShiftData: TemplateShift;
  /**
   * Set if the user has just moved the shift to a place that isn't valid. Returns the current shift
   * in that place, so that the user can correct it.
   */
  withNewDayAndTimes?(storedShift: TemplateShift): TemplateShift;
  canDeleteShift: boolean;
  /** Deletes the shift after the user has confirmed. The drawer shows an error if this rejects. */
  deleteShiftFunction(shift: TemplateShift, options: { isFromLink: boolean }): Promise<unknown>;
}
