import type { ColumnType, EmployeeFilterType, EmploymentStatus } from '../codes/codes';
import type { Op, Seconds, TimePerson, UserId, UtcDateTime, WallClock } from '../records/records';
import type { PayPeriod } from './hub';
import type { TimeCardApprovalOperations } from './time-card-approvals';

/** Both days are whole. */
export interface SummaryRange {
  FromDate: WallClock;
  ToDate: WallClock;
}

/** Whose time cards are asked for. */
export interface SummaryPeople {
  /** What of the rest counts: a value whose type is not named here narrows nothing. */
  EmployeeFilterTypes: readonly EmployeeFilterType[];
  /** 0 for none. */
  EmployeeCustomFilterId: number;
  /** Units of the organization, with all that is below them. */
  SelectedOrgFilterIds: readonly number[];
  SelectedEmployeeStatusFilterIds: readonly EmploymentStatus[];
  /** Only these; empty, everybody. */
  IncludedEmployeesUserIds: readonly UserId[];
}

export interface SummaryQuery extends SummaryRange, SummaryPeople {
  UserSearchString: string;
  ItemsPerPage: number;
  /** From 1. */
  PageNumber: number;
  /** By name, which is all that they are sorted by. */
  SortAscending: boolean;
  /** -1 is the standard one. */
  CustomLayoutID: number;
}

/** What one column of a layout shows. */
export interface CustomLayoutColumn {
  TypeID: ColumnType;
  /** The pay type, the code of a differential, the pay adjustment, one of `columnFigures`, or "Status". */
  EntityID: string;
  Name?: string;
  /** All of its type together. */
  IsTotal: boolean;
  OrdinalPosition?: number;
}

/** The time card of one person for the range. Members are `null` where there is nothing that they could be about. */
export interface SummaryEmployee extends TimePerson {
  /** Of somebody who doesn’t work now, such as "Terminated". */
  InactiveStatus?: string | null;
  /** Sent back with an approval: by it the service notices that somebody else has changed the card meanwhile. */
  HashCode: string;
  SumShiftRegSecs?: Seconds;
  SumShiftUnpaidSecs?: Seconds;
  SumShiftOTSecs?: Seconds;
  SumShiftTotalPaidSecs?: Seconds;
  EmpApprovalIn?: boolean | null;
  EmpApprovalOut?: boolean | null;
  EmpUnapprovalIn?: boolean | null;
  EmpUnapprovalOut?: boolean | null;
  EmployeePayAdjustmentsApprovalStatus?: boolean | null;
  EmployeePayAdjustmentsUnapprovalStatus?: boolean | null;
  MgrApprovalIn?: boolean | null;
  MgrUnapprovalIn?: boolean | null;
  ManagerPayAdjustmentsApprovalStatus?: boolean | null;
  MissingPunchCount?: number | null;
  Exceptions?: SummaryException[];
  /** The cells of a custom layout. */
  CustomLayoutWorkTypeColumn?: {
    IsTotal: boolean;
    IsWorkType: boolean;
    PayTypeID: number;
    RegDurationSecs?: Seconds | null;
    UnpaidDurationSecs?: Seconds;
    TotalPaidDurationSecs?: Seconds;
  }[];
  CustomLayoutOvertimeTypeColumn?: { IsTotal: boolean; PayTypeID: number; OTDurationSecs?: Seconds }[];
  CustomLayoutShiftDiffTypeColumn?: { IsTotal: boolean; ShiftDiffCode?: string; Duration?: Seconds }[];
  CustomLayoutPayAdjustmentTypeColumn?: {
    IsTotal: boolean;
    PayAdjustmentID: number;
    /** `null` where the reader may not see it, or not all of it. */
    Amount?: number | null;
    AmountWithMasking?: string | null;
    PAAmountContainMasking: boolean;
  }[];
  CustomLayoutMiscTypeColumn?: {
    EntityID: string;
    RegularSecs?: Seconds;
    TotalEarnings?: number | null;
    TotalPaidSecs?: Seconds;
    UnpaidSecs?: Seconds;
  }[];
  CustomLayoutDefaultTypeColumn?: { EntityID: string }[];
}
export interface SummaryException {
  ApplyToDate?: WallClock;
  /** Its name, as the company reads it, and perhaps a time: "Late in - 8:03". */
  ExceptionMessage?: string;
  ExceptionType?: number;
  IsAcknowledged: boolean;
}
interface SummaryAnswer {
  Employees?: SummaryEmployee[];
  TotalEmployees?: number;
  /** Of the layout that was asked for; none of the standard one. */
  CustomLayoutColumns?: CustomLayoutColumn[];
  /** False where the company pays nothing beside hours: then there is no column for it. */
  HasPayAdjustmentTypes: boolean;
  HasForecastPolicies: boolean;
}

export interface GrandTotals {
  WorkTotals?: Seconds;
  TotalPaidHours?: Seconds;
  ForecastedTotals?: Seconds | null;
  NonWorkTotals?: Seconds | null;
  OvertimeTotals?: Seconds | null;
  ShiftDifferentialTotals?: Seconds | null;
  /** What is not paid of all that is told here. */
  UnpaidTotals?: Seconds;
  /** `null` where the reader may not see it. */
  PayAdjustmentTotals?: number | null;
  NonWorkDetails?: { NonWorkName?: string | null; NonWorkSecs?: Seconds }[] | null;
  OverTimeDetails?: { OTName?: string | null; OTSecs?: Seconds }[] | null;
  ShiftDifferentialDetails?: { ShiftDiffCode?: string | null; ShiftDiffSeconds?: Seconds }[] | null;
}

interface InsightsUser extends TimePerson {
  MissingLaborLevels: boolean;
  MgrUnapprovalIn: boolean;
  MgrUnapprovalOut: boolean;
  EmpUnapprovalIn: boolean;
  EmpUnapprovalOut: boolean;
}
export interface InsightsData {
  HasLaborLevelsDefined?: boolean;
  ManagerApprovalRole?: number | null;
  Users?: InsightsUser[];
}
export interface PeriodFigures {
  TotalPaidSeconds?: Seconds;
  TotalPayAdjustments?: number;
  /** Of the pay adjustments, the reader may not see them all. */
  ContainsMasking: boolean;
  TotalOTSeconds?: Seconds;
  TotalActiveTimecards?: number;
}
export interface InsightsHighlights {
  CurrentPeriod?: PeriodFigures;
  PriorPeriod?: PeriodFigures;
  TotalPaidPercentChange?: number | null;
  TotalPayAdjustmentsPercentChange?: number | null;
  TotalOTPercentChange?: number | null;
  TotalActiveTimecardsPercentChange?: number | null;
}
export interface PendingTimeOff {
  PendingRequests?: (TimePerson & { TimeOffRequestID: number })[];
}

/** What the time cards of all people of a company ask. */
export interface TimeCardSummaryOperations extends TimeCardApprovalOperations {
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA': Op<SummaryQuery, SummaryAnswer>;
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': Op<SummaryRange & SummaryPeople & { UserSearchString: string }, GrandTotals>;
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA': Op<SummaryRange, InsightsData>;
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA_HIGHLIGHTS': Op<SummaryRange & { PeriodSelection: string }, InsightsHighlights>;
  'ADMIN.TIMEOFF.GET_PENDING_TIMEOFF_REQUESTS_INSIGHTS': Op<SummaryRange, PendingTimeOff>;
  /** The pay period of the company, or of one person, that holds the day, or one of its neighbours: see `dateNavigation`. */
  GET_TIME_CARD_PAY_PERIOD_DATE_RANGE: Op<{ referenceDate: UtcDateTime; dateNavigation: number; employeeId: UserId }, PayPeriod>;
}
