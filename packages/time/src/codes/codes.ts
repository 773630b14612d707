/** Values that travel. Where nothing counts with a code, it is its member's name: `SectionType: 'TIMECARD'`. */
type ValueOf<Codes> = Codes[keyof Codes];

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
export type PunchType = ValueOf<typeof punchTypes>;

/** Where somebody is. `ABSENT` is who should be at work by now, and hasn't come. */
export const statusTypes = { ABSENT: 0, WORKING: 1, OUT: 2, AT_MEAL: 3, ON_BREAK: 4 } as const;
export type StatusType = ValueOf<typeof statusTypes>;

/** Breaks are paid, meals are not. */
export const isPaid = (status: StatusType): boolean => status === statusTypes.WORKING || status === statusTypes.ON_BREAK;

/** By which device, and on which of our screens; in the header `PunchSource`. */
export const punchSources = { UNKNOWN: 0, EMPLOYEE_DASHBOARD: 1, EMPLOYEE_STAGE: 2, TIME_CLOCK: 3, PHONE_CALL: 4 } as const;
export type PunchSource = ValueOf<typeof punchSources>;

export const answerTypes = { TEXT: 0, CHOICE: 1 } as const;
export type AnswerType = ValueOf<typeof answerTypes>;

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
  ACCESS_DENIED: 663,
  USER_NOT_FOUND: 664,
  /** What it is about is no longer so: somebody was quicker, or it has been done already. */
  INVALID_REQUEST: 667,
} as const;
export type StatusCode = ValueOf<typeof statusCodes>;

/** Steps that are measured, as the time service knows them. */
export const transactions = {
  EE_ADD_DASHBOARD_PUNCH: 'EE_ADD_DASHBOARD_PUNCH',
  EE_ADD_STAGE_PUNCH: 'EE_ADD_STAGE_PUNCH',
  EE_MISSING_PUNCH_LOAD: 'EE_MISSING_PUNCH_LOAD',
} as const;
