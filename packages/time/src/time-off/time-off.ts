import type { Day } from '@vandrel/core/day';
import { mapValues, pick } from 'es-toolkit';
import { type DurationFormat, displayDuration, durationIn, hasMinutes, orNaN } from '../clock/clock';
import type { Envelope, ListAnswer, Op, Seconds, TimePerson, UserId, UtcDateTime, WallClock, WithOptionalTimes } from '../records/records';
import { normalizedStatus } from '../time-off-status/time-off-status';

/** Stands in place of a balance that has no end. */
export const unlimitedBalance: Seconds = 2_147_483_647;

/** In full hundredths, or whatever a company shows: nobody is promised more than there is. */
export const hoursIn = (seconds: Seconds, decimals = 2): number => Math.floor((seconds * 10 ** decimals) / 3600) / 10 ** decimals;

/** The same as it can be typed: "7.33" or "7:20". Nothing where it isn’t known. */
export function hoursForInput(seconds: Seconds, preference?: DurationFormat): string {
  if (hasMinutes(preference)) return displayDuration(seconds, preference);
  return Number.isNaN(seconds) ? '' : `${hoursIn(seconds)}`;
}

/** How long somebody is away on one day, as it is typed. */
export function dayOffDurationIn(typed: string, preference?: DurationFormat): Seconds | undefined {
  const seconds = durationIn(typed, preference);
  return seconds !== undefined && seconds <= 24 * 3600 ? seconds : undefined;
}

/** What has become of a request, or of one of its days. */
export type TimeOffStatus =
  | 'Requested'
  | 'Approved'
  | 'PartiallyApproved'
  | 'Denied'
  | 'CancellationRequested'
  | 'CancellationPartiallyApproved'
  | 'CancellationApproved'
  | 'CancellationDenied';

/** What somebody may be paid for instead of taking it off. */
export interface BuyoutBalance {
  AvailableBuyoutBalance?: Seconds;
  /** At the end of the year. */
  ProjectedBuyoutBalance?: Seconds;
  /** For an hour. */
  EmployeePayRate?: number;
}

/** One kind of time off, by the rules for one person. */
export interface TimeOffPolicyDetail {
  TimeOffPolicyID: number;
  TimeOffPolicyDetailID: number;
  PayTypeID: number;
  /** Left out, it has no name; empty, its balance isn’t shown. */
  PayType?: { PayTypeName?: string };
  /** Its person may ask for days off, or to be paid for hours. */
  TORAllowed: boolean;
  AllowEEBuyout: boolean;
  /** No more can be earned before some of it is taken. */
  BalanceCapApproaching: boolean;
  EmpDashDisplayEnabled: boolean;
  /** Today's. */
  TimeOffBalance?: { AvailableSecs?: Seconds };
  BuyoutDetail?: BuyoutBalance;
  /** How many days before the first day off it is asked for; whoever is late is refused, or only warned. */
  MinRequiredDaysBeforeTOR?: number;
  RestrictTORByMinDays: boolean;
  HideBalanceOnEmpTOR: boolean;
  /** Nothing may be asked for that leaves less than `MaxNegativeSecs` below nothing. Without that, only the service can tell. */
  DoNotAllowTORBelowMaxNegative: boolean;
  MaxNegativeSecs?: Seconds;
}

export interface TimeOffPolicyData {
  TimeOffPolicyDetails: TimeOffPolicyDetail[];
  NoOfDecimalPlacesToDisplay: number;
  /** When a day off begins, unless its person says otherwise. Only the time of day counts. */
  DefaultTimeOffStartTime: WallClock;
  DefaultTORToSecs: Seconds;
}

/** Days off, or hours to be paid for, that somebody has asked for, as the service tells them. */
export interface TimeOffRequest {
  TimeOffRequestID: number;
  PayTypeID: number;
  PayTypeName?: string;
  /** As `normalizedStatus` reads it. */
  StatusType?: string;
  IsBuyoutRequest: boolean;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DateTimeSubmitted?: UtcDateTime;
  DurationPerDaySecs?: Seconds;
  EmpNotes?: string;
  /** One for each day. */
  GetTimeOffRequestDetails?: {
    StartDateTime?: WallClock;
    /** Left out, it is the request's. */
    DetailStatus?: string;
    MgrNotes?: string;
  }[];
}

interface DayOff {
  start: WallClock | undefined;
  status: TimeOffStatus;
  note: string | undefined;
}
/** The same, as screens show it. */
export interface ShownRequest extends Omit<TimeOffRequest, 'StatusType' | 'GetTimeOffRequestDetails'> {
  StatusType: TimeOffStatus;
  days: readonly DayOff[];
  /** Of all its days. */
  seconds: Seconds;
}

export function shownRequest({ GetTimeOffRequestDetails = [], ...record }: TimeOffRequest): ShownRequest {
  const statusIn = (text = '') => (normalizedStatus(text) ?? text) as TimeOffStatus;
  const days = GetTimeOffRequestDetails.map(({ StartDateTime: start, DetailStatus, MgrNotes: note }) => ({
    start,
    status: statusIn(DetailStatus ?? record.StatusType),
    note,
  }));
  return { ...record, StatusType: statusIn(record.StatusType), days, seconds: days.length * orNaN(record.DurationPerDaySecs) };
}

const standing: readonly TimeOffStatus[] = ['Requested', 'Approved', 'CancellationRequested', 'CancellationDenied'];
/** The day is free, or will be once somebody has agreed. */
export const isAwayOrPendingDay = ({ status }: DayOff): boolean => standing.includes(status);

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

/** One line of the ledger. */
export interface TimeOffAccrual {
  ActionType?: AccrualType;
  ApplyToDateTime?: WallClock;
  /** Below 0 for what has gone. */
  DurationSecs?: Seconds;
  /** What there was after it. */
  AvailableSecs?: Seconds;
  Notes?: string;
}
/** As we call it: some services write "AnchorPoint", or "ANCHOR_POINT". */
export function ledgerLine<Line extends TimeOffAccrual>(line: Line): Line {
  const codes = pick(line as Line & AdminTimeOffAccrual, ['ActionType', 'AdjustmentType']);
  return { ...line, ...mapValues(codes, (code) => `${code}`.replace(/[\s_]/g, '').toUpperCase()) };
}

// ---- what administrators see of everybody

/** One day of what somebody has off, or has asked for. */
export interface ScheduledTimeOff extends TimePerson {
  TimeOffRequestID: number;
  TimeOffRequestDetailID: number;
  PayTypeID: number;
  PayTypeName?: string;
  /** Of this day. `NonWork`: it was typed in a time card, and nobody has asked for it. */
  StatusType?: TimeOffStatus | 'NonWork';
  /** Hours that are paid for: nobody is away. */
  IsBuyoutRequest: boolean;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  DurationSeconds?: Seconds;
}
/** Of one day and one kind of time off. */
interface PayTypeRequestGroup {
  PayTypeGroupKey?: WallClock;
  Requests?: WithOptionalTimes<ScheduledTimeOff>[];
}

/** A whole request, with whoever has sent it. */
export interface PersonsTimeOffRequest extends TimePerson {
  TimeOffRequestID: number;
  PayTypeID?: number;
  PayTypeName?: string;
  StatusType?: TimeOffStatus;
  IsBuyoutRequest: boolean;
  /** When its first day begins, and its last one. */
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DateTimeSubmitted?: UtcDateTime;
  /** Of all its days. */
  DurationSeconds?: Seconds;
  EmpNotes?: string;
}

/** By what calendar and list are narrowed. What is left out, or empty, narrows nothing. */
export interface TimeOffFilter {
  /** Codes of `requestStatusIds`. */
  SelectedRequestStatusIDs?: number[];
  SelectedTimeOffTypeIDs?: number[];
  SelectedOrganizationIDs?: number[];
}
/** 0 is none. The two spell it differently. */
type CalendarFilter = TimeOffFilter & { selectedCustomFilterID?: number };
type RequestFilter = TimeOffFilter & { SelectedCustomFilterID?: number };

// ---- one person's balances

export interface TimeOffBalance {
  PayTypeID: number;
  PayTypeName?: string;
  /** `unlimitedBalance` where there is no end of it. */
  CurrentAvailableSecs?: Seconds;
}
/** Since the last anchor point. */
interface TimeOffBalanceDetail {
  TotalAccrued?: Seconds;
  TotalGranted?: Seconds;
  TotalAdjusted?: Seconds;
  /** Above 0 for what was taken. */
  TotalUsed?: Seconds;
  CurrentBalance?: Seconds;
  /** What may be taken differs from the balance: some of it may be owed. */
  DisplayUsableBalance: boolean;
  UsableSecs?: Seconds;
  /** From when on more is earned. A year up to 1900 means never. */
  NextTierChangeDate?: WallClock;
}
export interface BuyoutPayType extends TimeOffBalance {
  TimeOffPolicyDetailID: number;
  PayAdjustmentID: number;
  /** On the first day of the pay period, or on its last. */
  BuyOutApplyToDateType?: 'Beginning' | 'End';
  /** "Percentage", or "BUYOUT_PERCENTAGE"; else there is a number of hours. */
  BuyOutType?: string;
  MaxPercentageBuyout?: number;
  MaxHoursBuyout?: number;
}

/** One line of the ledger, as administrators see it. Its hours count for the balance, except those of a pause. */
export interface AdminTimeOffAccrual extends TimeOffAccrual {
  PayTypeID: number;
  /** Of an adjustment. An `OVERRIDE` is the system’s own, and stays as it is. */
  AdjustmentType?: 'MANUALADJUSTMENT' | 'ADJUSTMENTWITHANCHORPOINT' | 'OVERRIDE';
  /** Above 0 for an adjustment or an anchor point that can be changed. */
  TimeOffDataID: number;
  /** Above 0 for a pause. */
  TimeOffPausedUserID: number;
  /** Its last day. */
  PausedUntil?: WallClock;
}
export interface BalanceAdjustmentChange {
  ActionType: 'INSERT' | 'UPDATE' | 'DELETE';
  /** 0 for a new one. */
  TimeOffDataID: number;
  PayTypeID: number;
  ApplyToDate: Day;
  /** Of an anchor point, the balance from that day on; else what comes to it, below 0 for what goes. */
  DurationSecs: Seconds;
  IsAnchorPoint: boolean;
  Notes: string;
}
export interface PauseChange {
  /** 0 for a new one. */
  TimeOffPausedUserID: number;
  PayTypeID: number;
  /** The first and the last day without accruals. */
  FromDate: Day;
  ToDate: Day;
  IsRemoved: boolean;
}

// ---- one person's policies

export interface TimeOffPolicy {
  TimeOffPolicyID: number;
  TimeOffPolicyName?: string;
}
/** It holds until the next one takes effect. */
export interface TimeOffPolicyAssignment extends TimeOffPolicy {
  EffectiveDate?: WallClock;
}
/** 0 is none. */
export interface EmployeeTimeOffPolicy extends TimeOffPolicyAssignment {
  /** From when on something is earned. A year up to 1900 means that none is set. */
  AccrualStartDate?: WallClock;
  /** In months. */
  LengthOfService?: number;
  /** Credited on top of it. */
  AdditionalMonthsOfService?: number;
}

interface AboutUser {
  TLRUserID: UserId;
}
interface Assigned extends AboutUser {
  TimeOffPolicyID: number;
  EffectiveDate: Day;
}
/** Whole days: only the days of both ends count. */
interface Days {
  FromDate: UtcDateTime;
  ToDate: UtcDateTime;
}

/** What administrators ask and change of their people's time off. Decisions are with the tasks. */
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
  /** The days of a month on which somebody is off, or would like to be. */
  'ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS': Op<
    Days & { Filter?: CalendarFilter },
    ListAnswer<{ Date?: WallClock; StatusTypes?: ScheduledTimeOff['StatusType'][] }>
  >;
  /** What waits for a decision. */
  'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST': Op<
    Days & { Filter?: null },
    Envelope & { PendingTORs?: PersonsTimeOffRequest[] }
  >;
  /** Without `Pagination`, all of them. The first to come stands first. */
  'ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS': Op<
    Days & { Pagination: { CurrentPageNumber: number; ItemsPerPage: number } | null; Filter?: RequestFilter },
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
      /** Only the time of day counts. */
      DefaultTimeOffStartTime?: WallClock;
      /** Only after that day can a balance be laid down. Left out, on any day. */
      MinAnchorPointDate?: WallClock;
    }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS': Op<AboutUser & { PayTypeID: number }, Envelope & TimeOffBalanceDetail>;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT': Op<
    AboutUser,
    Envelope & { HourlyPayRate?: number; PayTypes?: BuyoutPayType[] }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.RECALCULATE_TIME_OFF_BALANCE': Op<AboutUser & { PayTypeID: number; RecalculateFrom: Day }, Envelope>;
  /** The latest first. No types for all of them. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA': Op<
    AboutUser & { PayTypeID: number; TimeOffAccrualTypes: AccrualType[] },
    Envelope & { TimeOffAccruals?: AdminTimeOffAccrual[] }
  >;
  /** All of them, or none. */
  'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS': Op<AboutUser & { Adjustments: BalanceAdjustmentChange[] }, Envelope>;
  'ADMIN.TIMEOFF.SAVE_PAUSES': Op<AboutUser & { Pauses: PauseChange[] }, Envelope>;

  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_ACTIVE_TIME_OFF_POLICIES': Op<
    Record<string, never>,
    Envelope & { TimeOffPolicyList?: TimeOffPolicy[] }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN': Op<
    Assigned,
    Envelope & {
      IsFuturePolicyAssignmentExist: boolean;
      /** What there would be if later ones were kept, or removed. */
      RetainAssignmentData?: TimeOffPolicyAssignment[];
      RemoveAssignmentData?: TimeOffPolicyAssignment[];
    }
  >;
  /** Without the flag, an assignment before a later one is not stored. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY': Op<
    Assigned & { KeepFutureAssignFlag?: boolean },
    Envelope & { assignStatus?: 'TimeOffPolicyAssignSuccess' | 'TimeOffPolicyOverlapValidationFailure' }
  >;
  /** 0 for none. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY': Op<AboutUser, Envelope & { TimeOffPolicyID: number }>;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL': Op<AboutUser, Envelope & EmployeeTimeOffPolicy>;
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.UPDATE_EMPLOYEE_TIME_OFF_ACCRUALS_DATA': Op<
    /** Without a day, none is set. */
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
  /** The latest first. */
  'ADMIN.TIMEOFF.GET_POLICY_HISTORY': Op<AboutUser, Envelope & { Assignments?: TimeOffPolicyAssignment[] }>;
  /** The assignment that took effect, or will, on that day. */
  'ADMIN.TIMEOFF.UNASSIGN_POLICY': Op<Assigned, Envelope>;

  /** `Messages` say why nothing was scheduled, also where `Success` is true. */
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS': Op<
    {
      TLRUserId: UserId;
      PayTypeID: number;
      MgrNotes: string;
      /** When each day begins, on the company’s clock, as if that were in UTC. */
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
   * The days on which its person works between the two, and those that it has there already. Where the two are its first and last day,
   * it keeps its days, and leaves out the workdays that it has left out. Without `HoursPerDay` each is as long as it was, and a new one
   * as long as the longest.
   */
  'ADMIN.TIMEOFF.EDIT_REQUEST': Op<
    { TimeOffRequestID: number; PayTypeID: number; FromDate: Day; ToDate: Day; HoursPerDay?: number; MgrNotes: string },
    Envelope
  >;

  /** For a person’s dashboard: as they see it themselves. */
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY': Op<
    { EmployeeWEID: string; PayrollEmpID: number },
    { TimeOffPolicyDetails?: Pick<TimeOffPolicyDetail, 'PayTypeID' | 'PayType' | 'TimeOffBalance'>[] }
  >;
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS': Op<{ EmployeeWEID: string; PayrollEmpID: number }, { value?: TimeOffRequest[] }>;
}
