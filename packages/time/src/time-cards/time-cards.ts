import type { EmployeePayAdjustment } from '../pay-adjustments/pay-adjustments';
import type { Booking, InAndOut, Seconds, WallClock, WithOptional } from '../records/records';

export { type ApprovalState, approvalIdsToChange, approvalOf } from './approval';
export * from './comp-time';
export {
  type DayOfRange,
  type DayState,
  hasMissingPunch,
  type RangeTotals,
  type TimeCardRange,
  timeCardRangeOf,
} from './time-card-range';

/**
 * One entry of a day as its employee sees it: work between two punches, or time off. The service
 * calculates rounding, overtime and daily totals. Only the first entry of a day has the daily
 * totals.
 */
export interface TimeCardShift
  extends Booking,
    InAndOut<'ActualDateTime' | 'RoundedDateTime', WallClock | ''>,
    InAndOut<'MissingPunchType' | 'TransactionSource' | 'TimeSlicePreID', number>,
    InAndOut<'EmpNote', string> {
  TimeSlicePostID: number;
  /** The day that the entry counts for. */
  ApplyToDate: WallClock;
  IsFirstShiftOfDay: boolean;
  DailyRegularSecs?: Seconds;
  DailyNonWorkSecs?: Seconds;
  DailyOTSecs?: Seconds;
  DailyUnpaidSecs?: Seconds;
  ShiftOTSecs?: Seconds;
  ShiftUnpaidSecs?: Seconds;
  OvertimeDetails?: { OTName?: string; OTSecs?: Seconds }[];
  /**
   * The length of this entry. It can't be calculated from the start and end times, as clocks may
   * change in between.
   */
  TimeDurationSeconds: Seconds;
  IsWorkType: boolean;
  PayTypeID: number;
  PayTypeName?: string;
  EmpApprovedDay: boolean;
  MgrApprovedDay: boolean;
  MgrApprovedShift: boolean;
  IsCallBack: boolean;
  /** True if the start was entered in a timesheet, not punched. */
  TimeSheetSubmissionIn: boolean;
  /** True if the employee may enter this kind of time. */
  HasTypeAccess: boolean;
  IsLocked: boolean;
}

/** An entry as the service sends it. `timeCardRangeOf` fills in the missing members. */
export type AnsweredShift = WithOptional<
  TimeCardShift,
  'ApplyToDate' | 'IsWorkType' | 'TimeDurationSeconds'
>;

export interface TimeCard {
  TimeCardShifts?: AnsweredShift[];
  PayAdjustments?: EmployeePayAdjustment[];
  RangeStartDate?: WallClock;
  RangeEndDate?: WallClock;
}

export interface MissingPunchEntry {
  TransactionLocalDateTime: WallClock;
  TransactionType: string;
  EmployeeNote: string;
  /** This id and the others are only sent if the user has chosen one. */
  LaborLevelDetailID?: string;
  JobCostingDetailID?: string;
  LaborDistributionDetailID?: string;
}
