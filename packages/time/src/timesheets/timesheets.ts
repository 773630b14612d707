import type { OneOf } from '@vandrel/core/one-of';
import type { EntryFormat, entryTypes, TimesheetError } from '../codes/codes';
import type { Booking, OrgDetails, Seconds, UserId, WallClock } from '../records/records';
import type { EntryTimes } from './entry-fields';

export * from './autofill';
export * from './closed-fields';
export * from './entry-fields';
export * from './pay-types';

/** How a person fills in a time card by hand. */
export interface TimesheetPreferences {
  EntryFormatType: EntryFormat;
  EntryType?: OneOf<typeof entryTypes>;
  /** Regular time and overtime are told apart by whoever types them, not by the service. */
  HasRegOTEntry?: boolean;
  /** Goes back with what is submitted. */
  ActionSection: string;
  /** Without either of the two somebody only punches. */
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
  /** Nobody may enter it without a department. */
  IsLLRequired: boolean;
}

/** An entry as it is submitted: a new one, one that was changed, or one that is to go. */
export interface TimesheetDetail extends Booking, EntryTimes {
  /** Above 0 for one that is stored. */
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
  /** By their ids. Entries of these kinds were refused. */
  RejectedNonWorkTypes?: number[] | null;
}

/** The service checks proposed entries by their places in a list. */
export interface ShiftLaborLevelModel {
  ShiftID: number;
  EffectiveDate: WallClock;
  /** With job costing (14) and labor distribution (15). */
  ShiftLaborLevels: OrgDetails & { LLDetailID14: number; LLDetailID15: number };
  IsModified?: boolean;
  LLDetailName?: string;
}
export interface LaborLevelValidation {
  UserID: UserId;
  ShiftLaborLevelModels: ShiftLaborLevelModel[];
}
