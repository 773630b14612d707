import type { Day } from '@vandrel/core/day';
import type { TimeAccount } from '@vandrel/time/account';
import type { UserId, WallClock } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift, ShiftConflict, TemplateShift } from '@vandrel/time/schedule';
import type { Availabilities } from '@vandrel/time/schedule-client';
import type { Template } from './template-shift';

/** What a schedule knows of its people, and does for the drawers over it. */
export interface OpenSchedule {
  account: TimeAccount;
  /** None where they could not be read, as with the conflicts. */
  availabilities: Availabilities | undefined;
  conflicts: readonly ShiftConflict[] | undefined;
  /** Everybody on the list, also on its other pages. */
  getFilteredEmployeeList(): readonly ScheduleEmployee[];
  /** Brings somebody’s row and that time into view. */
  navigateToUserandTime(userId: UserId, at: WallClock): void;
  reloadShiftDataAndRefreshGrid(): Promise<unknown>;
  /** Asks first. Answers whether the shift is gone. */
  deleteShiftPrompt(shift: ScheduleShift, isFromDrawer: boolean): Promise<boolean>;
}

/** For those who may add a shift, or change the one that is given. */
export interface ShiftDrawerContext extends OpenSchedule {
  selectedUser: ScheduleEmployee;
  /** None for a new one. */
  selectedShiftData?: ScheduleShift;
  /** Of a new one. */
  defaultDate?: Day;
  /** Where somebody has dragged its edges further than they could see: that can be saved as it is. */
  openedFromEdge?: Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>;
}

export interface DuplicateShiftDrawerContext {
  /** To other days of its own person; else to others. */
  isSameEmployee: boolean;
  shiftDrawerContext: ShiftDrawerContext & { selectedShiftData: ScheduleShift };
}

/** A template whose shifts are being planned, for those who may do so. */
interface OpenTemplate {
  account: TimeAccount;
  template: Pick<Template, 'ScheduleTempID' | 'ReferenceDate' | 'NoOfDays'>;
  /** Its shifts have changed. */
  scheduleRefreshFunction(): Promise<unknown>;
}
export interface TemplateShiftAddDrawerContext extends OpenTemplate {
  /** From 1. Left out, the first one. */
  dayNumber?: number;
}
export interface TemplateShiftEditDrawerContext extends OpenTemplate {
  selectedShiftData: TemplateShift;
  /** It has just been put elsewhere, which is to be put right before it is saved: the shift as it is stored by then, in that place. */
  placed?(now: TemplateShift): TemplateShift;
  canDeleteShift: boolean;
  /** The user has agreed. A rejection shows in the drawer. */
  deleteShiftFunction(shift: TemplateShift, isFromLink: boolean): Promise<unknown>;
}
