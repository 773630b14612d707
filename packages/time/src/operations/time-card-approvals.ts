import type { Envelope, Op, UserId, UtcDateTime, WallClock } from '../records/records';
import type { SummaryPeople, SummaryRange } from './time-card-summary';

/** As whom somebody approves. */
export interface ApprovalRole {
  /** One of `approvalRoles`; -1 for somebody who approves nothing. */
  ManagerApprovalRole?: number;
  /** How many levels of managers approve time cards here. 0: nobody chooses a role. */
  GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted?: number;
}
/** First what is done, then whether to the whole period, to a day, or to an entry. */
type ApprovalAction = 'APPROVE_TIMECARD' | 'UNAPPROVE_TIMECARD' | 'APPROVE_PAY_ADJUSTMENT' | 'PERIOD_LEVEL' | 'DAY_LEVEL' | 'SHIFT_LEVEL';
export interface ApprovalRequest {
  managerApprovalRole: number;
  approveActions: readonly ApprovalAction[];
  /** The hash of each card as it was read; of the day or the entry, where it is about one. */
  empIdAndHashDict: Readonly<Record<UserId, string>>;
  fromDateNoTZ: UtcDateTime;
  toDateNoTZ: UtcDateTime;
  /** Only these entries, with `DAY_LEVEL` and `SHIFT_LEVEL`. */
  timeSlicePostsToProcess?: readonly number[];
}
/** `MISSINGPUNCHES`: all was approved but the days on which a punch is missing. They stay open until it is there. */
export type ApprovalStatus = 'COMPLETE' | 'MISSINGPUNCHES' | 'FAILED_HASH_CHECK' | 'FAILED';
export interface ApprovalAnswer extends Envelope {
  /** Left out where `Success` says it for all. Some services only number them. */
  UserStatuses?: Record<UserId, ApprovalStatus | number>;
}

/** People by how much is approved of what they have on these days. Who has nothing then is in none of them. */
export interface ApprovalLists {
  ApprovedIds?: UserId[];
  PartApprovedIds?: UserId[];
  NotApprovedIds?: UserId[];
}

/** What is done to time cards from their summary, and from one of them. */
export interface TimeCardApprovalOperations {
  /** What the people themselves have approved, and what their managers have. */
  'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS': Op<
    SummaryRange & Omit<SummaryPeople, 'IncludedEmployeesUserIds'> & { UserSearchString: string },
    { EmployeeApprovals?: ApprovalLists; ManagerApprovals?: ApprovalLists }
  >;
  'ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE': Op<Record<string, never>, ApprovalRole>;
  'ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE': Op<{ Role: number }, ApprovalRole>;
  /** A result for each person: what was refused has not changed. */
  'ADMIN.TIMETRACK.TIMECARD.APPROVE': Op<ApprovalRequest, ApprovalAnswer>;
  /** Reminds somebody of their time card. */
  'ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION': Op<{ UserID: UserId }, Envelope>;
  /** Calculates somebody’s time card anew. Both days are whole. */
  'ADMIN.TIMETRACK.TIMECARD.PROCESS_TIMECARD_DIRECT': Op<
    { UserID: UserId; TransactionDateTime: WallClock; TransactionEndDateTime: WallClock },
    Envelope
  >;
}
