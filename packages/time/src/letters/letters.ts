import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { reportStatuses } from '../codes/codes';
import type { BatchAnswer } from '../many-people/records';
import type { Envelope, Op, TimePerson, UserId, WallClock } from '../records/records';

type None = Record<string, never>;
type ReportStatus = OneOf<typeof reportStatuses>;
interface Range {
  /** The first and the last day. */
  StartDate: Day | WallClock;
  EndDate: Day | WallClock;
}

// ---- reminders

/** Somebody who can be reminded of open work on time cards. */
export interface ReminderUser extends TimePerson {
  Type: 'EMPLOYEE' | 'PRIMARY_MANAGER';
  Selected: boolean;
}
export interface ReminderUsers {
  /** People fill in time sheets themselves. */
  TimeSheetSubmitEnabled?: boolean;
  PunchesNeedFix?: ReminderUser[];
  EntriesNeedApproval?: ReminderUser[];
}

// ---- reports by e-mail

/** What an address looks like, for the `pattern` of a field. */
export const emailPattern = '[^\\s@]+@[^\\s@]+\\.[^\\s@]+';

interface Report extends Range {
  EmailAddress: string;
  /** One of `reportFormats`. */
  ReportFormatType: number;
}
interface CumulativeReport extends Report {
  /** The level that the hours are broken down by, and the units of it. No units: all of them. */
  LaborLevelID: number;
  LaborLevelDetailsIDs: readonly number[];
  ReportType: number;
  /** In hours. */
  Target: number;
  ForecastHoursPerMonth: number | string;
  IncludeNonWork: boolean;
  /** Unpaid kinds of time off that count, too. Empty where `IncludeNonWork` is not set. */
  NonWorkIDs: readonly number[];
}
export interface ReportOptions {
  LaborLevels?: { LaborLevelID: number; LaborLevelName?: string }[];
  ReportTypes?: { ReportTypeID: number; ReportTypeName?: string }[];
  UnpaidNonWorkTypes?: { PayTypeID: number; PayTypeName?: string }[];
}

// ---- what somebody wants to hear of

export interface EmployeeAlert {
  /** The `id` of one of `alertTypes`. */
  EmployeeAlertType: number;
  IsMessageBoardEnabled: boolean;
  IsMobilePushEnabled: boolean;
  IsTextEnabled: boolean;
  IsEmailEnabled: boolean;
  IsSubscribed: boolean;
  Parameter1?: number;
  Parameter2?: number;
}

/** Letters about time, and what users want to be told. */
export interface LetterOperations {
  /** Whose time cards have open work in the range, and who manages them. */
  'ADMIN.TIMECARD.GET_REMINDER_USERS': Op<Range, ReminderUsers>;
  /** Each person gets one letter, whatever it is about. */
  'ADMIN.TIMECARD.SEND_REMINDERS': Op<
    Range & { RequestID: string; PunchesNeedFix: readonly UserId[]; EntriesNeedApproval: readonly UserId[] },
    BatchAnswer
  >;

  'ADMIN.TIMECARD.GET_REPORT_OPTIONS': Op<None, ReportOptions>;
  SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT: Op<CumulativeReport, { Status?: ReportStatus }>;
  'ADMIN.TIMECARD.SEND_TIMECARD_REPORT': Op<Report, { Status?: ReportStatus }>;

  /** Types that nobody has chosen anything for are left out. */
  GET_EMPLOYEE_ALERT_PREFERENCE: Op<None, { value?: EmployeeAlert[] }>;
  ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE: Op<{ EmployeeAlerts: readonly EmployeeAlert[] }, Envelope>;
}
