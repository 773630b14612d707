import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { reportStatuses } from '../codes/codes';
import type { BatchAnswer } from '../many-people/records';
import type { Envelope, Op, TimePerson, UserId, WallClock } from '../records/records';

type None = Record<string, never>;
type ReportStatus = OneOf<typeof reportStatuses>;
interface Range {
  /** The first day. `EndDate` is the last day, and is included. */
  StartDate: Day | WallClock;
  EndDate: Day | WallClock;
}

// ---- reminders

export interface ReminderUser extends TimePerson {
  Type: 'EMPLOYEE' | 'PRIMARY_MANAGER';
  Selected: boolean;
}
export interface ReminderUsers {
  TimeSheetSubmitEnabled?: boolean;
  PunchesNeedFix?: ReminderUser[];
  EntriesNeedApproval?: ReminderUser[];
}

// ---- reports by e-mail

/** The pattern of an e-mail address, for the `pattern` attribute of a field. */
export const emailPattern = '[^\\s@]+@[^\\s@]+\\.[^\\s@]+';

interface Report extends Range {
  EmailAddress: string;
  ReportFormatType: number;
}
interface CumulativeReport extends Report {
  /**
   * The level by which the hours are grouped. Without units, all units of that level are included.
   */
  LaborLevelID: number;
  LaborLevelDetailsIDs: readonly number[];
  ReportType: number;
  /** In hours. */
  Target: number;
  ForecastHoursPerMonth: number | string;
  IncludeNonWork: boolean;
  /** Unpaid kinds of time off that are included. Empty if `IncludeNonWork` is false. */
  NonWorkIDs: readonly number[];
}
export interface ReportOptions {
  LaborLevels?: { LaborLevelID: number; LaborLevelName?: string }[];
  ReportTypes?: { ReportTypeID: number; ReportTypeName?: string }[];
  UnpaidNonWorkTypes?: { PayTypeID: number; PayTypeName?: string }[];
}

// ---- alerts that a user receives

export interface EmployeeAlert {
  EmployeeAlertType: number;
  IsMessageBoardEnabled: boolean;
  IsMobilePushEnabled: boolean;
  IsTextEnabled: boolean;
  IsEmailEnabled: boolean;
  IsSubscribed: boolean;
  Parameter1?: number;
  Parameter2?: number;
}

/** Operations for e-mails about time, and for the user's alerts. */
export interface LetterOperations {
  /** Returns the employees with unfinished time cards in this range, and their managers. */
  'ADMIN.TIMECARD.GET_REMINDER_USERS': Op<Range, ReminderUsers>;
  /** Each person gets one e-mail, even if several things are unfinished. */
  'ADMIN.TIMECARD.SEND_REMINDERS': Op<
    Range & {
      RequestID: string;
      PunchesNeedFix: readonly UserId[];
      EntriesNeedApproval: readonly UserId[];
    },
    BatchAnswer
  >;

  'ADMIN.TIMECARD.GET_REPORT_OPTIONS': Op<None, ReportOptions>;
  SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT: Op<CumulativeReport, { Status?: ReportStatus }>;
  'ADMIN.TIMECARD.SEND_TIMECARD_REPORT': Op<Report, { Status?: ReportStatus }>;

  /** Alerts without any settings are left out. */
  GET_EMPLOYEE_ALERT_PREFERENCE: Op<None, { value?: EmployeeAlert[] }>;
  ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE: Op<{ EmployeeAlerts: readonly EmployeeAlert[] }, Envelope>;
}
