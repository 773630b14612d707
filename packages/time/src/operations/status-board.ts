import type { EmploymentStatus, PunchType, StatusType, TransactionSource } from '../codes/codes';
import type { ListAnswer, Op, Seconds, TimePerson, UserId, WallClock } from '../records/records';

type None = Record<string, never>;

/** Whose rows a list shows. What is left out narrows nothing. */
export interface PeopleFilter {
  EmployeeStatuses?: readonly EmploymentStatus[];
  /** Units of the organization, with all that is below them. */
  LLDetailIDs?: readonly number[];
  CustomFilterIDs?: readonly number[];
}

/** Where somebody is, and how far their week has come. */
export interface StatusBoardPerson extends TimePerson {
  StatusType?: StatusType;
  /** Since when. */
  TransactionDateTime?: WallClock | null;
  /** What they have written to their last punch. */
  Note?: string;
  WeeklySecs?: Seconds;
  /** From where on hours of the week are overtime; `null` for whom none ever are. */
  OvertimeThresholdSecs?: Seconds | null;
}

export interface LoggedPunch extends TimePerson {
  TimeSlicePreID?: number;
  TransactionDateTime?: WallClock;
  TransactionTypeValue?: PunchType;
  TransactionSourceValue?: TransactionSource;
  /** Empty for what is no terminal. */
  TerminalName?: string;
  /** In the first one: there are too many to list. */
  ExceedsThreshold: boolean;
}

export interface PunchTerminal {
  terminalID: number;
  transactionSource?: TransactionSource;
  description?: string;
}
/** From where the punches of a list have come. */
export interface PunchSourceFilter {
  TransactionSources?: readonly TransactionSource[];
  /** Of these sources, only these terminals. */
  HardwareTerminalIDs?: readonly number[];
  WebKioskTerminalIDs?: readonly number[];
}

export interface PersonDetails extends StatusBoardPerson {
  EmployeeStatus?: EmploymentStatus;
  HomeOrgDisplayName?: string;
  exceptions?: { dateTime?: WallClock; message?: string; isAcknowledged: boolean }[];
  /** Of the week, the latest first. */
  punches?: { punchType?: PunchName; dateTime?: WallClock; nonWorkPayType?: string }[];
  /** One for each day of the week up to today. */
  days?: { date?: WallClock; seconds?: Seconds }[];
}
export type PunchName = keyof typeof import('../codes/codes').punchTypes;

/** What the status board of time administration asks. */
export interface StatusBoardOperations {
  /**
   * With `skip`, `top`, an `orderby` and a `filter` on `StatusType`. By `OvertimeSecs` people stand as far as their week has come beyond
   * their threshold, or is from it; before them those who have none.
   */
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST': Op<{ UserSearchString: string } & PeopleFilter, ListAnswer<StatusBoardPerson>>;
  /** How many people are where. */
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS': Op<None, Record<StatusType, number>>;
  'ADMIN.HUB.GET_EMPLOYEE_DETAILS': Op<{ UserID: UserId }, PersonDetails>;
  /** With `skip`, `top`, an `orderby` and a `filter` on `TransactionTypeValue`. Both days are whole. */
  'ADMIN.HUB.GET_PUNCH_LOG': Op<
    { UserSearchString: string; fromDate: WallClock; toDate: WallClock } & PeopleFilter & PunchSourceFilter,
    ListAnswer<LoggedPunch>
  >;
  'ADMIN.HUB.GET_PUNCH_SOURCES': Op<None, { sources?: (TransactionSource | PunchTerminal)[] }>;
  /** Groups of people that the company has defined. */
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS': Op<None, { DataFilters?: { FilterID: number; FilterName?: string }[] }>;
}
