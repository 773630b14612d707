import type { EmploymentStatus, PunchType, StatusType, TransactionSource } from '../codes/codes';
import type { ListAnswer, Op, Seconds, TimePerson, UserId, WallClock } from '../records/records';

type None = Record<string, never>;

/** The people whose rows a list shows. Missing filters are ignored. */
export interface PeopleFilter {
  EmployeeStatuses?: readonly EmploymentStatus[];
  /** Units of the organization. The units below them are included. */
  LLDetailIDs?: readonly number[];
  CustomFilterIDs?: readonly number[];
}

export interface StatusBoardPerson extends TimePerson {
  StatusType?: StatusType;
  /** When this status began. */
  TransactionDateTime?: WallClock | null;
  /** The note that the person added to their last punch. */
  Note?: string;
  WeeklySecs?: Seconds;
  /** The weekly hours after which overtime begins. `null` if the person never gets overtime. */
  OvertimeThresholdSecs?: Seconds | null;
}

export interface LoggedPunch extends TimePerson {
  TimeSlicePreID?: number;
  TransactionDateTime?: WallClock;
  TransactionTypeValue?: PunchType;
  TransactionSourceValue?: TransactionSource;
  /** Empty if the punch wasn't made on a terminal. */
  TerminalName?: string;
  /** Set in the first row if there are too many punches to list. */
  ExceedsThreshold: boolean;
}

export interface PunchTerminal {
  terminalID: number;
  transactionSource?: TransactionSource;
  description?: string;
}
export interface PunchSourceFilter {
  TransactionSources?: readonly TransactionSource[];
  /** For time clocks, only these terminals. `WebKioskTerminalIDs` does the same for kiosks. */
  HardwareTerminalIDs?: readonly number[];
  WebKioskTerminalIDs?: readonly number[];
}

export interface PersonDetails extends StatusBoardPerson {
  EmployeeStatus?: EmploymentStatus;
  HomeOrgDisplayName?: string;
  exceptions?: { dateTime?: WallClock; message?: string; isAcknowledged: boolean }[];
  /** The punches of this week, latest first. */
  punches?: { punchType?: PunchName; dateTime?: WallClock; nonWorkPayType?: string }[];
  /** One entry for each day of the week up to today. */
  days?: { date?: WallClock; seconds?: Seconds }[];
}
export type PunchName = keyof typeof import('../codes/codes').punchTypes;

export interface StatusBoardOperations {
  /**
   * Takes `skip`, `top`, `orderby`, and a `filter` on `StatusType`. Sorting by `OvertimeSecs`
   * compares how far people are above or below their overtime threshold. People without a threshold
   * come first.
   */
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST': Op<
    { UserSearchString: string } & PeopleFilter,
    ListAnswer<StatusBoardPerson>
  >;
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS': Op<None, Record<StatusType, number>>;
  'ADMIN.HUB.GET_EMPLOYEE_DETAILS': Op<{ UserID: UserId }, PersonDetails>;
  /**
   * Takes `skip`, `top`, `orderby`, and a `filter` on `TransactionTypeValue`. Both days are
   * included.
   */
  'ADMIN.HUB.GET_PUNCH_LOG': Op<
    { UserSearchString: string; fromDate: WallClock; toDate: WallClock } & PeopleFilter &
      PunchSourceFilter,
    ListAnswer<LoggedPunch>
  >;
  'ADMIN.HUB.GET_PUNCH_SOURCES': Op<None, { sources?: (TransactionSource | PunchTerminal)[] }>;
  /** Returns the groups of employees that the company has defined. */
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS': Op<
    None,
    { DataFilters?: { FilterID: number; FilterName?: string }[] }
  >;
}
