import type { TerminalStatus } from '../codes/codes';
import type { Envelope, ListAnswer, Op, Seconds, TimePreference, UtcDateTime, WallClock } from '../records/records';

/** From the first instant to the last, both on the company's clock. */
interface Range {
  fromDate: WallClock;
  toDate: WallClock;
}

/** The time of all people of a company together. */
export interface TimeTotals {
  /** Worked. It is regular time and overtime. */
  totalActualSeconds: Seconds;
  totalScheduledSeconds: Seconds;
  /** Worked outside the schedule. */
  totalUnscheduledSeconds: Seconds;
  totalTimeOffSeconds: Seconds;
  totalOvertimeSeconds: Seconds;
  totalRegularSeconds: Seconds;
}
/** The same with one number for each day, and what it costs in money. The kinds of time come in this order, whatever they are called. */
type TimeTotalsByDay = Readonly<Record<string, readonly number[]>> & { totalEarnings?: readonly number[] };

export interface TimeClock {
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

/** What the overview of time administration asks. */
export interface HubOperations {
  'ADMIN.HUB.GET_TIME_TOTALS': Op<Range, Partial<TimeTotals>>;
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': Op<Range, TimeTotalsByDay>;
  'ADMIN.HUB.GET_TIME_CLOCK_DETAILS': Op<Record<string, never>, ListAnswer<TimeClock>>;
  /** After how long a silent time clock counts as idle, and as offline. */
  UPDATEHUBTERMINALSTATUSSETTING: Op<{ idleSeconds: Seconds; offlineSeconds: Seconds }, Envelope>;
  /** The period that holds the day. */
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE': Op<{ ReferenceDate: UtcDateTime; DateNavigation: 0 }, PayPeriod>;
  /** Only what is given changes. */
  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': Op<{ UserPreference: Partial<TimePreference> }, TimePreference | undefined>;
}
