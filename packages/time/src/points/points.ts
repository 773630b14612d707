import type { Day } from '@vandrel/core/day';
import type { Envelope, Op, UserId, WallClock } from '../records/records';

/** An exception of the time card that has brought points. */
export interface PointsException {
  TimeSlicePostExceptionDetailID: number;
  IsAcknowledged: boolean;
  /** "Late in", as the company reads it. */
  ExceptionMessage?: string;
}
export type PointsSource = 'MANUAL_ENTRY' | 'PERFECT_ATTENDANCE' | 'EXCEPTION';

/** Points that somebody has on a day for how they come to work: few are good. */
export interface PointsTrackingRecord {
  PointsTrackingDataID: number;
  /** By it a notification is known. */
  PointsTrackingDetailID: number;
  /** Only tells that a limit was reached. Its points are the sum by then, and its note is what follows from it. */
  IsNotificationRecord: boolean;
  ApplyToDate?: WallClock;
  /** What counts now: of the next two the one that `IsExcused` says. */
  Points?: number;
  ActualPoints?: number;
  ExcusedPoints?: number;
  IsExcused: boolean;
  Note?: string;
  PointsSource?: PointsSource;
  /** Of the rule group. */
  RuleName?: string;
  Exceptions?: PointsException[];
}

export interface PointsTrackingRule {
  PointsTrackingRuleID: number;
  PointsTrackingRuleGroupName?: string;
}

/** What a record was like after somebody, or a rule, has made or changed it. */
export interface PointsTrackingAuditEntry {
  AuditTrailID: number;
  ActionType?: 'INSERT' | 'UPDATE';
  ActionDate?: WallClock;
  ActionByName?: string;
  AuditData?: {
    /** `null` for a new one. */
    DataBeforeAction?: PointsAuditData | null;
    DataAfterAction?: PointsAuditData;
  };
}
export interface PointsAuditData {
  PointsSource?: PointsSource;
  ApplyToDate?: WallClock;
  RuleName?: string;
  Points?: number;
  Note?: string;
  IsExcused?: boolean;
}

/** Attendance points of one person. Closed days are refused, and locked ones to whoever may not change them. */
export interface PointsOperations {
  /** Each day of the range; the earliest first. */
  'ADMIN.TIMECARD.GET_POINTS': Op<
    { UserID: UserId; FromDate: WallClock; ToDate: WallClock },
    { PointsTrackingDataList?: PointsTrackingRecord[] }
  >;
  /** The latest change first. */
  'ADMIN.TIMECARD.GET_POINTS_HISTORY': Op<
    { UserID: UserId; PointsTrackingDataID: number },
    { PointsTrackingHistory?: PointsTrackingAuditEntry[] }
  >;
  GET_POINTSTRACKING_RULE_FOR_USER: Op<{ ApplyToDate: Day; UserID: UserId }, { PointsTrackingRuleList?: PointsTrackingRule[] }>;
  /** An id of 0 for new ones. Day and rule only of those that somebody has entered: the others have theirs from what has happened. */
  ADD_UPDATE_POINTS: Op<
    {
      PointsTrackingDataID: number;
      Points: number;
      UserID: UserId;
      ApplyToDate: Day | WallClock;
      Note: string;
      PointsTrackingRuleID?: number;
    },
    Envelope
  >;
  EXCUSE_UNEXCUSE_POINTS: Op<{ PointsTrackingDataID: number; IsExcused: boolean; Note: string }, Envelope>;
  DELETE_POINTS: Op<{ PointsTrackingDataID: number }, Envelope>;
  UPDATE_EXCEPTION_ACKNOWLEDGEMENT: Op<{ UserID: UserId; IsAcknowledge: boolean; TimeSlicePostExceptionDetailIDs: number[] }, Envelope>;
}
