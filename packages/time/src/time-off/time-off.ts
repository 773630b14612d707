import type { Day } from '@vandrel/core/day';
import { mapValues, pick } from 'es-toolkit';
import { type DurationFormat, displayDuration, hasMinutes, orNaN, secondsIn } from '../clock/clock';
import type {
  Envelope,
  ListAnswer,
  Op,
  Seconds,
  TimePerson,
  UserId,
  UtcDateTime,
  WallClock,
  WithOptionalTimes,
} from '../records/records';
import { normalizedStatus } from '../time-off-status/time-off-status';

export const unlimitedBalance: Seconds = 2_147_483_647;

/**
 * The hours, rounded down to the company's number of decimals. So that no balance looks higher than
 * it is.
 */
export const hoursIn = (seconds: Seconds, decimals = 2): number =>
  Math.floor((seconds * 10 ** decimals) / 3600) / 10 ** decimals;

/** The hours for an input field, such as "7.33" or "7:20". Empty if they are unknown. */
export function hoursForInput(seconds: Seconds, preference?: DurationFormat): string {
  if (hasMinutes(preference)) return displayDuration(seconds, preference);
  return Number.isNaN(seconds) ? '' : `${hoursIn(seconds)}`;
}

/**
 * Parses the typed length of a day off. Returns `undefined` if it is invalid or longer than 24
 * hours.
 */
export function dayOffDurationIn(typed: string, preference?: DurationFormat): Seconds | undefined {
  const seconds = secondsIn(typed, preference);
  return seconds !== undefined && seconds <= 24 * 3600 ? seconds : undefined;
}

export type TimeOffStatus =
  | 'Requested'
  | 'Approved'
  | 'PartiallyApproved'
  | 'Denied'
  | 'CancellationRequested'
  | 'CancellationPartiallyApproved'
  | 'CancellationApproved'
  | 'CancellationDenied';

/** The balance that an employee can have paid out instead of taking time off. */
export interface BuyoutBalance {
  AvailableBuyoutBalance?: Seconds;
  /** The balance at the end of the year. */
  ProjectedBuyoutBalance?: Seconds;
  /** The pay per hour. */
  EmployeePayRate?: number;
}

/** The rules and the balance of one kind of time off, for one employee. */
export interface TimeOffPolicyDetail {
  TimeOffPolicyID: number;
  TimeOffPolicyDetailID: number;
  PayTypeID: number;
  /** If missing, this kind has no name. If empty, its balance isn't shown. */
  PayType?: { PayTypeName?: string };
  /**
   * True if the employee can request time off. `AllowEEBuyout`: they can request to have hours paid
   * out.
   */
  TORAllowed: boolean;
  AllowEEBuyout: boolean;
  /**
   * True if the balance is near its limit. At the limit, nothing more is earned until some time off
   * is taken.
   */
  BalanceCapApproaching: boolean;
  EmpDashDisplayEnabled: boolean;
  /** Today's balance. */
  TimeOffBalance?: { AvailableSecs?: Seconds };
  BuyoutDetail?: BuyoutBalance;
  /**
   * How many days in advance time off has to be requested. With `RestrictTORByMinDays`, later
   * requests are refused. Otherwise, there is only a warning.
   */
  MinRequiredDaysBeforeTOR?: number;
  RestrictTORByMinDays: boolean;
  HideBalanceOnEmpTOR: boolean;
  /**
   * If true, the balance after a request must not be lower than minus `MaxNegativeSecs`. If that is
   * missing, only the service can check it.
   */
  DoNotAllowTORBelowMaxNegative: boolean;
  MaxNegativeSecs?: Seconds;
}

export interface TimeOffPolicyData {
  TimeOffPolicyDetails: TimeOffPolicyDetail[];
  NoOfDecimalPlacesToDisplay: number;
  /** The default start of a day off. Only the time of day is used. */
  DefaultTimeOffStartTime: WallClock;
  DefaultTORToSecs: Seconds;
}

/** A request for time off or for a payout, as the service sends it. */
export interface TimeOffRequest {
  TimeOffRequestID: number;
  PayTypeID: number;
  PayTypeName?: string;
  /** Read it with `normalizedStatus`. */
  StatusType?: string;
  IsBuyoutRequest: boolean;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DateTimeSubmitted?: UtcDateTime;
  DurationPerDaySecs?: Seconds;
  EmpNotes?: string;
  /** One entry for each day. */
  GetTimeOffRequestDetails?: {
    StartDateTime?: WallClock;
    /** If missing, the day has the status of the request. */
    DetailStatus?: string;
    MgrNotes?: string;
  }[];
}

interface DayOff {
  start: WallClock | undefined;
  status: TimeOffStatus;
  note: string | undefined;
}
export interface ShownRequest
  extends Omit<TimeOffRequest, 'StatusType' | 'GetTimeOffRequestDetails'> {
  StatusType: TimeOffStatus;
  days: readonly DayOff[];
  /** The total of all days. */
  seconds: Seconds;
}

export function shownRequest({
  GetTimeOffRequestDetails = [],
  ...record
}: TimeOffRequest): ShownRequest {
  const statusOf = (text = '') => (normalizedStatus(text) ?? text) as TimeOffStatus;
  const days = GetTimeOffRequestDetails.map(
    ({ StartDateTime: start, DetailStatus, MgrNotes: note }) => ({
      start,
      status: statusOf(DetailStatus ?? record.StatusType),
      note,
    }),
  );
  return {
    ...record,
    StatusType: statusOf(record.StatusType),
    days,
    seconds: days.length * orNaN(record.DurationPerDaySecs),
  };
}

const awayOrPendingStatuses: readonly TimeOffStatus[] = [
  'Requested',
  'Approved',
  'CancellationRequested',
  'CancellationDenied',
];
export const isAwayOrPendingDay = ({ status }: DayOff): boolean =>
  awayOrPendingStatuses.includes(status);

export type AccrualType =
  | 'ACCRUAL'
  | 'GRANTED'
  | 'USED'
  | 'ADJUSTMENT'
  | 'ANCHORPOINT'
  | 'ROLLOVER'
  | 'ROLLOVERTRANSFEROUT'
  | 'ROLLOVERTRANSFERIN'
  | 'ACCRUALCAPREACHED'
  | 'PAUSE'
  | 'ADDEDACCRUALS';

/** One line in the history of a balance. */
export interface TimeOffAccrual {
  ActionType?: AccrualType;
  ApplyToDateTime?: WallClock;
  /** Negative if the balance was reduced. */
  DurationSecs?: Seconds;
  /** The balance after this line. */
  AvailableSecs?: Seconds;
  Notes?: string;
}
/**
 * Returns the line with the portal's names of its codes. Some services write "AnchorPoint" or
 * "ANCHOR_POINT".
 */
export function ledgerLine<Line extends TimeOffAccrual>(line: Line): Line {
  const codes = pick(line as Line & AdminTimeOffAccrual, ['ActionType', 'AdjustmentType']);
  const normalized = mapValues(codes, (code) => `${code}`.replace(/[\s_]/g, '').toUpperCase());
  return { ...line, ...normalized };
}

// ---- everybody's time off, for administrators

export interface ScheduledTimeOff extends TimePerson {
  TimeOffRequestID: number;
  TimeOffRequestDetailID: number;
  PayTypeID: number;
  PayTypeName?: string;
  /** The status of this day. `NonWork`: it was entered in a time card, without a request. */
  StatusType?: TimeOffStatus | 'NonWork';
  /** True if the hours are paid out. Then the employee isn't off. */
  IsBuyoutRequest: boolean;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  DurationSeconds?: Seconds;
}
interface PayTypeRequestGroup {
  PayTypeGroupKey?: WallClock;
  Requests?: WithOptionalTimes<ScheduledTimeOff>[];
}

/** A whole request, with the employee who has sent it. */
export interface PersonsTimeOffRequest extends TimePerson {
  TimeOffRequestID: number;
  PayTypeID?: number;
  PayTypeName?: string;
  StatusType?: TimeOffStatus;
  IsBuyoutRequest: boolean;
  /** The start of the first day. `EndDateTime` is the start of the last day. */
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DateTimeSubmitted?: UtcDateTime;
  /** The total of all days. */
  DurationSeconds?: Seconds;
  EmpNotes?: string;
}

/** Filters for the calendar and the list of requests. Missing or empty filters are ignored. */
export interface TimeOffFilter {
  SelectedRequestStatusIDs?: number[];
  SelectedTimeOffTypeIDs?: number[];
  SelectedOrganizationIDs?: number[];
}
/** 0 means none. The service spells this member differently for the calendar and the list. */
type CalendarFilter = TimeOffFilter & { selectedCustomFilterID?: number };
type RequestFilter = TimeOffFilter & { SelectedCustomFilterID?: number };

// ---- one person's balances

export interface TimeOffBalance {
  PayTypeID: number;
  PayTypeName?: string;
  /** `unlimitedBalance` if there is no limit. */
  CurrentAvailableSecs?: Seconds;
}
/** Totals since the last anchor point. */
interface TimeOffBalanceDetail {
  TotalAccrued?: Seconds;
  TotalGranted?: Seconds;
  TotalAdjusted?: Seconds;
  /** The time off taken, as a positive number. */
  TotalUsed?: Seconds;
  CurrentBalance?: Seconds;
  /**
   * True if the usable balance differs from the current one, because a negative balance is allowed.
   */
  DisplayUsableBalance: boolean;
  UsableSecs?: Seconds;
  /** The day from which the employee earns more time off. A year up to 1900 means never. */
  NextTierChangeDate?: WallClock;
}
export interface BuyoutPayType extends TimeOffBalance {
  TimeOffPolicyDetailID: number;
  PayAdjustmentID: number;
  /** The first or the last day of the pay period. */
  BuyOutApplyToDateType?: 'Beginning' | 'End';
  /** "Percentage" or "BUYOUT_PERCENTAGE". Any other value means a number of hours. */
  BuyOutType?: string;
  MaxPercentageBuyout?: number;
  MaxHoursBuyout?: number;
}

/**
 * One line in the history of a balance, as administrators see it. Its hours count for the balance,
 * unless it is a pause.
 */
export interface AdminTimeOffAccrual extends TimeOffAccrual {
  PayTypeID: number;
  /** Only for an adjustment. The system adds an `OVERRIDE` itself, and it can't be changed. */
  AdjustmentType?: 'MANUALADJUSTMENT' | 'ADJUSTMENTWITHANCHORPOINT' | 'OVERRIDE';
  /** Above 0 for an adjustment or an anchor point that can be changed. */
  TimeOffDataID: number;
  /** Above 0 for a pause. */
  TimeOffPausedUserID: number;
  /** The last day of the pause. */
  PausedUntil?: WallClock;
}
export interface BalanceAdjustmentChange {
  ActionType: 'INSERT' | 'UPDATE' | 'DELETE';
  /** 0 for a new one. */
  TimeOffDataID: number;
  PayTypeID: number;
  ApplyToDate: Day;
  /**
   * For an anchor point, the balance from that day on. Otherwise, the change of the balance, which
   * may be negative.
   */
  DurationSecs: Seconds;
  IsAnchorPoint: boolean;
  Notes: string;
}
export interface PauseChange {
  /** 0 for a new one. */
  TimeOffPausedUserID: number;
  PayTypeID: number;
  /** The first day without accruals. `ToDate` is the last one. */
  FromDate: Day;
  ToDate: Day;
  IsRemoved: boolean;
}

// ---- one person's policies

export interface TimeOffPolicy {
  TimeOffPolicyID: number;
  TimeOffPolicyName?: string;
}
/** An assigned policy. It is valid until the next one takes effect. */
export interface TimeOffPolicyAssignment extends TimeOffPolicy {
  EffectiveDate?: WallClock;
}
/** A `TimeOffPolicyID` of 0 means none. */
export interface EmployeeTimeOffPolicy extends TimeOffPolicyAssignment {
  /** The day from which the employee earns time off. A year up to 1900 means that none is set. */
  AccrualStartDate?: WallClock;
  /** In months. */
  LengthOfService?: number;
  /** Months that are added to the length of service. */
  AdditionalMonthsOfService?: number;
}

interface AboutUser {
  TLRUserID: UserId;
}
interface Assigned extends AboutUser {
  TimeOffPolicyID: number;
  EffectiveDate: Day;
}
/** Whole days: the times are ignored, and both days are included. */
interface Days {
  FromDate: UtcDateTime;
  ToDate: UtcDateTime;
}

/**
 * Operations on employees' time off, for administrators. Decisions on requests are in
 * `TaskOperations`.
 */
export interface AdminTimeOffOperations {
  'ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA': Op<
    Days & { Filter?: CalendarFilter },
    Envelope & {
      TimeOffRequests?: { PayTypeRequests?: PayTypeRequestGroup[] }[];
      /** Days on which nobody can take some kinds of time off. */
      BlackOutDates?: { Date?: WallClock; PayTypeNames?: string[] }[];
      Holidays?: { Date?: WallClock; Name?: string }[];
    }
  >;
  'ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS': Op<
    Days & { Filter?: CalendarFilter },
    ListAnswer<{ Date?: WallClock; StatusTypes?: ScheduledTimeOff['StatusType'][] }>
  >;
  'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST': Op<
    Days & { Filter?: null },
    Envelope & { PendingTORs?: PersonsTimeOffRequest[] }
  >;
  /** Returns the earliest days off first. Without `Pagination`, it returns all requests. */
  'ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS': Op<
    Days & {
      Pagination: { CurrentPageNumber: number; ItemsPerPage: number } | null;
      Filter?: RequestFilter;
    },
    Envelope & { Requests?: PersonsTimeOffRequest[] }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_EMPLOYEE_TIME_OFF_REQUESTS': Op<
    { userIDs: readonly UserId[]; startDate: WallClock; endDate: WallClock },
    Envelope & { Requests?: PersonsTimeOffRequest[] }
  >;

  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES': Op<
    AboutUser,
    Envelope & {
      TimeOffBalances?: TimeOffBalance[];
      /** Only the time of day is used. */
      DefaultTimeOffStartTime?: WallClock;
      /** An anchor point must be after this day. If missing, any day is possible. */
      MinAnchorPointDate?: WallClock;
    }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS': Op<
    AboutUser & { PayTypeID: number },
    Envelope & TimeOffBalanceDetail
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT': Op<
    AboutUser,
    Envelope & { HourlyPayRate?: number; PayTypes?: BuyoutPayType[] }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.RECALCULATE_TIME_OFF_BALANCE': Op<
    AboutUser & { PayTypeID: number; RecalculateFrom: Day },
    Envelope
  >;
  /** Returns the latest line first. Without types, it returns all of them. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA': Op<
    AboutUser & { PayTypeID: number; TimeOffAccrualTypes: AccrualType[] },
    Envelope & { TimeOffAccruals?: AdminTimeOffAccrual[] }
  >;
  /** Saves all adjustments or none. */
  'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS': Op<
    AboutUser & { Adjustments: BalanceAdjustmentChange[] },
    Envelope
  >;
  'ADMIN.TIMEOFF.SAVE_PAUSES': Op<AboutUser & { Pauses: PauseChange[] }, Envelope>;

  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_ACTIVE_TIME_OFF_POLICIES': Op<
    Record<string, never>,
    Envelope & { TimeOffPolicyList?: TimeOffPolicy[] }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN': Op<
    Assigned,
    Envelope & {
      IsFuturePolicyAssignmentExist: boolean;
      /**
       * The assignments after the change, if later ones are kept. `RemoveAssignmentData`: if later
       * ones are removed.
       */
      RetainAssignmentData?: TimeOffPolicyAssignment[];
      RemoveAssignmentData?: TimeOffPolicyAssignment[];
    }
  >;
  /** If there is a later assignment, the flag is needed. Otherwise, nothing is saved. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY': Op<
    Assigned & { KeepFutureAssignFlag?: boolean },
    Envelope & {
      assignStatus?: 'TimeOffPolicyAssignSuccess' | 'TimeOffPolicyOverlapValidationFailure';
    }
  >;
  /** 0 means none. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY': Op<
    AboutUser,
    Envelope & { TimeOffPolicyID: number }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL': Op<
    AboutUser,
    Envelope & EmployeeTimeOffPolicy
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.UPDATE_EMPLOYEE_TIME_OFF_ACCRUALS_DATA': Op<
    /** An empty date removes the start of accruals. */
    AboutUser & { AccrualsStartDate: Day | ''; AdditionalMonthsOfService: number },
    Envelope
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_ACTIVE_TIMEOFFPOLICY_PAYTYPES': Op<
    AboutUser,
    Envelope & { PayTypes?: { PayTypeID: number; PayTypeName?: string }[] }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_PAY_PERIOD_DATE_RANGE_FOR_BUYOUT': Op<
    AboutUser & { ReferenceDate: UtcDateTime },
    Envelope & { FromDate?: WallClock; ToDate?: WallClock }
  >;
  /** The latest comes first. */
  'ADMIN.TIMEOFF.GET_POLICY_HISTORY': Op<
    AboutUser,
    Envelope & { Assignments?: TimeOffPolicyAssignment[] }
  >;
  /** Removes the assignment that takes effect on the given day. */
  'ADMIN.TIMEOFF.UNASSIGN_POLICY': Op<Assigned, Envelope>;

  /** If `Messages` isn't empty, nothing was scheduled, even if `Success` is true. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS': Op<
    {
      TLRUserId: UserId;
      PayTypeID: number;
      MgrNotes: string;
      /** The start of each day off on the company's clock, but written as if it were UTC. */
      AddTimeOffRequestsItem: { TimeOffRequestedDate: UtcDateTime; HoursPerDay: number }[];
    },
    Envelope & { Messages?: string[] }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST': Op<
    {
      TLRUserId: UserId;
      PayTypeID: number;
      MgrNotes: string;
      TimeOffPolicyDetailID: number;
      PayAdjustmentID: number;
      BuyoutEffectiveDate: WallClock;
      BuyoutHours: number;
    },
    Envelope & { Messages?: string[] }
  >;
  /**
   * Changes the days of a request. It then has the employee's workdays between both dates, and the
   * days in between that it already had. If the first and last day stay the same, so do all days.
   * Without `HoursPerDay`, each day keeps its hours, and new days get those of the longest one.
   */
  'ADMIN.TIMEOFF.EDIT_REQUEST': Op<
    {
      TimeOffRequestID: number;
      PayTypeID: number;
      FromDate: Day;
      ToDate: Day;
      HoursPerDay?: number;
      MgrNotes: string;
    },
    Envelope
  >;

  /** Returns the data for a manager's view of an employee, as the employee sees it. */
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY': Op<
    { EmployeeWEID: string; PayrollEmpID: number },
    {
      TimeOffPolicyDetails?: Pick<
        TimeOffPolicyDetail,
        'PayTypeID' | 'PayType' | 'TimeOffBalance'
      >[];
    }
  >;
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS': Op<
    { EmployeeWEID: string; PayrollEmpID: number },
    { value?: TimeOffRequest[] }
  >;
}
