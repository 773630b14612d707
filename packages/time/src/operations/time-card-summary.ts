import type { ColumnType, EmployeeFilterType, EmploymentStatus } from '../codes/codes';
import type { Op, Seconds, TimePerson, UserId, UtcDateTime, WallClock } from '../records/records';
import type { PayPeriod } from './hub';
import type { TimeCardApprovalOperations } from './time-card-approvals';

/** Both days are included. */
export interface SummaryRange {
  FromDate: WallClock;
  ToDate: WallClock;
}

export interface SummaryPeople {
  /**
   * The types of filters that apply. The other members are ignored if their type isn't listed here.
   */
  EmployeeFilterTypes: readonly EmployeeFilterType[];
  /** 0 means none. */
  EmployeeCustomFilterId: number;
  /** Units of the organization. The units below them are included. */
  SelectedOrgFilterIds: readonly number[];
  SelectedEmployeeStatusFilterIds: readonly EmploymentStatus[];
  /** Only these people. If empty, everybody. */
  IncludedEmployeesUserIds: readonly UserId[];
}

export interface SummaryQuery extends SummaryRange, SummaryPeople {
  UserSearchString: string;
  ItemsPerPage: number;
  /** The first page is 1. */
  PageNumber: number;
  /** The direction of sorting. The list can only be sorted by name. */
  SortAscending: boolean;
  /** -1 is the standard layout. */
  CustomLayoutID: number;
}

export interface CustomLayoutColumn {
  TypeID: ColumnType;
  /**
   * Depending on `TypeID`: the id of the pay type or the pay adjustment, the code of a shift
   * differential, one of `columnFigures`, or "Status".
   */
  EntityID: string;
  Name?: string;
  /** True if the column shows the total of its type. */
  IsTotal: boolean;
  OrdinalPosition?: number;
}

/** One person's time card for the range. A member is `null` if it doesn't apply to this person. */
export interface SummaryEmployee extends TimePerson {
  /** Why the person isn't active, such as "Terminated". */
  InactiveStatus?: string | null;
  /**
   * Sent back with an approval, so that the service notices if another user has changed the card.
   */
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
  CustomLayoutWorkTypeColumn?: {
    IsTotal: boolean;
    IsWorkType: boolean;
    PayTypeID: number;
    RegDurationSecs?: Seconds | null;
    UnpaidDurationSecs?: Seconds;
    TotalPaidDurationSecs?: Seconds;
  }[];
  CustomLayoutOvertimeTypeColumn?: {
    IsTotal: boolean;
    PayTypeID: number;
    OTDurationSecs?: Seconds;
  }[];
  CustomLayoutShiftDiffTypeColumn?: {
    IsTotal: boolean;
    ShiftDiffCode?: string;
    Duration?: Seconds;
  }[];
  CustomLayoutPayAdjustmentTypeColumn?: {
    IsTotal: boolean;
    PayAdjustmentID: number;
    /** `null` if the user may not see the amount, or only a part of it. */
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
  /** The exception's name in this company, maybe with a time: "Late in - 8:03". */
  ExceptionMessage?: string;
  ExceptionType?: number;
  IsAcknowledged: boolean;
}
interface SummaryAnswer {
  Employees?: SummaryEmployee[];
  TotalEmployees?: number;
  /** The columns of the requested layout. Missing for the standard layout. */
  CustomLayoutColumns?: CustomLayoutColumn[];
  /** False if the company has no pay adjustments. Then their column is hidden. */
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
  /** The part of the other totals that is unpaid. */
  UnpaidTotals?: Seconds;
  /** `null` if the user may not see it. */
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
  /**
   * True if the total doesn't include all pay adjustments, as the user may not see some of them.
   */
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

export interface TimeCardSummaryOperations extends TimeCardApprovalOperations {
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA': Op<SummaryQuery, SummaryAnswer>;
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': Op<
    SummaryRange & SummaryPeople & { UserSearchString: string },
    GrandTotals
  >;
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA': Op<SummaryRange, InsightsData>;
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA_HIGHLIGHTS': Op<
    SummaryRange & { PeriodSelection: string },
    InsightsHighlights
  >;
  'ADMIN.TIMEOFF.GET_PENDING_TIMEOFF_REQUESTS_INSIGHTS': Op<SummaryRange, PendingTimeOff>;
  /**
   * Returns the pay period that contains the given day, or the one before or after it: see
   * `dateNavigation`. It is that of the company, or of one person.
   */
  GET_TIME_CARD_PAY_PERIOD_DATE_RANGE: Op<
    { referenceDate: UtcDateTime; dateNavigation: number; employeeId: UserId },
    PayPeriod
  >;
}
