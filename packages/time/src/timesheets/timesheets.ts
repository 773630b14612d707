import type { OneOf } from '@vandrel/core/one-of';
import type { EntryFormat, entryTypes, TimesheetError } from '../codes/codes';
import type { Booking, OrgDetails, Seconds, UserId, WallClock } from '../records/records';
import type { EntryTimes } from './entry-fields';

export * from './autofill';
export * from './closed-fields';
export * from './entry-fields';
export * from './pay-types';

/** The settings for employees who enter their time in a timesheet. */
export interface TimesheetPreferences {
  EntryFormatType: EntryFormat;
  EntryType?: OneOf<typeof entryTypes>;
  /**
   * True if the employee enters regular time and overtime separately. Otherwise, the service
   * calculates overtime.
   */
  HasRegOTEntry?: boolean;
  /** Has to be sent back when the timesheet is submitted. */
  ActionSection: string;
  /**
   * True if the employee can enter work. Without this and the next permission, they can only punch.
   */
  WorkTimeSheetSubmitEnabled?: boolean;
  NonWorkTimeSheetSubmitEnabled?: boolean;
  LunchAllowed?: boolean;
  BreakAllowed?: boolean;
}

export interface TimesheetPayType {
  PayTypeID: number;
  PayTypeName?: string;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  IsWorkType: boolean;
  IsOvertimeType: boolean;
  /** True if a department is required for this kind of time. */
  IsLLRequired: boolean;
}

/** A submitted entry: a new, a changed or a deleted one. */
export interface TimesheetDetail extends Booking, EntryTimes {
  /** Above 0 for a saved entry. */
  TimeSlicePostID: number;
  TimeSlicePreIDIn: number;
  TimeSlicePreIDOut: number;
  ApplyToDate: WallClock;
  PayTypeID: number;
  TimeDurationSeconds: Seconds;
  EmpNoteIn: string;
  IsDeleted: boolean;
}

export interface TimesheetAnswer {
  Success: boolean;
  ErrorCode?: TimesheetError;
  ErrorCodes?: TimesheetError[] | null;
  /** The ids of the pay types whose entries were refused. */
  RejectedNonWorkTypes?: number[] | null;
}

/** A suggested entry whose units the service checks. `ShiftID` is its index in the list. */
export interface ShiftLaborLevelModel {
  ShiftID: number;
  EffectiveDate: WallClock;
  /** Includes job costing (14) and labor distribution (15). */
  ShiftLaborLevels: OrgDetails & { LLDetailID14: number; LLDetailID15: number };
  IsModified?: boolean;
  LLDetailName?: string;
}
export interface LaborLevelValidation {
  UserID: UserId;
  ShiftLaborLevelModels: ShiftLaborLevelModel[];
}
