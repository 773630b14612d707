import type { OneOf } from '@vandrel/core/one-of';

/** Values that travel. Where nothing counts with a code, it is its member's name: `SectionType: 'TIMECARD'`. */
/** What a punch did. */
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

/** Where somebody is. `ABSENT` is who should be at work by now, and hasn't come. */
export const statusTypes = { ABSENT: 0, WORKING: 1, OUT: 2, AT_MEAL: 3, ON_BREAK: 4 } as const;
export type StatusType = OneOf<typeof statusTypes>;

/** Breaks are paid, meals are not. */
export const isPaid = (status?: StatusType): boolean => status === statusTypes.WORKING || status === statusTypes.ON_BREAK;
export const isAway = (status?: StatusType): boolean => status === statusTypes.OUT || status === statusTypes.ABSENT;

/** By which device, and on which of our screens; in the header `PunchSource`. */
export const punchSources = { UNKNOWN: 0, EMPLOYEE_DASHBOARD: 1, EMPLOYEE_STAGE: 2, TIME_CLOCK: 3, PHONE_CALL: 4 } as const;
export type PunchSource = OneOf<typeof punchSources>;

/** How a punch has come into the books. Time clocks are `HARDWARE`. */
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

/** Whether somebody works for the company now. */
export const employmentStatuses = { INACTIVE: 0, ACTIVE: 1, LEAVE_OF_ABSENCE: 2, FMLA: 3, TERMINATED: 4 } as const;
export type EmploymentStatus = OneOf<typeof employmentStatuses>;

/** By what the time cards of a period are narrowed. */
export const employeeFilterTypes = {
  UNSPECIFIED: 0,
  WITHDATA: 1,
  WITHOUTDATA: 2,
  EMPLOYEESWITHMISSINGPUNCHES: 3,
  EMPLOYEESWITHEXCEPTIONS: 4,
  HOMEORG: 5,
  CUSTOMFILTER: 6,
  /** A manager still has something to approve. */
  UNAPPROVED: 9,
  EMPLOYEESTATUS: 10,
} as const;
export type EmployeeFilterType = OneOf<typeof employeeFilterTypes>;

/** As whom a manager approves: their person’s, the manager above that one, or an administrator. */
export const approvalRoles = { MANAGER1: 0, MANAGER2: 1, ADMIN: 2 } as const;

/** What a rule of the company does with an entry that it is applied to. */
export const modifierTypes = { OVERRIDE_SHIFT_PAY_RATE: 1, OVERRIDE_SLICE_PAY_RATE: 2, EXCUSE: 3 } as const;

/** The same where it is done for many people. Rows of points, or of shift differentials, belong to all but the first two. */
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

/** What a stretch of time is booked as. Time off is from 20 on. */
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

/** What people type in a timesheet: when they came and left, how long they worked, or when they came and how long they worked. */
export const entryFormats = { STARTSTOP: 0, HOURSENTRY: 1, HOURSSTART: 2 } as const;
export type EntryFormat = OneOf<typeof entryFormats>;
export const entryTypes = { WORKONLY: 0, NONWORKONLY: 1, BOTH: 2 } as const;

/** Why a timesheet was not taken. */
export const timesheetErrors = {
  TIMESLICEPRETIMESHEETSUBMITDISABLED: 701,
  TIMESLICEPRENONWORKTIMESHEETSUBMITDISABLED: 702,
  TIMESLICEPREWORKTIMESHEETSUBMITDISABLED: 703,
  TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS: 704,
  /** More time off than there is, and than may be owed. */
  MAXIMUMNEGATIVEBALANCE: 705,
  /** One of the entries cannot be entered like that. */
  INVALIDENTRY: 706,
} as const;
export type TimesheetError = OneOf<typeof timesheetErrors>;

/** How often a person is paid. Every two weeks it is the odd ones of the year, or the even ones. */
export const payPeriodTypes = { WEEKLY: 1, EVERYTWOWEEKSODD: 2, EVERYTWOWEEKSEVEN: 3, SEMIMONTHLY: 4, MONTHLY: 5 } as const;

/** How a range is asked for: the one that holds a day, or its neighbour. */
export const dateNavigation = { PREVIOUS: -1, CURRENT: 0, NEXT: 1 } as const;
export type DateNavigation = OneOf<typeof dateNavigation>;
/** What a time card begins with, as the company has set it. */
export const defaultRanges = { CURRENT_WEEK: 0, CURRENT_PAY_PERIOD: 1, PREVIOUS_WEEK: 2, PREVIOUS_PAY_PERIOD: 3 } as const;
export type DefaultRange = OneOf<typeof defaultRanges>;

/** What an entry of a calendar is. */
export const eventTypes = { SCHEDULE: 1, TIMEOFF_APPROVED: 2, TIMEOFF_REQUESTED: 3 } as const;

/** The `ScheduleByType` of user groups. Every other one is a level of the organization. */
export const userGroupGroupingId = -1;

/** Who turns overtime into time off: the service by itself, or the person, who asks for it. */
export const conversionTypes = { AUTO_BANK_OVERTIME: 0, DO_NOT_AUTO_BANK_OVERTIME: 1 } as const;
export const compTimeStatuses = { REQUESTED: 0, APPROVED: 1, DENIED: 2, CONVERTED: 3 } as const;

/** Of a trip that is measured on the way. */
export const tripStates = { NONE: 0, UNDER_WAY: 1, ENDED: 2, SUBMITTED: 3 } as const;
export type TripState = OneOf<typeof tripStates>;
/** How one of its points was measured. */
export const mileageSources = { quonMobile: 1 } as const;

/** How an amount follows from units and a rate. */
export const rateOperators = { TIMES: 0, PLUS: 1, MINUS: 2 } as const;
export type RateOperator = OneOf<typeof rateOperators>;

/** What a column of time cards shows. `FIGURE` is one of `columnFigures`, and the last one the status. */
export const columnTypes = { WORK: 1, OTHER_TIME: 2, OVERTIME: 3, SHIFT_DIFFERENTIAL: 4, PAY_ADJUSTMENT: 5, FIGURE: 6, STATUS: 7 } as const;
export type ColumnType = OneOf<typeof columnTypes>;
export const columnFigures = { REGULAR_HOURS: '1', TOTAL_EARNINGS: '2', PAID_HOURS: '3', UNPAID_HOURS: '4' } as const;

/** Of reports by e-mail. */
export const reportFormats = { PDF: 0, XSLX: 1 } as const;
export const reportStatuses = { FAILED: 0, SUCCESS: 1 } as const;

interface AlertType {
  id: number;
  /** How often an hour goes into `Parameter1`. Without it, there is nothing to set. */
  hours?: number;
  /** `Parameter2` is one of `alertRanges`. */
  hasRange?: boolean;
}
export type AlertName =
  'SCHEDULE_CHANGED' | 'SHIFT_BEGINS' | 'MISSING_PUNCH' | 'HOURS_REACHED' | 'TIME_OFF_DECIDED' | 'TIME_CARD_TO_APPROVE';
/** What somebody can be told of. */
export const alertTypes: Readonly<Record<AlertName, AlertType>> = {
  SCHEDULE_CHANGED: { id: 1 },
  SHIFT_BEGINS: { id: 2, hours: 60 },
  MISSING_PUNCH: { id: 3 },
  HOURS_REACHED: { id: 4, hours: 3600, hasRange: true },
  TIME_OFF_DECIDED: { id: 5 },
  TIME_CARD_TO_APPROVE: { id: 6, hours: 60 },
};
export const alertRanges = { DAY: 0, WEEK: 1, PAY_PERIOD: 2 } as const;

/** Of an outside calendar into which somebody's time is copied. `WAITING`: they still have to sign in there. */
export const calendarStatuses = { NONE: 0, WAITING: 1, WORKING: 2, REMOVED: 3, FAILED: 4 } as const;
export const calendarTypes = { GOOGLE: 0, OUTLOOK: 1, APPLE: 2 } as const;
/** What can be copied, and when the calendar reminds of it. */
export const syncedDataTypes = { SHIFTS: 1, TIME_OFF: 2, HOLIDAYS: 3 } as const;
export const reminderTypes = { NONE: 0, QUARTER_HOUR: 1, HOUR: 2, DAY: 3 } as const;

export const answerTypes = { TEXT: 0, CHOICE: 1 } as const;
export type AnswerType = OneOf<typeof answerTypes>;

/** Of a time clock. An idle one has not been heard of for a while. */
export const terminalStatuses = { OFFLINE: 0, ONLINE: 1, IDLE: 2 } as const;
export type TerminalStatus = OneOf<typeof terminalStatuses>;

export const timeFormats = { MILITARY: 0, AMPM: 1 } as const;
export const durationTypes = { MINUTES: 0, DECIMAL: 1 } as const;

/** Levels 1 to 11 are the organization's. */
export const lastOrganizationLevel = 11;
export const jobCostingLevel = 14;
export const laborDistributionLevel = 15;
/** The detail that stands for "unassigned". */
export const unassigned = -1;

/** How the service judges a request. */
export const statusCodes = {
  SUCCESS: 200,
  CUSTOMER_NOT_FOUND: 601,
  /** An outside calendar does not know the address. */
  INVALID_EMAIL: 644,
  ACCESS_DENIED: 663,
  USER_NOT_FOUND: 664,
  /** What it is about is no longer so: somebody was quicker, or it has been done already. */
  INVALID_REQUEST: 667,
  /** It was changed by somebody else since it was read. */
  FAILED_HASH_CHECK: 668,
  /** Work cannot be booked on these units there. */
  INVALID_ORG_LEVELS_SELECTED: 669,
  /** Time off is changed by its request. */
  CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST: 670,
  /** A day off lies where time cards are locked, or closed. */
  CANNOT_EDIT_LOCKED_TIMECARD: 671,
  CANNOT_EDIT_CLOSED_TIMECARD: 672,
  /** More time off than there is, and than may be owed: in all, by then, now, or before what is left is lost. */
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE: 673,
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_PROJECTED_BALANCE: 674,
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_AVAILABLE_BALANCE: 675,
  TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE_BALANCE_BEFORE_LAST_ROLL_OVER: 676,
  /** The day has the very same pay adjustment already. Somebody has to say whether it is meant twice. */
  PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND: 677,
} as const;
export type StatusCode = OneOf<typeof statusCodes>;

/** Steps that are measured, as the time service knows them. */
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
  ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_INDICATORS_DATA: 'ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_INDICATORS_DATA',
  ADMIN_TIMEOFF_LOAD_TIMEOFFADMIN_DRAWER: 'ADMIN_TIMEOFF_LOAD_TIMEOFFADMIN_DRAWER',
  ADMIN_TIMEOFF_LOAD_REQUEST_TAB: 'ADMIN_TIMEOFF_LOAD_REQUEST_TAB',
  ADMIN_TIMEOFF_LOAD_SCHEDULE_TIMEOFF_DRAWER: 'ADMIN_TIMEOFF_LOAD_SCHEDULE_TIMEOFF_DRAWER',
  ADMIN_TIMEOFF_SUBMIT_TIMEOFF_REQUEST: 'ADMIN_TIMEOFF_SUBMIT_TIMEOFF_REQUEST',
  ADMIN_TIMEOFF_LOAD_ASSIGN_TIMEOFFPOLICY_DRAWER: 'ADMIN_TIMEOFF_LOAD_ASSIGN_TIMEOFFPOLICY_DRAWER',
  ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER: 'ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER',
  ADMIN_TIMEOFF_SAVE_TIMEOFFPOLICY_DETAILS_DRAWER: 'ADMIN_TIMEOFF_SAVE_TIMEOFFPOLICY_DETAILS_DRAWER',
  SUBMIT_IMPORT_ACCRUAL_TOM_BATCH_ACTION: 'SUBMIT_IMPORT_ACCRUAL_TOM_BATCH_ACTION',
  ADMIN_COMPTIME_APPROVE_DENY: 'ADMIN_COMPTIME_APPROVE_DENY',
} as const;

/** Who is told of missing punches: companies take part one by one, or all but some. */
export const missingPunchBeta = {
  type: 'PUNCH_BETA_ELIG',
  switch: 'KVX_PUNCH_BETA_ELIG',
  overrideType: 'PUNCH_BETA_ELIG_OVERRIDE',
  overrideSwitch: 'KVX_PUNCH_BETA_ELIG_OVERRIDE',
} as const;

/** What a company has switched on. Without these, its people have fewer screens, or those of the classic application. */
export type CustomerFeature =
  // Employees
  /** These screens open first, not the classic ones. */
  | 'DEFAULTTOQUONEXPERIENCE'
  /** Overtime can be turned into time off. */
  | 'COMPTIME'
  /** A calendar that is copied to reminds of shifts. */
  | 'ADMINUNIFICATIONSCHEDULEPUNCHREMINDERCALENDARINTEGRATION'
  /** The colors of units were chosen anew: those of stored shifts mean nothing. */
  | 'UPDATEORGANIZATIONCOLORS'

  // Time off
  /** It is kept here, and earned. */
  | 'TIMEOFFACCRUALS'
  /** It is there also without the product `TOA`, with `QUONTIME`. */
  | 'REMOVE_TOA_PRODUCT_CHECK_FOR_PTO'
  /** It is kept with the older service. */
  | 'TRELMANTIS'
  /** Nothing but time off is kept here. */
  | 'TIMEOFFMANAGEMENT'
  /** What can be paid out is a balance of its own. */
  | 'EXCLUDEBUYOUTBALANCES'
  /** Requests come with what speaks for and against them. */
  | 'AITORRECOMMENDATIONS'

  // Administrators: without the first three, there is no such tab
  | 'VIEWADMINTIMECARDSINQUON'
  | 'VIEWADMINTIMEOFFMANAGEMENTINQUON'
  | 'VIEWADMINSCHEDULESINQUON'
  /** The newer list of time cards. */
  | 'ADMINUNIFICATIONTIMECARDSUMMARY'
  /** One time card is changed here, and not in the classic application. */
  | 'ADMINUNIFICATIONTIMECARDDETAILEDIT'
  /** Pay adjustments are, where time cards are not. */
  | 'ADMINUNIFICATIONTIMECARDPAYADJUSTMENTADDEDITDELETE'
  /** Shifts are planned in drafts, by people or by needs, and can be swapped. */
  | 'ADVANCEDSCHEDULING'
  /** That opens here, and not in the classic application. */
  | 'ADMINUNIFICATIONADVANCEDSCHEDULESFEATUREPARITY'
  /** A template is published for its own days, without a question. */
  | 'EXCLUDETEMPLATEPUBLISHDATES'
  /** What the hours of a day cost. */
  | 'ADMINUNIFICATIONHUBINDEVELOPMENT'
  /** The status board has all filters, and time clocks their settings. */
  | 'ADMINUNIFICATIONADVHUBR2'
  /** It leads to each person, and tells how far their week has come. */
  | 'ADMINUNIFICATIONADVHUBEEDETAILS'
  /** The classic application stands beside these screens. */
  | 'BLENDEDEXPERIENCE';

/** Parts of time administration that a template grants one by one. They may also come without their low lines. */
export type AccessSection =
  | 'TIMECARD'
  | 'CAN_EDIT_LOCKED_TIMECARDS'
  | 'PAY_ADJUSTMENTS'
  /** What a unit of one is worth. */
  | 'PAY_ADJUSTMENT_RATES'
  | 'MODIFIERS'
  | 'PAY_RATES'
  | 'TIMEOFF_REQUEST'
  /** Balances, policies and what is earned. */
  | 'TIMEOFF_TAB'
  | 'EMPLOYEES'
  | 'SCHEDULES_VISUALSCHEDULER'
  | 'SCHEDULES_ADVANCEDSCHEDULER'
  | 'SCHEDULES_ADVANCEDSCHEDULETEMPLATE'
  | 'SCHEDULES_TEMPLATES'
  // Pages of the classic application
  | 'REPORT'
  | 'EXPORT'
  | 'PAYROLL'
  | 'CONFIGURATION'
  | 'AUDIT_TRAILS';
/** What it grants besides. */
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
