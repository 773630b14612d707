import type { Day } from '@vandrel/core/day';
import type { BatchAnswer } from '../many-people/records';
import type { Envelope, Op, TimePerson, UserId, WallClock } from '../records/records';

type None = Record<string, never>;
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
export const addressPattern = '[^\\s@]+@[^\\s@]+\\.[^\\s@]+';

export const reportFormats = { PDF: 0, XSLX: 1 } as const;
export const reportStatuses = { FAILED: 0, SUCCESS: 1 } as const;
type ReportStatus = (typeof reportStatuses)[keyof typeof reportStatuses];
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

interface AlertType {
  id: number;
  /** How often an hour goes into `Parameter1`. Without it, there is nothing to set. */
  hours?: number;
  /** `Parameter2` is one of `alertRanges`. */
  hasRange?: boolean;
}
export type AlertName =
  'SCHEDULE_CHANGED' | 'SHIFT_BEGINS' | 'MISSING_PUNCH' | 'HOURS_REACHED' | 'TIME_OFF_DECIDED' | 'TIME_CARD_TO_APPROVE';
export const alertTypes: Readonly<Record<AlertName, AlertType>> = {
  SCHEDULE_CHANGED: { id: 1 },
  SHIFT_BEGINS: { id: 2, hours: 60 },
  MISSING_PUNCH: { id: 3 },
  HOURS_REACHED: { id: 4, hours: 3600, hasRange: true },
  TIME_OFF_DECIDED: { id: 5 },
  TIME_CARD_TO_APPROVE: { id: 6, hours: 60 },
};
export const alertRanges = { DAY: 0, WEEK: 1, PAY_PERIOD: 2 } as const;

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
