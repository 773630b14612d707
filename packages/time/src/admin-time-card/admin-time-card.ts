import { type DayRange, daysFrom } from '@vandrel/core/day';
import { sumBy } from 'es-toolkit';
import { dayStartWallClock, orNaN } from '../clock/clock';
import { type PunchType, punchTypes, type TransactionSource } from '../codes/codes';
import { secondsBetween } from '../periods/periods';
import type {
  Envelope,
  InAndOut,
  Op,
  PromptAnswer,
  Seconds,
  TimePerson,
  UserId,
  WallClock,
  WithOptional,
  WorkDetails,
} from '../records/records';

export interface TimeException {
  ExceptionPolicyRuleID: number;
  ExceptionMessage?: string;
  IsAcknowledged: boolean;
  /** 0 means an administrator. */
  AcknowledgedBy?: UserId;
}
const managerApprovals = ['NO_STATUS', 'APPROVED', 'PENDING_REVIEW'] as const;
type ManagerApproval = (typeof managerApprovals)[number];
const employeeApprovals = ['NO_STATUS', 'APPROVED', 'PARTLY_APPROVED', 'NOT_APPROVED'] as const;
export type EmployeeApproval = (typeof employeeApprovals)[number];

/** The approvals of one entry, by level. -1: this level doesn't approve entries. */
export type ApprovalOfLevels = {
  [Level in 'Mgr' | 'Mgr2' | 'Admin' as `${Level}Approved`]: -1 | 0 | 1;
} & {
  [Level in 'Mgr' | 'Mgr2' | 'Admin' as `${Level}ApprovedBy`]: string | null;
};

/** A company rule that is applied to an entry, such as another rate of pay. */
export interface TimeModifier {
  ModifierID: number;
  ModifierName?: string;
  ModifierType?: number;
  ModifierDateTime1?: WallClock;
  ModifierDateTime2?: WallClock;
  /** For a modifier with another rate of pay, such as "21.50". */
  OverridenPayRate?: string;
}
export type AppliedModifier = Omit<TimeModifier, 'ModifierName' | 'ModifierType'>;

/**
 * One entry of work or time off, as administrators see it. The service calculates rounding, hours
 * and exceptions. A "Pre" id belongs to a punch as it was made; 0 means that there is no punch. The
 * "Post" id belongs to the entry that the service makes of two punches.
 */
export interface AdminShift
  extends InAndOut<'TimeSlicePreID', number>,
    /** `null` if the punch is missing, or not made yet. */
    InAndOut<'RoundedDateTime', WallClock | null>,
    Partial<InAndOut<'ShiftActualDateTime' | 'ShiftScheduledDateTime', WallClock>>,
    /** Why there is no scheduled time: none was planned, or it is ignored. */
    Partial<
      Record<
        'ScheduledInNone' | 'ScheduledOutNone' | 'ScheduledInIgnored' | 'ScheduledOutIgnored',
        boolean
      >
    >,
    InAndOut<'PunchType', PunchType>,
    Partial<InAndOut<'Exceptions', TimeException[] | null>> {
  TimeSlicePostID: number;
  /** The day that the entry counts for. */
  ApplyToDate: WallClock;
  /** Sent with each change, so that the service notices if another user has changed the entry. */
  HashCode: string;
  IsWorkType: boolean;
  /** -1 means work. */
  PayTypeId: number;
  TypeName: string;
  /** Can't be calculated from the start and end times, as clocks may change in between. */
  DurationSecs: Seconds;
  RegularSecs: Seconds;
  UnpaidSecs: Seconds;
  OvertimeDetails?: { OTName?: string; OTSecs?: Seconds }[] | null;
  /**
   * If this is missing, it is unknown where the entry is booked. Then it can only be edited
   * together with a new booking.
   */
  LaborLevels?: {
    LLDetailID: number;
    OrdinalPosition?: number;
    IsUnassigned: boolean;
    DetailName?: string;
  }[];
  Notes: Partial<
    InAndOut<'EmployeeNote' | 'ManagerNote', string> & InAndOut<'PunchPromptData', PromptAnswer[]>
  >;
  IsApproved: boolean;
  /** False if the entry is no longer approved together with its day. */
  IsEditable?: boolean;
  /**
   * Whether the employee has approved the in punch. `EmployeeApprovalOutStatus` is for the out
   * punch.
   */
  EmployeeApprovalStatus: boolean;
  EmployeeApprovalOutStatus: boolean;
  ManagerApprovals?: ApprovalOfLevels[];
  HasMissingPunchShiftInType: boolean;
  HasMissingPunchShiftOutType: boolean;
  IsForecastedEntry: boolean;
  IsPremiumType: boolean;
  IsBankedCompTime: boolean;
  IsCallBackFromSystem: boolean;
  ShiftDifferentialDetails?: {
    ShiftDiffPolicyDetailID: number;
    ShiftDiffCode?: string;
    ShiftDiffStartTime?: WallClock;
    ShiftDiffEndTime?: WallClock;
  }[];
  Modifiers?: TimeModifier[];
}

export interface TimeCardDay {
  ApplyToDate: WallClock;
  HashCode: string;
  UserId: UserId;
  MissingPunchCount: number;
  EmployeeApprovalStatus?: EmployeeApproval;
  ManagerApprovalStatus?: ManagerApproval;
  IsTimeCardClosed: boolean;
  IsTimeCardLocked: boolean;
  PaidSecs: Seconds;
  ForecastedSecs?: Seconds;
  TimeCardShiftDetails: AdminShift[];
  TimeCardForecastedShiftDetails?: AdminShift[];
  /** Punches that a device stored while it was offline. */
  OfflinePunchTimeSlicePreIDs?: number[];
}

interface ApprovalFlags {
  Approved: boolean;
  PartApproved: boolean;
  NotApproved: boolean;
}
/** One person's time card. It has every day of the range, even those without entries. */
export interface AdminTimeCard extends TimePerson {
  /** Sent to approve the whole card. */
  HashCode: string;
  /** The last locked day and the last closed day, each as its last second. */
  TimeCardLockedThru?: WallClock;
  TimeCardClosedThru?: WallClock;
  Days: TimeCardDay[];
  TotalPaidHours: Seconds;
  GrandTotals: {
    EmployeeApprovals?: ApprovalFlags | null;
    ManagerApprovals?: ApprovalFlags | null;
    HasMissingPunch: boolean;
  };
}

type AnsweredEntry = WithOptional<
  AdminShift,
  | 'ApplyToDate'
  | 'IsWorkType'
  | 'TypeName'
  | 'DurationSecs'
  | 'RegularSecs'
  | 'UnpaidSecs'
  | 'Notes'
>;
type Entries = 'TimeCardShiftDetails' | 'TimeCardForecastedShiftDetails';
type AnsweredDay = Omit<
  WithOptional<TimeCardDay, 'ApplyToDate' | 'MissingPunchCount' | 'PaidSecs'>,
  Entries
> & {
  [Kind in Entries]?: AnsweredEntry[];
};
/** The time card as the service sends it, maybe with missing members. */
export type AnsweredTimeCard = Omit<
  WithOptional<AdminTimeCard, 'TotalPaidHours'>,
  'Days' | 'GrandTotals'
> & {
  Days?: AnsweredDay[];
  GrandTotals?: Partial<AdminTimeCard['GrandTotals']>;
};

/**
 * Fills in what the service leaves out, if it follows from other members. Unknown hours stay
 * unknown.
 */
export function wholeTimeCard(
  { Days = [], GrandTotals, TotalPaidHours, ...card }: AnsweredTimeCard,
  { from, to }: DayRange,
): AdminTimeCard {
  const dates = daysFrom(from, to);
  const hasAllDays = Days.length === dates.length;
  const days = Days.map((day, index) =>
    wholeDay(day, hasAllDays ? dayStartWallClock(dates[index]!) : ''),
  );
  const HasMissingPunch = days.some(({ MissingPunchCount }) => MissingPunchCount > 0);
  return {
    ...card,
    Days: days,
    TotalPaidHours: TotalPaidHours ?? sumBy(days, ({ PaidSecs }) => PaidSecs),
    GrandTotals: {
      EmployeeApprovals: null,
      ManagerApprovals: null,
      HasMissingPunch,
      ...GrandTotals,
    },
  };
}
/** Time off has no punches, but a pay type. */
const isWork = ({ PunchTypeIn, PunchTypeOut, PayTypeId }: AnsweredEntry): boolean =>
  PunchTypeIn >= punchTypes.CLOCK_IN || PunchTypeOut >= punchTypes.CLOCK_IN || !(PayTypeId > 0);
const durationOf = ({ RoundedDateTimeIn: from, RoundedDateTimeOut: to }: AnsweredEntry) =>
  from && to ? secondsBetween(from, to) : undefined;

/**
 * True for a status that the portal doesn't know: some services send numbers or other names. Then
 * the status follows from the day's entries.
 */
const isUnknown = (status: string | undefined, knownStatuses: readonly string[]): boolean =>
  status !== undefined && !knownStatuses.includes(status);
function managerApprovalOf(entries: readonly AnsweredEntry[]): ManagerApproval {
  if (entries.length === 0) return 'NO_STATUS';
  return entries.every((entry) => entry.IsApproved) ? 'APPROVED' : 'PENDING_REVIEW';
}
function employeeApprovalOf(entries: readonly AnsweredEntry[]): EmployeeApproval {
  if (entries.length === 0) return 'NO_STATUS';
  const arePunchesApproved = entries.flatMap((entry) => [
    entry.EmployeeApprovalStatus,
    entry.EmployeeApprovalOutStatus,
  ]);
  if (arePunchesApproved.every(Boolean)) return 'APPROVED';
  return arePunchesApproved.some(Boolean) ? 'PARTLY_APPROVED' : 'NOT_APPROVED';
}

/** `date` is used if neither the day nor one of its entries has a date. */
function wholeDay(day: AnsweredDay, date: WallClock): TimeCardDay {
  const { ManagerApprovalStatus, EmployeeApprovalStatus } = day;
  const entries = day.TimeCardShiftDetails ?? [];
  const dateOfEntries = entries.find((entry) => entry.ApplyToDate)?.ApplyToDate;
  const ApplyToDate = day.ApplyToDate ?? dateOfEntries ?? date;
  const wholeEntry = (entry: AnsweredEntry): AdminShift => ({
    ...entry,
    ApplyToDate: entry.ApplyToDate ?? ApplyToDate,
    IsWorkType: entry.IsWorkType ?? isWork(entry),
    TypeName: entry.TypeName ?? '',
    DurationSecs: orNaN(entry.DurationSecs ?? durationOf(entry)),
    RegularSecs: orNaN(entry.RegularSecs),
    UnpaidSecs: orNaN(entry.UnpaidSecs),
    Notes: entry.Notes ?? {},
  });
  const missingPunchesOf = (entry: AnsweredEntry) =>
    Number(entry.HasMissingPunchShiftInType) + Number(entry.HasMissingPunchShiftOutType);
  return {
    ...day,
    ApplyToDate,
    MissingPunchCount: day.MissingPunchCount ?? sumBy(entries, missingPunchesOf),
    ManagerApprovalStatus: isUnknown(ManagerApprovalStatus, managerApprovals)
      ? managerApprovalOf(entries)
      : ManagerApprovalStatus,
    EmployeeApprovalStatus: isUnknown(EmployeeApprovalStatus, employeeApprovals)
      ? employeeApprovalOf(entries)
      : EmployeeApprovalStatus,
    PaidSecs: orNaN(day.PaidSecs),
    TimeCardShiftDetails: entries.map(wholeEntry),
    TimeCardForecastedShiftDetails: day.TimeCardForecastedShiftDetails?.map(wholeEntry),
  };
}

// ---- changes

export interface WorkPunchChange extends WorkDetails {
  /** 0 for a new punch. */
  TimeSlicePreId: number;
  PunchSource: 0;
  TransactionLocalDateTime: WallClock;
  TransactionType: PunchType;
  MgrNote: string;
  LocationCoordinates: '';
  SupervisorApprovedIn: boolean;
  EmployeeApprovedIn: boolean;
  IsSwipeAndGo?: boolean;
}
export interface NonWorkEntryChange extends WorkDetails {
  PayTypeId: number;
  Note: string;
  ActualDateTimeIn: WallClock;
  ActualDateTimeOut: WallClock;
  SupervisorApprovedIn: true;
}

/** The kinds of time off that a person can have on a day, and the defaults of a new entry. */
export interface EntryOptions {
  /** Each name includes the remaining balance, such as "Vacation (24.00)". */
  NonWorkTypes?: { PayTypeId: number; PayTypeWithBalance?: string }[];
  /** Only the time of day is used. */
  DefaultStart?: WallClock;
  DefaultShiftLengthSecs?: Seconds;
}

// ---- history

export interface TimeCardHistoryItem {
  AuditTrailID: number;
  ActionDate?: WallClock;
  ActionType?: 'Add' | 'Edit' | 'Delete';
  ActionSource?: TransactionSource;
}
export interface PunchAuditData {
  TransactionDateTime?: WallClock;
  TransactionType?: PunchType;
  PayType?: string;
  LaborLevelDetails?: string[] | null;
  SupervisorApproved: boolean;
  EmployeeApproved: boolean;
}
export interface TimeCardHistoryRowData {
  RoleInfo?: 'SYSTEM_ADMINISTRATOR' | 'ADMINISTRATOR' | 'MANAGER' | 'EMPLOYEE';
  ActionBy?: string;
  AuditData?: { DataBeforeAction?: PunchAuditData | null; DataAfterAction?: PunchAuditData | null };
  Note?: string;
}

/**
 * Operations on one person's time card, for administrators. The service refuses changes to closed
 * days, and to data that has changed since it was loaded.
 */
export interface AdminTimeCardOperations {
  'ADMIN.TIMECARD.GET_TIMECARD': Op<
    { UserID: UserId; FromDate: WallClock; ToDate: WallClock },
    { TimeCard?: AnsweredTimeCard }
  >;
  'ADMIN.TIMECARD.GET_ENTRY_OPTIONS': Op<{ UserID: UserId; Date: WallClock }, EntryOptions>;
  /**
   * Saves all punches or none. For a changed entry, both punches are sent with their ids, and the
   * entry's hash as it was loaded. For each new entry, the in punch is sent first, then the out
   * punch. An employee who is still working has only an in punch.
   */
  'ADMIN.TIMECARD.SAVE_WORK_PUNCHES': Op<
    {
      UserID: UserId;
      HashCode?: string;
      Kind: 'Add' | 'Edit' | 'LaborLevel';
      Punches: WorkPunchChange[];
    },
    Envelope
  >;
  /** 0 for a new entry. */
  'ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY': Op<
    {
      UserID: UserId;
      HashCode?: string;
      TimeSlicePreID: number;
      IsManagerApproved: boolean;
      IsEmployeeApproved: boolean;
      Entry: NonWorkEntryChange;
    },
    Envelope
  >;
  /** The hash is that of the entry. To delete a whole day, it is that of the day. */
  'ADMIN.TIMECARD.DELETE_PUNCHES': Op<
    {
      UserID: UserId;
      HashCode: string;
      TimeSlicePreIDs: number[];
      MgrNote: string;
      Kind: 'Day' | 'Entry';
    },
    Envelope
  >;
  /**
   * Moves entries to another day, at the same times of day. The hash is used as in
   * `DELETE_PUNCHES`.
   */
  'ADMIN.TIMECARD.MOVE_ENTRIES': Op<
    {
      UserID: UserId;
      HashCode: string;
      TimeSlicePostIDs: number[];
      FromDate: WallClock;
      ToDate: WallClock;
      Kind: 'Day' | 'Entry';
    },
    Envelope
  >;
  GETMODIFIERS: Op<
    { IsNonWorkShift: boolean; ApplyRemoveModifier: true },
    { ModifiersList?: TimeModifier[] }
  >;
  /** Replaces all modifiers of the entry. */
  'ADMIN.TIMECARD.SAVE_MODIFIERS': Op<
    { UserID: UserId; HashCode: string; TimeSlicePostID: number; Modifiers: AppliedModifier[] },
    Envelope
  >;
  /** The latest change comes first. */
  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY': Op<
    { userID: UserId; timeSlicePostID: number; timeSlicePreIDs: number[] },
    { TimeCardHistory?: TimeCardHistoryItem[] }
  >;
  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS': Op<
    { userID: UserId; auditTrailID: number },
    TimeCardHistoryRowData
  >;
}
