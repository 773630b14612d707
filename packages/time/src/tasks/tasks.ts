import type { OneOf } from '@vandrel/core/one-of';
import type { PunchType, RateOperator } from '../codes/codes';
import type {
  Booking,
  Envelope,
  Op,
  Seconds,
  TimePerson,
  UserId,
  UtcDateTime,
  WallClock,
  WithOptional,
  WorkDetails,
} from '../records/records';
import type { TimeOffStatus } from '../time-off/time-off';

export const taskTypes = {
  TIME_OFF: 'TimeOffRequest',
  BUYOUT: 'BuyoutRequest',
  COMP_TIME_REQUEST: 'CompTimeRequest',
  SCHEDULE_SWAP_POST: 'ShiftSwapPost',
  SCHEDULE_SWAP_PICK: 'ShiftSwapPick',
  MISSING_PUNCH: 'MissingPunch',
  PAY_ADJUSTMENT: 'PayAdjustmentRequest',
  TIMECARD_EXCEPTION: 'TimeCardException',
} as const;
export type TaskType = OneOf<typeof taskTypes>;
export const taskCategories = { APPROVAL: 'Approval', ACTION_ITEM: 'ActionItem' } as const;

export interface TaskSubject {
  affectedUserName?: string;
  affectedUserID?: UserId;
  /**
   * The employee number, needed if several people have the same name. Some services don't send it
   * here.
   */
  affectedEmpIdentifier?: string;
  /** The start of a request. */
  startDateTime?: WallClock;
  endDateTime?: WallClock;
  /** The day of something that has to be reviewed. */
  applyToDate?: WallClock;
  payAdjustmentDate?: WallClock;
}
type Request = TaskSubject & { timeOffRequestID?: number; isCancellation?: boolean };
type SwapRequest = TaskSubject & { scheduleSwapRequestID?: number };

/**
 * A task for an administrator. Its type follows from which of the records below it contains. It has
 * no id.
 */
export interface AdminTask {
  taskType?: string;
  taskCategory?: string;
  expirationDate?: WallClock;
  /**
   * The company's id in the time service. Some services send it as a string, but requests need a
   * number.
   */
  customerID?: number | string;
  timeOffRequestData?: Request;
  compTimeRequestData?: TaskSubject & { compTimeRequestID?: number };
  /** An employee offers a shift to colleagues. */
  scheduleSwapRequestData?: SwapRequest;
  /** Employees want to take over a shift. Each of them has a record. */
  scheduleSwapPickRequestData?: {
    scheduleAvailabilityID?: number;
    scheduleSwapRequestData?: SwapRequest[];
  };
  missingPunchData?: TaskSubject;
  payAdjustmentRequestData?: TaskSubject & { payAdjustmentDataID?: number };
  timeCardExceptionData?: TaskSubject & {
    timeSlicePostExceptionDetailID?: number;
    exceptionType?: number;
    exceptionName?: string;
  };
}
type TaskList = Op<{ ueid: string; take: number }, { taskList: AdminTask[]; totalCount: number }>;

// ---- the records that an administrator decides on

type Note = string | null;

export interface RequestedDay {
  /** Sent with the decision about this day. */
  TimeOffRequestDetailID: number;
  StartDateTime?: WallClock;
  DetailStatus?: TimeOffStatus;
  /** Empty until a decision was made. */
  ActionedBy?: string | null;
  ActionedOn?: UtcDateTime | '' | null;
  ActionedByEmpIdentifier?: string | null;
  MgrNotes?: Note;
  /** True if the employee has withdrawn this day. */
  IsDeleted: boolean;
}
interface RequestToDecide extends Envelope {
  RequestID: number;
  RequestStatus?: TimeOffStatus;
  EmployeeName?: string;
  EmployeeId: string;
  PayTypeId: number;
  PayTypeName?: string;
  EmployeeNote?: Note;
  DateTimeSubmitted?: UtcDateTime;
  /** The hours of all days, including withdrawn ones. */
  RequestedHours?: number;
}
export interface TimeOffToDecide extends RequestToDecide {
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  /** In hours. Pending requests aren't subtracted. `null` means no limit. */
  AvailableTimeOffBalance?: number | null;
  TimeOffRequestDetails?: RequestedDay[];
}
export interface BuyoutToDecide extends RequestToDecide {
  TimeOffRequestDetailID: number;
  /** In hours. */
  AvailableBuyoutBalance?: number;
  ActionedBy?: string | null;
  ManagerNote?: Note;
}

export interface CompTimeToDecide extends Envelope {
  RequestStatus?: number;
  EmployeeName?: string | null;
  EmployeeId?: string | null;
  RequestedHours?: number;
  /** The overtime on the same days, in hours. */
  TotalOvertime?: number;
  EmployeeNote?: Note;
  StartDate?: WallClock;
  SubmittedOn?: UtcDateTime;
}

/** A work entry on a day with a missing punch. */
export interface ShiftToMend {
  ApplyToDate?: WallClock;
  /** The code of the missing punch minus one. 0 if nothing is missing. */
  MissingPunchTypeIn?: number;
  MissingPunchTypeOut?: number;
  /** The time that the employee has entered. Otherwise, the planned or usual time. */
  SuggestedDateTimeIn?: WallClock;
  SuggestedDateTimeOut?: WallClock;
  EmployeeNoteIn?: string;
  EmployeeNoteOut?: string;
  RoundedDateTimeIn?: WallClock | null;
  RoundedDateTimeOut?: WallClock | null;
  OrgUnitHierarchyDisplay?: string;
  LLDetailID: number;
  JCDetailID: number;
  LDDetailID: number;
  JobName?: string;
  LaborAssignmentName?: string;
}
/** A punch that an administrator adds. Ids that are 0 or missing mean that nothing was chosen. */
export interface MendedPunch extends Partial<WorkDetails> {
  TransactionLocalDateTime: WallClock;
  TransactionType: PunchType;
  MgrNote: string;
}

export interface TimeCardExceptionRecord
  extends Envelope,
    Pick<TimePerson, 'FirstName' | 'LastName'> {
  EmpIdentifier?: string;
  ExceptionName?: string;
  /** Missing if the employee was absent all day. */
  ExceptionPunchTime?: WallClock | null;
  ExceptionMessage?: string;
  ExceptionPolicyRuleType?: number;
}

export interface ShiftRequester extends TimePerson {
  /** The id of this employee's own request. */
  ShiftSwapRequestID: number;
  EmployeeNote?: Note;
  /** The hours above forty in that week, if this employee got the shift. */
  OvertimeSecs?: Seconds;
  /** True if the employee has another shift or time off at that time. */
  HasConflict: boolean;
}
/** A shift that an employee offers, or that employees want to take over. */
export interface ShiftToDecide extends Envelope {
  ShiftSwapRequestID: number;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DurationSecs?: Seconds;
  LaborLevelName?: string;
  /** The employee who offers the shift. Missing for an open shift. */
  Poster?: TimePerson | null;
  EmployeeNote?: Note;
  Requesters?: ShiftRequester[];
  /** How many of the requesters can get a shift. */
  NumberOfShifts?: number;
}

/**
 * A pay adjustment that an employee has entered. Numbers are `null` if the user may not see them.
 */
export interface AdjustmentToReview extends Envelope, TimePerson {
  PayAdjustmentDataID: number;
  PayAdjustmentID: number;
  PayAdjustmentName?: string;
  PayAdjustmentDate?: WallClock;
  Notes?: Note;
  Unit?: number | null;
  PayPerUnit?: number | null;
  Amount?: number | null;
  UnitLabel?: string;
  UseFormula: boolean;
  UseEmpPayRate: boolean;
  OperatorType?: RateOperator;
  LLDisplayName?: string;
  SelectedOrgID: number;
  SelectedJCID: number;
  SelectedLDID: number;
  /** Sent with the decision, so that the service notices other changes. */
  HashCode: string;
}

interface OfCompany {
  /** The company's id, as in the task. The service refuses ids of other companies. */
  customerId: number;
}

/**
 * Operations on the tasks of an administrator. All of them return 667 if the task has already been
 * decided or withdrawn, and 601 if it belongs to another company.
 */
export interface TaskOperations {
  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': TaskList;
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': TaskList;

  'ADMIN.TIMEOFF.GET_REQUEST': Op<OfCompany & { timeOffRequestID: number }, TimeOffToDecide>;
  'ADMIN.TIMEOFF.GET_BUYOUT_REQUEST': Op<OfCompany & { timeOffRequestID: number }, BuyoutToDecide>;
  /** Decides on each day separately. Days that aren't included stay pending. */
  'ADMIN.TIMEOFF.DECIDE_REQUEST': Op<
    {
      TimeOffRequestID: number;
      Days: { TimeOffRequestDetailID: number; IsApproved: boolean }[];
      MgrNotes: string;
    },
    Envelope
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES': Op<
    { TLRUserID: UserId; PayTypeID: number; AsOfDate: string },
    Envelope & { ProjectedBalance?: Seconds }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS': Op<
    { StartDateTime: WallClock; EndDateTime: WallClock },
    Envelope & {
      ApprovedTimeOffRequests?: (TimePerson & {
        PayTypeName?: string;
        StartDateTime?: WallClock;
        EndDateTime?: WallClock;
      })[];
    }
  >;

  'ADMIN.TIMETRACK.COMPTIMEREQUEST.GET_COMP_TIME_REQUESTS': Op<
    OfCompany & { requestId: number; userId: UserId; assumedId: string },
    CompTimeToDecide
  >;
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL': Op<
    {
      compTimeRequestId: number;
      mgrNote: string;
      isApprove: boolean;
      userId: UserId;
      assumedId: string;
    },
    Envelope
  >;

  'ADMIN.TASKS.GET_MISSING_PUNCHES': Op<
    OfCompany & { UserID: UserId; ApplyToDate: WallClock },
    Envelope & { Shifts?: ShiftToMend[] }
  >;
  /** Saves all punches or none. */
  'ADMIN.TASKS.ADD_MISSING_PUNCHES': Op<
    { UserID: UserId; ApplyToDate: WallClock; Punches: MendedPunch[] },
    Envelope
  >;

  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION': Op<
    OfCompany & { UserId: UserId; AssumedId: string; ExceptionDetailID: number },
    TimeCardExceptionRecord
  >;
  'ADMIN.TIMETRACK.TIMECARD.ACKNOWLEDGE_TIMECARD_EXCEPTION': Op<
    { userId: UserId; ExceptionDetailID: number },
    Envelope
  >;

  /**
   * `requestId` is the `scheduleSwapRequestID` of the task. If employees want to take over a shift,
   * it is the `scheduleAvailabilityID`.
   */
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST': Op<
    OfCompany & { requestId: number; taskType: string },
    ShiftToDecide
  >;
  /**
   * `ShiftSwapRequestIDs` are the requests of the employees who get the shift. All other requests
   * are denied.
   */
  'ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST': Op<
    {
      requestId: number;
      taskType: string;
      isApprove: boolean;
      ShiftSwapRequestIDs: readonly number[];
      mgrNote: string;
    },
    Envelope
  >;
  /** Takes the id of a request, not of the shift. */
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_ESTIMATED_WAGES_FOR_USERS': Op<
    { shiftSwapRequestId: number; userIDs: readonly UserId[]; assumedId: string },
    Envelope & {
      EstimatedWagesForUsers?: { UserID: UserId; Success: boolean; TotalWages?: number }[];
    }
  >;

  'ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA': Op<
    OfCompany & { userId: UserId; assumedId: string; payAdjustmentDataID: number },
    // Some services don't return the id here, and return the hash only in the list of the
    // employee's adjustments.
    WithOptional<AdjustmentToReview, 'PayAdjustmentDataID' | 'HashCode'>
  >;
  /** Send only changed members. So a user who may not see an amount never overwrites it. */
  'ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA': Op<
    { userId: UserId; payAdjustmentDataID: number; HashCode: string } & Partial<
      Booking & { Unit: number; Notes: string }
    >,
    Envelope
  >;
}
