import type { OneOf } from '@vandrel/core/one-of';

/**
 * Codes that the service uses. Where it expects no number, it gets the member's name, such as
 * `SectionType: 'TIMECARD'`.
 */
export const punchTypes = {
  START_NON_WORK: 0,
  END_NON_WORK: 1,
  CLOCK_IN: 2,
  CLOCK_OUT: 3,
  BEGIN_MEAL: 4,
  END_MEAL: 5,
  BEGIN_BREAK: 6,
  END_BREAK: 7,
  TRANSFER: 8,
  SWIPE_AND_GO: 9,
  WORK_DAY_SPLIT: 10,
  WORK_WEEK_SPLIT: 11,
  CALLBACK: 12,
} as const;
export type PunchType = OneOf<typeof punchTypes>;

/** What a person is doing now. `ABSENT`: they should be working, but haven't clocked in. */
export const statusTypes = { ABSENT: 0, WORKING: 1, OUT: 2, AT_MEAL: 3, ON_BREAK: 4 } as const;
export type StatusType = OneOf<typeof statusTypes>;

/** Breaks are paid, meals are not. */
export const isPaid = (status?: StatusType): boolean =>
  status === statusTypes.WORKING || status === statusTypes.ON_BREAK;
export const isAway = (status?: StatusType): boolean =>
  status === statusTypes.OUT || status === statusTypes.ABSENT;

/** The device or screen that a punch was made on. Sent in the header `PunchSource`. */
export const punchSources = {
  UNKNOWN: 0,
  EMPLOYEE_DASHBOARD: 1,
  EMPLOYEE_STAGE: 2,
  TIME_CLOCK: 3,
  PHONE_CALL: 4,
} as const;
export type PunchSource = OneOf<typeof punchSources>;

/** How a punch was recorded. Time clocks are `HARDWARE`. */
export const transactionSources = {
  TIME_CARD_ENGINE: 0,
  WEB: 1,
  WEB_SERVICES: 2,
  HARDWARE: 3,
  IVR: 4,
  FILE: 5,
  HOLIDAY_ENGINE: 6,
  RETRO_PAY_ENGINE: 7,
  FORECAST_ENGINE: 8,
  RECONCILE_ENGINE: 9,
  IMPORT: 10,
  MOBILE: 11,
  WEB_KIOSK: 12,
  JOB: 13,
} as const;
export type TransactionSource = OneOf<typeof transactionSources>;

export const employmentStatuses = {
  INACTIVE: 0,
  ACTIVE: 1,
  LEAVE_OF_ABSENCE: 2,
  FMLA: 3,
  TERMINATED: 4,
} as const;
export type EmploymentStatus = OneOf<typeof employmentStatuses>;

export const employeeFilterTypes = {
  UNSPECIFIED: 0,
  WITHDATA: 1,
  WITHOUTDATA: 2,
  EMPLOYEESWITHMISSINGPUNCHES: 3,
  EMPLOYEESWITHEXCEPTIONS: 4,
  HOMEORG: 5,
  CUSTOMFILTER: 6,
  /** Time cards that a manager still has to approve. */
  UNAPPROVED: 9,
  EMPLOYEESTATUS: 10,
} as const;
export type EmployeeFilterType = OneOf<typeof employeeFilterTypes>;

/**
 * The role in which a manager approves: the employee's manager, that manager's manager, or an
 * administrator.
 */
export const approvalRoles = { MANAGER1: 0, MANAGER2: 1, ADMIN: 2 } as const;

export const modifierTypes = {
  OVERRIDE_SHIFT_PAY_RATE: 1,
  OVERRIDE_SLICE_PAY_RATE: 2,
  EXCUSE: 3,
} as const;

/**
 * The modifier types in changes for many people. All except the first two can have rows of points
 * or shift differentials.
 */
export const batchModifierTypes = {
  OVERRIDE_SHIFT_PAY_RATE: 1,
  OVERRIDE_SLICE_PAY_RATE: 2,
  MODIFIERSTYPE_EXCUSE: 3,
  MODIFIERSTYPE_ADDPOINTS: 4,
  MODIFIERSTYPE_MODIFYPOINTS: 5,
  MODIFIERSTYPE_APPLYSHIFTDIFFERENTIAL: 6,
  MODIFIERSTYPE_CANCELSHIFTDIFFERENTIAL: 7,
  MODIFIERSTYPE_OVERRIDE_SHIFT_DIFFERENTIAL_MODIFIER: 8,
} as const;

/** The kind of time that an entry is booked as. Values from 20 are kinds of time off. */
export const payTypes = {
  WORK: 1,
  REGULAR: 2,
  OVERTIME: 3,
  MEAL: 4,
  BREAK: 5,
  TRANSFER: 6,
  VACATION: 20,
  SICK: 21,
  PERSONAL: 22,
  BEREAVEMENT: 23,
  UNPAID: 24,
} as const;

/** What employees enter in a timesheet: start and end times, hours, or a start time and hours. */
export const entryFormats = { STARTSTOP: 0, HOURSENTRY: 1, HOURSSTART: 2 } as const;
export type EntryFormat = OneOf<typeof entryFormats>;
export const entryTypes = { WORKONLY: 0, NONWORKONLY: 1, BOTH: 2 } as const;

export const timesheetErrors = {
  TIMESLICEPRETIMESHEETSUBMITDISABLED: 701,
  TIMESLICEPRENONWORKTIMESHEETSUBMITDISABLED: 702,
  TIMESLICEPREWORKTIMESHEETSUBMITDISABLED: 703,
  TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS: 704,
  /** The time off exceeds the balance, and the negative balance that is allowed. */
  MAXIMUMNEGATIVEBALANCE: 705,
  INVALIDENTRY: 706,
} as const;
export type TimesheetError = OneOf<typeof timesheetErrors>;

/**
 * How often a person is paid. Every two weeks means either the odd or the even weeks of the year.
 */
export const payPeriodTypes = {
  WEEKLY: 1,
  EVERYTWOWEEKSODD: 2,
  EVERYTWOWEEKSEVEN: 3,
  SEMIMONTHLY: 4,
  MONTHLY: 5,
} as const;

/** Which period to return: the one that contains a day, or the one before or after it. */
export const dateNavigation = { PREVIOUS: -1, CURRENT: 0, NEXT: 1 } as const;
export type DateNavigation = OneOf<typeof dateNavigation>;
/** The date range that a time card shows first. The company sets it. */
export const defaultRanges = {
  CURRENT_WEEK: 0,
  CURRENT_PAY_PERIOD: 1,
  PREVIOUS_WEEK: 2,
  PREVIOUS_PAY_PERIOD: 3,
} as const;
export type DefaultRange = OneOf<typeof defaultRanges>;

export const eventTypes = { SCHEDULE: 1, TIMEOFF_APPROVED: 2, TIMEOFF_REQUESTED: 3 } as const;

/** The `ScheduleByType` of user groups. All other values are levels of the organization. */
export const userGroupGroupingId = -1;

/** Whether overtime becomes time off automatically, or only if the employee asks for it. */
export const conversionTypes = { AUTO_BANK_OVERTIME: 0, DO_NOT_AUTO_BANK_OVERTIME: 1 } as const;
export const compTimeStatuses = { REQUESTED: 0, APPROVED: 1, DENIED: 2, CONVERTED: 3 } as const;

export const tripStates = { NONE: 0, UNDER_WAY: 1, ENDED: 2, SUBMITTED: 3 } as const;
export type TripState = OneOf<typeof tripStates>;
export const mileageSources = { quonMobile: 1 } as const;

/** How the amount of a pay adjustment is calculated from its units and rate. */
export const rateOperators = { TIMES: 0, PLUS: 1, MINUS: 2 } as const;
export type RateOperator = OneOf<typeof rateOperators>;

/**
 * The kinds of columns in a list of time cards. `FIGURE` is one of `columnFigures`. `STATUS` is the
 * last column.
 */
export const columnTypes = {
  WORK: 1,
  OTHER_TIME: 2,
  OVERTIME: 3,
  SHIFT_DIFFERENTIAL: 4,
  PAY_ADJUSTMENT: 5,
  FIGURE: 6,
  STATUS: 7,
} as const;
export type ColumnType = OneOf<typeof columnTypes>;
export const columnFigures = {
  REGULAR_HOURS: '1',
  TOTAL_EARNINGS: '2',
  PAID_HOURS: '3',
  UNPAID_HOURS: '4',
} as const;

export const reportFormats = { PDF: 0, XSLX: 1 } as const;
export const reportStatuses = { FAILED: 0, SUCCESS: 1 } as const;

interface AlertType {
  id: number;
  /**
   * The number that an hour is multiplied by in `Parameter1`: 60 for minutes, 3600 for seconds.
   * Missing if this alert has no hours to set.
   */
  hours?: number;
  /** If true, `Parameter2` is one of `alertRanges`. */
  hasRange?: boolean;
}
export type AlertName =
  | 'SCHEDULE_CHANGED'
  | 'SHIFT_BEGINS'
  | 'MISSING_PUNCH'
  | 'HOURS_REACHED'
  | 'TIME_OFF_DECIDED'
  | 'TIME_CARD_TO_APPROVE';
export const alertTypes: Readonly<Record<AlertName, AlertType>> = {
  SCHEDULE_CHANGED: { id: 1 },
  SHIFT_BEGINS: { id: 2, hours: 60 },
  MISSING_PUNCH: { id: 3 },
  HOURS_REACHED: { id: 4, hours: 3600, hasRange: true },
  TIME_OFF_DECIDED: { id: 5 },
  TIME_CARD_TO_APPROVE: { id: 6, hours: 60 },
};
export const alertRanges = { DAY: 0, WEEK: 1, PAY_PERIOD: 2 } as const;

/**
 * The states of an external calendar that the service copies a person's schedule to. `WAITING`:
 * they still have to sign in to it.
 */
export const calendarStatuses = { NONE: 0, WAITING: 1, WORKING: 2, REMOVED: 3, FAILED: 4 } as const;
export const calendarTypes = { GOOGLE: 0, OUTLOOK: 1, APPLE: 2 } as const;
/** The kinds of data that can be copied to an external calendar. */
export const syncedDataTypes = { SHIFTS: 1, TIME_OFF: 2, HOLIDAYS: 3 } as const;
export const reminderTypes = { NONE: 0, QUARTER_HOUR: 1, HOUR: 2, DAY: 3 } as const;

export const answerTypes = { TEXT: 0, CHOICE: 1 } as const;
export type AnswerType = OneOf<typeof answerTypes>;

/** The states of a time clock. `IDLE`: it hasn't contacted the service for a while. */
export const terminalStatuses = { OFFLINE: 0, ONLINE: 1, IDLE: 2 } as const;
export type TerminalStatus = OneOf<typeof terminalStatuses>;

export const timeFormats = { MILITARY: 0, AMPM: 1 } as const;
export const durationTypes = { MINUTES: 0, DECIMAL: 1 } as const;

/** Levels 1 to 11 belong to the organization. */
export const lastOrganizationLevel = 11;
export const jobCostingLevel = 14;
export const laborDistributionLevel = 15;
export const unassigned = -1;

export const serviceStatusCodes = {
  SUCCESS: 200,
  CUSTOMER_NOT_FOUND: 601,
  /** The external calendar doesn't know this e-mail address. */
  INVALID_EMAIL: 644,
  ACCESS_DENIED: 663,
  USER_NOT_FOUND: 664,
  /**
   * The record is no longer in the expected state: another user was faster, or it has been done
   * already.
   */
  INVALID_REQUEST: 667,
  /** Another user has changed the record since it was loaded. */
  FAILED_HASH_CHECK: 668,
  /** Work can't be booked on these units on that day. */
  INVALID_ORG_LEVELS_SELECTED: 669,
  /** Approved time off can only be changed through its request. */
  CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST: 670,
  /** One of the days off is on a locked time card. The next code is for closed ones. */
  CANNOT_EDIT_LOCKED_TIMECARD: 671,
  CANNOT_EDIT_CLOSED_TIMECARD: 672,
  /**
   * The time off exceeds the balance, and the negative balance that is allowed. The codes differ in
   * the balance: the total, the projected, the available one, or the one before unused time off
   * expires.
   */
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE: 673,
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_PROJECTED_BALANCE: 674,
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_AVAILABLE_BALANCE: 675,
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_BALANCE_BEFORE_LAST_ROLL_OVER: 676,
  /**
   * The day already has an identical pay adjustment. The user has to confirm that a second one is
   * intended.
   */
  PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND: 677,
} as const;
export type StatusCode = OneOf<typeof serviceStatusCodes>;

/** Names of the steps whose duration is measured, as the time service knows them. */
export const measuredTransactions = {
  EE_ADD_DASHBOARD_PUNCH: 'EE_ADD_DASHBOARD_PUNCH',
  EE_ADD_STAGE_PUNCH: 'EE_ADD_STAGE_PUNCH',
  EE_ADD_PAY_ADJUSTMENT: 'EE_ADD_PAY_ADJUSTMENT',
  EE_MISSING_PUNCH_LOAD: 'EE_MISSING_PUNCH_LOAD',
  ADMIN_HUB_LOAD_COMPARE_HOURS_TILE: 'ADMIN_HUB_LOAD_COMPARE_HOURS_TILE',
  ADMIN_HUB_LOAD_TIME_SUMMARY_DRAWER: 'ADMIN_HUB_LOAD_TIME_SUMMARY_DRAWER',
  ADMIN_HUB_LOAD_STATUS_BOARD: 'ADMIN_HUB_LOAD_STATUS_BOARD',
  ADMIN_HUB_LOAD_PUNCH_LOG: 'ADMIN_HUB_LOAD_PUNCH_LOG',
  ADMIN_HUB_LOAD_PUNCH_HISTORY_SOURCES: 'ADMIN_HUB_LOAD_PUNCH_HISTORY_SOURCES',
  UPDATE_ADMIN_STATUS_BOARD_TERMINAL_STATUS: 'UPDATE_ADMIN_STATUS_BOARD_TERMINAL_STATUS',
  ADMIN_SCHEDULE_INITIALIZE: 'ADMIN_SCHEDULE_INITIALIZE',
  ADMIN_SCHEDULE_DAY_NAVIGATION: 'ADMIN_SCHEDULE_DAY_NAVIGATION',
  ADMIN_SCHEDULE_WEEK_NAVIGATION: 'ADMIN_SCHEDULE_WEEK_NAVIGATION',
  ADMIN_SCHEDULE_SWITCH_TO_DAY: 'ADMIN_SCHEDULE_SWITCH_TO_DAY',
  ADMIN_SCHEDULE_SWITCH_TO_WEEK: 'ADMIN_SCHEDULE_SWITCH_TO_WEEK',
  ADMIN_SCHEDULE_SAVE_SHIFT: 'ADMIN_SCHEDULE_SAVE_SHIFT',
  ADMIN_ADVSCHEDULE_PEOPLEGRID_LOAD: 'ADMIN_ADVSCHEDULE_PEOPLEGRID_LOAD',
  LOAD_ADMIN_TASK_TOR_DRAWER: 'LOAD_ADMIN_TASK_TOR_DRAWER',
  LOAD_ADMIN_TASK_BUYOUT_DRAWER: 'LOAD_ADMIN_TASK_BUYOUT_DRAWER',
  LOAD_ADMIN_TASK_COMPTIME_DRAWER: 'LOAD_ADMIN_TASK_COMPTIME_DRAWER',
  LOAD_ADMIN_TASK_MISSINGPUNCH_DRAWER: 'LOAD_ADMIN_TASK_MISSINGPUNCH_DRAWER',
  LOAD_ADMIN_TASK_PAYADJUSTMENT_DRAWER: 'LOAD_ADMIN_TASK_PAYADJUSTMENT_DRAWER',
  LOAD_ADMIN_TASK_TIMECARDEXCEPTION_DRAWER: 'LOAD_ADMIN_TASK_TIMECARDEXCEPTION_DRAWER',
  LOAD_ADMIN_TASK_SHIFTSWAP_DRAWER: 'LOAD_ADMIN_TASK_SHIFTSWAP_DRAWER',
  ADMIN_TIMEOFF_ACTION_TIMEOFF_REQUEST: 'ADMIN_TIMEOFF_ACTION_TIMEOFF_REQUEST',
  ADMIN_TIMEOFF_LOAD_CALENDAR_DATA: 'ADMIN_TIMEOFF_LOAD_CALENDAR_DATA',
  ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_DATA: 'ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_DATA',
  ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_INDICATORS_DATA:
    'ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_INDICATORS_DATA',
  ADMIN_TIMEOFF_LOAD_TIMEOFFADMIN_DRAWER: 'ADMIN_TIMEOFF_LOAD_TIMEOFFADMIN_DRAWER',
  ADMIN_TIMEOFF_LOAD_REQUEST_TAB: 'ADMIN_TIMEOFF_LOAD_REQUEST_TAB',
  ADMIN_TIMEOFF_LOAD_SCHEDULE_TIMEOFF_DRAWER: 'ADMIN_TIMEOFF_LOAD_SCHEDULE_TIMEOFF_DRAWER',
  ADMIN_TIMEOFF_SUBMIT_TIMEOFF_REQUEST: 'ADMIN_TIMEOFF_SUBMIT_TIMEOFF_REQUEST',
  ADMIN_TIMEOFF_LOAD_ASSIGN_TIMEOFFPOLICY_DRAWER: 'ADMIN_TIMEOFF_LOAD_ASSIGN_TIMEOFFPOLICY_DRAWER',
  ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER: 'ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER',
  ADMIN_TIMEOFF_SAVE_TIMEOFFPOLICY_DETAILS_DRAWER:
    'ADMIN_TIMEOFF_SAVE_TIMEOFFPOLICY_DETAILS_DRAWER',
  SUBMIT_IMPORT_ACCRUAL_TOM_BATCH_ACTION: 'SUBMIT_IMPORT_ACCRUAL_TOM_BATCH_ACTION',
  ADMIN_COMPTIME_APPROVE_DENY: 'ADMIN_COMPTIME_APPROVE_DENY',
} as const;

/**
 * The switches for notices about missing punches. Companies are either included one by one, or all
 * except some.
 */
export const missingPunchBeta = {
  type: 'PUNCH_BETA_ELIG',
  switch: 'KVX_PUNCH_BETA_ELIG',
  overrideType: 'PUNCH_BETA_ELIG_OVERRIDE',
  overrideSwitch: 'KVX_PUNCH_BETA_ELIG_OVERRIDE',
} as const;

/**
 * Features that a company has enabled. Without them, its users have fewer screens, or those of the
 * classic application.
 */
export type CustomerFeature =
  // Features for employees
  /** The screens of this portal open by default, instead of the classic ones. */
  | 'DEFAULTTOQUONEXPERIENCE'
  /** Overtime can be turned into time off. */
  | 'COMPTIME'
  /** External calendars can remind employees of their shifts. */
  | 'ADMINUNIFICATIONSCHEDULEPUNCHREMINDERCALENDARINTEGRATION'
  /** The colors of units have been replaced. The colors in stored shifts are out of date. */
  | 'UPDATEORGANIZATIONCOLORS'

  // Features for time off
  /** Time off is managed here, and employees earn it. */
  | 'TIMEOFFACCRUALS'
  /** Time off is available without the product `TOA`, if the company has `QUONTIME`. */
  | 'REMOVE_TOA_PRODUCT_CHECK_FOR_PTO'
  /** Time off is managed by the older service. */
  | 'TRELMANTIS'
  /** The company manages only time off here, not working hours. */
  | 'TIMEOFFMANAGEMENT'
  /** Time off that can be paid out has a separate balance. */
  | 'EXCLUDEBUYOUTBALANCES'
  /** Requests come with reasons for and against an approval. */
  | 'AITORRECOMMENDATIONS'

  // Features for administrators. Without the first three, the tab of that name is missing.
  | 'VIEWADMINTIMECARDSINQUON'
  | 'VIEWADMINTIMEOFFMANAGEMENTINQUON'
  | 'VIEWADMINSCHEDULESINQUON'
  /** Shows the newer list of time cards. */
  | 'ADMINUNIFICATIONTIMECARDSUMMARY'
  /** Time cards are edited here instead of in the classic application. */
  | 'ADMINUNIFICATIONTIMECARDDETAILEDIT'
  /** Pay adjustments can be edited here, even if time cards can't. */
  | 'ADMINUNIFICATIONTIMECARDPAYADJUSTMENTADDEDITDELETE'
  /**
   * Shifts are planned as drafts, by employee or by the number of people needed. Employees can swap
   * them.
   */
  | 'ADVANCEDSCHEDULING'
  /** Advanced scheduling opens here instead of in the classic application. */
  | 'ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY'
  /** Templates are published for their own days, without asking for dates. */
  | 'EXCLUDETEMPLATEPUBLISHDATES'
  /** Shows what the hours of each day cost. */
  | 'ADMINUNIFICATIONHUBINDEVELOPMENT'
  /** The status board has all filters, and the settings of time clocks can be changed. */
  | 'ADMINUNIFICATIONADVHUBR2'
  /** The status board links to each employee, and shows their hours of this week. */
  | 'ADMINUNIFICATIONADVHUBEEDETAILS'
  /** The classic application is available next to these screens. */
  | 'BLENDEDEXPERIENCE';

/**
 * The sections of time administration that an access template can grant. The names may also come
 * without underscores.
 */
export type AccessSection =
  | 'TIMECARD'
  | 'CAN_EDIT_LOCKED_TIMECARDS'
  | 'PAY_ADJUSTMENTS'
  | 'PAY_ADJUSTMENT_RATES'
  | 'MODIFIERS'
  | 'PAY_RATES'
  | 'TIMEOFF_REQUEST'
  /** Balances, policies and accruals. */
  | 'TIMEOFF_TAB'
  | 'EMPLOYEES'
  | 'SCHEDULES_VISUALSCHEDULER'
  | 'SCHEDULES_ADVANCEDSCHEDULER'
  | 'SCHEDULES_ADVANCEDSCHEDULETEMPLATE'
  | 'SCHEDULES_TEMPLATES'
  // Pages of the classic application.
  | 'REPORT'
  | 'EXPORT'
  | 'PAYROLL'
  | 'CONFIGURATION'
  | 'AUDIT_TRAILS';
/** Single permissions that an access template can also grant. */
export type AccessSetting =
  | 'TIME_CARD_APPROVALS'
  | 'APPROVE_REQUESTS'
  | 'DENY_REQUESTS'
  | 'TIME_OFF_REQUEST_APPROVE_DENY'
  | 'ADJUSTMENTS'
  | 'INSERT_ANCHOR_POINT'
  | 'PAUSE_ACCRUALS'
  | 'RECALCULATIONS'
  | 'ADDPAYADJUSTMENT'
  | 'DELETEPAYADJUSTMENT';
