import { type DayRange, daysFrom } from '@vandrel/core/day';
import { sumBy } from 'es-toolkit';
import { orNaN, startOf } from '../clock/clock';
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
  /** 0 is an administrator. */
  AcknowledgedBy?: UserId;
}
const managerApprovals = ['NO_STATUS', 'APPROVED', 'PENDING_REVIEW'] as const;
type ManagerApproval = (typeof managerApprovals)[number];
const employeeApprovals = ['NO_STATUS', 'APPROVED', 'PARTLY_APPROVED', 'NOT_APPROVED'] as const;
export type EmployeeApproval = (typeof employeeApprovals)[number];

/** Of one entry, by level. -1: the level has no say in it. */
export type ApprovalOfLevels = { [Level in 'Mgr' | 'Mgr2' | 'Admin' as `${Level}Approved`]: -1 | 0 | 1 } & {
  [Level in 'Mgr' | 'Mgr2' | 'Admin' as `${Level}ApprovedBy`]: string | null;
};

/** A rule of the company that is applied to an entry, such as another rate of pay. */
export interface TimeModifier {
  ModifierID: number;
  ModifierName?: string;
  /** One of `modifierTypes`. */
  ModifierType?: number;
  ModifierDateTime1?: WallClock;
  ModifierDateTime2?: WallClock;
  /** Of one that brings another rate of pay: "21.50". */
  OverridenPayRate?: string;
}
export type AppliedModifier = Omit<TimeModifier, 'ModifierName' | 'ModifierType'>;

/**
 * What an administrator reads of one stretch of work, or of a time off: rounding, hours and exceptions are the service's. "Pre" is a
 * punch as it was made, with an id of 0 where there is none; "post" is what the service makes of two of them.
 */
export interface AdminShift
  extends InAndOut<'TimeSlicePreID', number>,
    /** `null` while the punch is missing, or still to come. */
    InAndOut<'RoundedDateTime', WallClock | null>,
    Partial<InAndOut<'ShiftActualDateTime' | 'ShiftScheduledDateTime', WallClock>>,
    /** Why it has no scheduled time: nothing was planned, or it doesn’t count. */
    Partial<Record<'ScheduledInNone' | 'ScheduledOutNone' | 'ScheduledInIgnored' | 'ScheduledOutIgnored', boolean>>,
    InAndOut<'PunchType', PunchType>,
    Partial<InAndOut<'Exceptions', TimeException[] | null>> {
  TimeSlicePostID: number;
  /** The day that it counts for. */
  ApplyToDate: WallClock;
  /** By which the service notices that somebody else was quicker. */
  HashCode: string;
  IsWorkType: boolean;
  /** -1 for work. */
  PayTypeId: number;
  TypeName: string;
  /** The times on the clock do not tell it: clocks are put forward and back. */
  DurationSecs: Seconds;
  RegularSecs: Seconds;
  UnpaidSecs: Seconds;
  OvertimeDetails?: { OTName?: string; OTSecs?: Seconds }[] | null;
  /** Left out, nobody knows where it is booked: then it cannot be edited without booking it anew. */
  LaborLevels?: { LLDetailID: number; OrdinalPosition?: number; IsUnassigned: boolean; DetailName?: string }[];
  Notes: Partial<InAndOut<'EmployeeNote' | 'ManagerNote', string> & InAndOut<'PunchPromptData', PromptAnswer[]>>;
  IsApproved: boolean;
  /** False where it isn’t approved with its day any more. */
  IsEditable?: boolean;
  /** Whether the employee has approved the in punch, and the out punch. */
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
  /** Punches that a device has kept while it was offline. */
  OfflinePunchTimeSlicePreIDs?: number[];
}

interface ApprovalFlags {
  Approved: boolean;
  PartApproved: boolean;
  NotApproved: boolean;
}
/** One person's time card with every day of the range, also those without entries. */
export interface AdminTimeCard extends TimePerson {
  /** For approving all of it. */
  HashCode: string;
  /** The last day that is locked, and the last one that is closed, each as its last second. */
  TimeCardLockedThru?: WallClock;
  TimeCardClosedThru?: WallClock;
  Days: TimeCardDay[];
  TotalPaidHours: Seconds;
  GrandTotals: { EmployeeApprovals?: ApprovalFlags | null; ManagerApprovals?: ApprovalFlags | null; HasMissingPunch: boolean };
}

type AnsweredEntry = WithOptional<
  AdminShift,
  'ApplyToDate' | 'IsWorkType' | 'TypeName' | 'DurationSecs' | 'RegularSecs' | 'UnpaidSecs' | 'Notes'
>;
type Entries = 'TimeCardShiftDetails' | 'TimeCardForecastedShiftDetails';
type AnsweredDay = Omit<WithOptional<TimeCardDay, 'ApplyToDate' | 'MissingPunchCount' | 'PaidSecs'>, Entries> & {
  [Kind in Entries]?: AnsweredEntry[];
};
/** As it may come. */
export type AnsweredTimeCard = Omit<WithOptional<AdminTimeCard, 'TotalPaidHours'>, 'Days' | 'GrandTotals'> & {
  Days?: AnsweredDay[];
  GrandTotals?: Partial<AdminTimeCard['GrandTotals']>;
};

/** With what follows from the rest where the service leaves it out. Hours that nobody knows stay so. */
export function wholeTimeCard(
  { Days = [], GrandTotals, TotalPaidHours, ...card }: AnsweredTimeCard,
  { from, to }: DayRange,
): AdminTimeCard {
  const dates = daysFrom(from, to);
  const days = Days.map((day, at, all) => wholeDay(day, all.length === dates.length ? startOf(dates[at]!) : ''));
  const HasMissingPunch = days.some(({ MissingPunchCount }) => MissingPunchCount > 0);
  return {
    ...card,
    Days: days,
    TotalPaidHours: TotalPaidHours ?? sumBy(days, ({ PaidSecs }) => PaidSecs),
    GrandTotals: { EmployeeApprovals: null, ManagerApprovals: null, HasMissingPunch, ...GrandTotals },
  };
}
/** Whoever is off has not punched, but their entry has a type. */
const isWork = ({ PunchTypeIn, PunchTypeOut, PayTypeId }: AnsweredEntry): boolean =>
  PunchTypeIn >= punchTypes.CLOCK_IN || PunchTypeOut >= punchTypes.CLOCK_IN || !(PayTypeId > 0);
const lengthOf = ({ RoundedDateTimeIn: from, RoundedDateTimeOut: to }: AnsweredEntry) =>
  from && to ? secondsBetween(from, to) : undefined;

/** Some services have numbers for these, or other names. Nobody has told us which, but the entries of the day say the same. */
const isForeign = (status: string | undefined, ours: readonly string[]): boolean => status !== undefined && !ours.includes(status);
const managerApprovalOf = (entries: readonly AnsweredEntry[]): ManagerApproval =>
  entries.length === 0 ? 'NO_STATUS' : entries.every((one) => one.IsApproved) ? 'APPROVED' : 'PENDING_REVIEW';
function employeeApprovalOf(entries: readonly AnsweredEntry[]): EmployeeApproval {
  const punches = entries.flatMap((one) => [one.EmployeeApprovalStatus, one.EmployeeApprovalOutStatus]);
  if (!punches.some(Boolean)) return punches.length === 0 ? 'NO_STATUS' : 'NOT_APPROVED';
  return punches.every(Boolean) ? 'APPROVED' : 'PARTLY_APPROVED';
}

function wholeDay(day: AnsweredDay, date: WallClock): TimeCardDay {
  const { TimeCardShiftDetails: worked, TimeCardForecastedShiftDetails: forecasted } = day;
  const { ManagerApprovalStatus: byManager, EmployeeApprovalStatus: own } = day;
  const ApplyToDate = day.ApplyToDate ?? worked?.find((one) => one.ApplyToDate)?.ApplyToDate ?? date;
  const whole = (entry: AnsweredEntry): AdminShift => ({
    ...entry,
    ApplyToDate: entry.ApplyToDate ?? ApplyToDate,
    IsWorkType: entry.IsWorkType ?? isWork(entry),
    TypeName: entry.TypeName ?? '',
    DurationSecs: orNaN(entry.DurationSecs ?? lengthOf(entry)),
    RegularSecs: orNaN(entry.RegularSecs),
    UnpaidSecs: orNaN(entry.UnpaidSecs),
    Notes: entry.Notes ?? {},
  });
  const entries = worked ?? [];
  const lacking = (entry: AnsweredEntry) => Number(entry.HasMissingPunchShiftInType) + Number(entry.HasMissingPunchShiftOutType);
  return {
    ...day,
    ApplyToDate,
    MissingPunchCount: day.MissingPunchCount ?? sumBy(entries, lacking),
    ManagerApprovalStatus: isForeign(byManager, managerApprovals) ? managerApprovalOf(entries) : byManager,
    EmployeeApprovalStatus: isForeign(own, employeeApprovals) ? employeeApprovalOf(entries) : own,
    PaidSecs: orNaN(day.PaidSecs),
    TimeCardShiftDetails: entries.map(whole),
    TimeCardForecastedShiftDetails: forecasted?.map(whole),
  };
}

// ---- what is changed

export interface WorkPunchChange extends WorkDetails {
  /** 0 for a new one. */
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

/** What somebody can be given beside work on a day, and what a new entry begins with. */
export interface EntryOptions {
  /** Each with what is left of it: "Vacation (24.00)". */
  NonWorkTypes?: { PayTypeId: number; PayTypeWithBalance?: string }[];
  /** Only its time of day counts. */
  DefaultStart?: WallClock;
  DefaultShiftLengthSecs?: Seconds;
}

// ---- what was changed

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

/** What administrators ask and change of one person’s time card. Days that are closed, and what has changed since, are refused. */
export interface AdminTimeCardOperations {
  'ADMIN.TIMECARD.GET_TIMECARD': Op<{ UserID: UserId; FromDate: WallClock; ToDate: WallClock }, { TimeCard?: AnsweredTimeCard }>;
  'ADMIN.TIMECARD.GET_ENTRY_OPTIONS': Op<{ UserID: UserId; Date: WallClock }, EntryOptions>;
  /**
   * All of them, or none. Of an entry that is changed both punches are sent, each with its id, and the entry's hash as it was seen. New
   * entries come as an in punch and an out punch each, one entry after the other; that of somebody who is still at work as its in punch.
   */
  'ADMIN.TIMECARD.SAVE_WORK_PUNCHES': Op<
    { UserID: UserId; HashCode?: string; Kind: 'Add' | 'Edit' | 'LaborLevel'; Punches: WorkPunchChange[] },
    Envelope
  >;
  /** An id of 0 for a new one. */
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
  /** The hash is that of the entry, or of the day when all of it goes. */
  'ADMIN.TIMECARD.DELETE_PUNCHES': Op<
    { UserID: UserId; HashCode: string; TimeSlicePreIDs: number[]; MgrNote: string; Kind: 'Day' | 'Entry' },
    Envelope
  >;
  /** To another day, at the same times of day. The hash as above. */
  'ADMIN.TIMECARD.MOVE_ENTRIES': Op<
    { UserID: UserId; HashCode: string; TimeSlicePostIDs: number[]; FromDate: WallClock; ToDate: WallClock; Kind: 'Day' | 'Entry' },
    Envelope
  >;
  GETMODIFIERS: Op<{ IsNonWorkShift: boolean; ApplyRemoveModifier: true }, { ModifiersList?: TimeModifier[] }>;
  /** All that the entry has from then on. */
  'ADMIN.TIMECARD.SAVE_MODIFIERS': Op<
    { UserID: UserId; HashCode: string; TimeSlicePostID: number; Modifiers: AppliedModifier[] },
    Envelope
  >;
  /** The latest change first. */
  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY': Op<
    { userID: UserId; timeSlicePostID: number; timeSlicePreIDs: number[] },
    { TimeCardHistory?: TimeCardHistoryItem[] }
  >;
  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS': Op<{ userID: UserId; auditTrailID: number }, TimeCardHistoryRowData>;
}
