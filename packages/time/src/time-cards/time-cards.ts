import type { EmployeePayAdjustment } from '../pay-adjustments/pay-adjustments';
import type { Booking, InAndOut, Seconds, WallClock, WithOptional } from '../records/records';

export { type ApprovalState, approvalIdsToChange, approvalOf } from './approval';
export * from './comp-time';
export { type DayOfRange, type DayState, hasMissingPunch, type RangeTotals, type TimeCardRange, timeCardRangeOf } from './time-card-range';

/**
 * One stretch of a day, as its employee reads it: from one punch to the next, or a time off. Rounding, overtime and the sums of
 * days are the service's. Only the first one of a day carries the sums of the day.
 */
export interface TimeCardShift
  extends Booking,
    InAndOut<'ActualDateTime' | 'RoundedDateTime', WallClock | ''>,
    InAndOut<'MissingPunchType' | 'TransactionSource' | 'TimeSlicePreID', number>,
    InAndOut<'EmpNote', string> {
  TimeSlicePostID: number;
  /** The day that it counts for. */
  ApplyToDate: WallClock;
  IsFirstShiftOfDay: boolean;
  DailyRegularSecs?: Seconds;
  DailyNonWorkSecs?: Seconds;
  DailyOTSecs?: Seconds;
  DailyUnpaidSecs?: Seconds;
  ShiftOTSecs?: Seconds;
  ShiftUnpaidSecs?: Seconds;
  OvertimeDetails?: { OTName?: string; OTSecs?: Seconds }[];
  /** Its own length. The times on the clock do not tell it: clocks are put forward and back. */
  TimeDurationSeconds: Seconds;
  IsWorkType: boolean;
  PayTypeID: number;
  PayTypeName?: string;
  EmpApprovedDay: boolean;
  MgrApprovedDay: boolean;
  MgrApprovedShift: boolean;
  IsCallBack: boolean;
  /** It was typed, not punched. */
  TimeSheetSubmissionIn: boolean;
  /** Its employee may enter this kind of time. */
  HasTypeAccess: boolean;
  IsLocked: boolean;
}

/** What it lacks follows from the rest: `timeCardRangeOf`. */
export type AnsweredShift = WithOptional<TimeCardShift, 'ApplyToDate' | 'IsWorkType' | 'TimeDurationSeconds'>;

export interface TimeCard {
  TimeCardShifts?: AnsweredShift[];
  PayAdjustments?: EmployeePayAdjustment[];
  RangeStartDate?: WallClock;
  RangeEndDate?: WallClock;
}

/** A punch that was forgotten, as its employee remembers it. */
export interface MissingPunchEntry {
  TransactionLocalDateTime: WallClock;
  TransactionType: string;
  EmployeeNote: string;
  /** Each only when it was chosen. */
  LaborLevelDetailID?: string;
  JobCostingDetailID?: string;
  LaborDistributionDetailID?: string;
}
