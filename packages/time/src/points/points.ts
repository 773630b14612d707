import type { Day } from '@vandrel/core/day';
import type { Envelope, Op, UserId, WallClock } from '../records/records';

export interface PointsException {
  TimeSlicePostExceptionDetailID: number;
  IsAcknowledged: boolean;
  /** The exception's name in this company, such as "Late in". */
  ExceptionMessage?: string;
}
export type PointsSource = 'MANUAL_ENTRY' | 'PERFECT_ATTENDANCE' | 'EXCEPTION';

/**
 * Attendance points of a person on one day. People get points for being late or absent, so few are
 * good.
 */
export interface PointsTrackingRecord {
  PointsTrackingDataID: number;
  /** Identifies a notification. */
  PointsTrackingDetailID: number;
  /**
   * True if the record is a notification that a limit was reached. Then its points are the sum at
   * that time, and its note tells the consequence.
   */
  IsNotificationRecord: boolean;
  ApplyToDate?: WallClock;
  /** The points that count: either `ActualPoints` or `ExcusedPoints`, depending on `IsExcused`. */
  Points?: number;
  ActualPoints?: number;
  ExcusedPoints?: number;
  IsExcused: boolean;
  Note?: string;
  PointsSource?: PointsSource;
  /** The name of the rule group. */
  RuleName?: string;
  Exceptions?: PointsException[];
}

export interface PointsTrackingRule {
  PointsTrackingRuleID: number;
  PointsTrackingRuleGroupName?: string;
}

/** A change that a user or a rule has made to a record. */
export interface PointsTrackingAuditEntry {
  AuditTrailID: number;
  ActionType?: 'INSERT' | 'UPDATE';
  ActionDate?: WallClock;
  ActionByName?: string;
  AuditData?: {
    /** `null` for a new record. */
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

/**
 * Operations on one person's attendance points. The service refuses closed days. It refuses locked
 * days if the user may not edit them.
 */
export interface PointsOperations {
  /** Returns all days of the range, earliest first. */
  'ADMIN.TIMECARD.GET_POINTS': Op<
    { UserID: UserId; FromDate: WallClock; ToDate: WallClock },
    { PointsTrackingDataList?: PointsTrackingRecord[] }
  >;
  /** The latest change comes first. */
  'ADMIN.TIMECARD.GET_POINTS_HISTORY': Op<
    { UserID: UserId; PointsTrackingDataID: number },
    { PointsTrackingHistory?: PointsTrackingAuditEntry[] }
  >;
  GET_POINTSTRACKING_RULE_FOR_USER: Op<
    { ApplyToDate: Day; UserID: UserId },
    { PointsTrackingRuleList?: PointsTrackingRule[] }
  >;
  /**
   * An id of 0 adds a new record. The day and rule can only be changed if the record was entered by
   * a user. Other records have them from their exceptions.
   */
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
  EXCUSE_UNEXCUSE_POINTS: Op<
    { PointsTrackingDataID: number; IsExcused: boolean; Note: string },
    Envelope
  >;
  DELETE_POINTS: Op<{ PointsTrackingDataID: number }, Envelope>;
  UPDATE_EXCEPTION_ACKNOWLEDGEMENT: Op<
    { UserID: UserId; IsAcknowledge: boolean; TimeSlicePostExceptionDetailIDs: number[] },
    Envelope
  >;
}
