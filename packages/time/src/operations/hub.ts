import type { TerminalStatus } from '../codes/codes';
import type {
  Envelope,
  ListAnswer,
  Op,
  Seconds,
  TimePreference,
  UtcDateTime,
  WallClock,
} from '../records/records';

/** The first and the last instant of the range, on the company's clock. */
interface Range {
  fromDate: WallClock;
  toDate: WallClock;
}

/** The total time of all employees of a company. */
export interface TimeTotals {
  /** Time worked: regular time and overtime. */
  totalActualSeconds: Seconds;
  totalScheduledSeconds: Seconds;
  totalUnscheduledSeconds: Seconds;
  totalTimeOffSeconds: Seconds;
  totalOvertimeSeconds: Seconds;
  totalRegularSeconds: Seconds;
}
/**
 * Like `TimeTotals`, with one number per day, and the cost in money. The kinds of time always have
 * this order, but their names differ between services.
 */
type TimeTotalsByDay = Readonly<Record<string, readonly number[]>> & {
  totalEarnings?: readonly number[];
};

export interface TimeClockTerminal {
  terminalID: number;
  description?: string;
  statusID: TerminalStatus;
  lastCommunicationDateTime?: UtcDateTime;
}

export interface PayPeriod {
  FromDate?: WallClock;
  ToDate?: WallClock;
  /** 0 is Sunday. */
  WorkWeekStartDay?: number;
  OutsideCustomDateRange: boolean;
}

/** Operations of the overview of time administration. */
export interface HubOperations {
  'ADMIN.HUB.GET_TIME_TOTALS': Op<Range, Partial<TimeTotals>>;
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': Op<Range, TimeTotalsByDay>;
  'ADMIN.HUB.GET_TIME_CLOCK_DETAILS': Op<Record<string, never>, ListAnswer<TimeClockTerminal>>;
  /** Sets how long a time clock may be silent before it counts as idle, and as offline. */
  UPDATEHUBTERMINALSTATUSSETTING: Op<{ idleSeconds: Seconds; offlineSeconds: Seconds }, Envelope>;
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE': Op<
    { ReferenceDate: UtcDateTime; DateNavigation: 0 },
    PayPeriod
  >;
  /** Changes only the given members. */
  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': Op<
    { UserPreference: Partial<TimePreference> },
    TimePreference | undefined
  >;
}
