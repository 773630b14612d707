import type { Envelope, Op, UserId, UtcDateTime, WallClock } from '../records/records';
import type { SummaryPeople, SummaryRange } from './time-card-summary';

export interface ApprovalRole {
  /** One of `approvalRoles`, or -1 if the user can't approve anything. */
  ManagerApprovalRole?: number;
  /**
   * How many levels of managers approve time cards in this company. With 0, users can't choose a
   * role.
   */
  GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted?: number;
}
/**
 * The first three say what to do. The others say whether it applies to the whole period, a day or
 * an entry.
 */
type ApprovalAction =
  | 'APPROVE_TIMECARD'
  | 'UNAPPROVE_TIMECARD'
  | 'APPROVE_PAY_ADJUSTMENT'
  | 'PERIOD_LEVEL'
  | 'DAY_LEVEL'
  | 'SHIFT_LEVEL';
export interface ApprovalRequest {
  managerApprovalRole: number;
  approveActions: readonly ApprovalAction[];
  /**
   * The hash of each person's time card as it was loaded. For a single day or entry, it is the hash
   * of that.
   */
  empIdAndHashDict: Readonly<Record<UserId, string>>;
  fromDateNoTZ: UtcDateTime;
  toDateNoTZ: UtcDateTime;
  /** With `DAY_LEVEL` and `SHIFT_LEVEL`, only these entries are approved. */
  timeSlicePostsToProcess?: readonly number[];
}
/** `MISSINGPUNCHES`: everything was approved except the days with a missing punch. */
export type ApprovalStatus = 'COMPLETE' | 'MISSINGPUNCHES' | 'FAILED_HASH_CHECK' | 'FAILED';
export interface ApprovalAnswer extends Envelope {
  /** Missing if `Success` applies to everybody. Some services send only numbers. */
  UserStatuses?: Record<UserId, ApprovalStatus | number>;
}

/**
 * People by approval of their time in the range: all, part or none of it. People without any time
 * are in no list.
 */
export interface ApprovalLists {
  ApprovedIds?: UserId[];
  PartApprovedIds?: UserId[];
  NotApprovedIds?: UserId[];
}

export interface TimeCardApprovalOperations {
  /** Returns what employees have approved themselves, and what their managers have approved. */
  'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS': Op<
    SummaryRange & Omit<SummaryPeople, 'IncludedEmployeesUserIds'> & { UserSearchString: string },
    { EmployeeApprovals?: ApprovalLists; ManagerApprovals?: ApprovalLists }
  >;
  'ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE': Op<Record<string, never>, ApprovalRole>;
  'ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE': Op<{ Role: number }, ApprovalRole>;
  /**
   * Returns a result for each person. If it says that the approval was refused, nothing has changed
   * for them.
   */
  'ADMIN.TIMETRACK.TIMECARD.APPROVE': Op<ApprovalRequest, ApprovalAnswer>;
  'ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION': Op<{ UserID: UserId }, Envelope>;
  /** Recalculates a person's time card. Both days are included. */
  'ADMIN.TIMETRACK.TIMECARD.PROCESS_TIMECARD_DIRECT': Op<
    { UserID: UserId; TransactionDateTime: WallClock; TransactionEndDateTime: WallClock },
    Envelope
  >;
}
