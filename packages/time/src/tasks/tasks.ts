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

/** Whom a task is about, and which days. */
export interface TaskSubject {
  affectedUserName?: string;
  affectedUserID?: UserId;
  /** Tells apart who shares a name. Not every service has it here. */
  affectedEmpIdentifier?: string;
  /** Of what somebody asks for. */
  startDateTime?: WallClock;
  endDateTime?: WallClock;
  /** Of what should be looked into. */
  applyToDate?: WallClock;
  payAdjustmentDate?: WallClock;
}
type Request = TaskSubject & { timeOffRequestID?: number; isCancellation?: boolean };
type SwapRequest = TaskSubject & { scheduleSwapRequestID?: number };

/** Something that waits for an administrator. Which of these records it has says what it is. It has no id of its own. */
export interface AdminTask {
  taskType?: string;
  taskCategory?: string;
  expirationDate?: WallClock;
  /** Of the company in time. Some services write it as a text; they want a number back. */
  customerID?: number | string;
  /** Also of hours that are to be paid for. */
  timeOffRequestData?: Request;
  compTimeRequestData?: TaskSubject & { compTimeRequestID?: number };
  /** Somebody offers a shift. */
  scheduleSwapRequestData?: SwapRequest;
  /** Others want it: one record for each of them. */
  scheduleSwapPickRequestData?: { scheduleAvailabilityID?: number; scheduleSwapRequestData?: SwapRequest[] };
  missingPunchData?: TaskSubject;
  payAdjustmentRequestData?: TaskSubject & { payAdjustmentDataID?: number };
  timeCardExceptionData?: TaskSubject & { timeSlicePostExceptionDetailID?: number; exceptionType?: number; exceptionName?: string };
}
type TaskList = Op<{ ueid: string; take: number }, { taskList: AdminTask[]; totalCount: number }>;

// ---- what there is to decide

/** Nothing, or empty, where nobody has said anything. */
type Note = string | null;

export interface RequestedDay {
  /** By which it is decided. */
  TimeOffRequestDetailID: number;
  StartDateTime?: WallClock;
  DetailStatus?: TimeOffStatus;
  /** Empty while nobody has decided. */
  ActionedBy?: string | null;
  ActionedOn?: UtcDateTime | '' | null;
  ActionedByEmpIdentifier?: string | null;
  MgrNotes?: Note;
  /** Its person has taken it back. */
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
  /** Of all days, also of those that were taken back. */
  RequestedHours?: number;
}
export interface TimeOffToDecide extends RequestToDecide {
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  /** In hours: what is only asked for has not been taken off. `null`: there is no end of it. */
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
  /** One of `compTimeStatuses`. */
  RequestStatus?: number;
  EmployeeName?: string | null;
  EmployeeId?: string | null;
  RequestedHours?: number;
  /** Of the same days, in hours. */
  TotalOvertime?: number;
  EmployeeNote?: Note;
  StartDate?: WallClock;
  SubmittedOn?: UtcDateTime;
}

/** A stretch of work on a day that lacks a punch. */
export interface ShiftToMend {
  ApplyToDate?: WallClock;
  /** The code of the punch less one; 0 when nothing is missing. */
  MissingPunchTypeIn?: number;
  MissingPunchTypeOut?: number;
  /** As the employee remembers it; else as it is planned, or usual. */
  SuggestedDateTimeIn?: WallClock;
  SuggestedDateTimeOut?: WallClock;
  /** What the employee has written about it. */
  EmployeeNoteIn?: string;
  EmployeeNoteOut?: string;
  RoundedDateTimeIn?: WallClock | null;
  RoundedDateTimeOut?: WallClock | null;
  /** The unit with all that it stands in, from the top down. */
  OrgUnitHierarchyDisplay?: string;
  /** The unit itself. */
  LLDetailID: number;
  JCDetailID: number;
  LDDetailID: number;
  JobName?: string;
  LaborAssignmentName?: string;
}
/** 0, or left out, is none chosen of what it is booked on. */
export interface MendedPunch extends Partial<WorkDetails> {
  TransactionLocalDateTime: WallClock;
  TransactionType: PunchType;
  MgrNote: string;
}

export interface TimeCardExceptionRecord extends Envelope, Pick<TimePerson, 'FirstName' | 'LastName'> {
  EmpIdentifier?: string;
  ExceptionName?: string;
  /** None where somebody has not come at all. */
  ExceptionPunchTime?: WallClock | null;
  ExceptionMessage?: string;
  ExceptionPolicyRuleType?: number;
}

export interface ShiftRequester extends TimePerson {
  /** Of what this one has asked for. */
  ShiftSwapRequestID: number;
  EmployeeNote?: Note;
  /** What they would work in that week beyond forty hours, if they had the shift, too. */
  OvertimeSecs?: Seconds;
  /** They are planned elsewhere, or off, while it runs. */
  HasConflict: boolean;
}
/** A shift that somebody offers, or that others want. */
export interface ShiftToDecide extends Envelope {
  ShiftSwapRequestID: number;
  StartDateTime?: WallClock;
  EndDateTime?: WallClock;
  DurationSecs?: Seconds;
  LaborLevelName?: string;
  /** Whose it is; none of an open one. */
  Poster?: TimePerson | null;
  EmployeeNote?: Note;
  Requesters?: ShiftRequester[];
  /** So many of them can have one. */
  NumberOfShifts?: number;
}

/** One that an employee has entered. Figures are `null` for whoever may not see them. */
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
  /** Sent back with whatever is decided. */
  HashCode: string;
}

interface OfCompany {
  /** As the task names it: one of another company is refused. */
  customerId: number;
}

/**
 * What waits for an administrator, and how it is decided. 667 says of all of them that it has been decided or taken back meanwhile, 601
 * that it is another company’s.
 */
export interface TaskOperations {
  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': TaskList;
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': TaskList;

  'ADMIN.TIMEOFF.GET_REQUEST': Op<OfCompany & { timeOffRequestID: number }, TimeOffToDecide>;
  'ADMIN.TIMEOFF.GET_BUYOUT_REQUEST': Op<OfCompany & { timeOffRequestID: number }, BuyoutToDecide>;
  /** Each day by its own id. One that is left out waits on. */
  'ADMIN.TIMEOFF.DECIDE_REQUEST': Op<
    { TimeOffRequestID: number; Days: { TimeOffRequestDetailID: number; IsApproved: boolean }[]; MgrNotes: string },
    Envelope
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES': Op<
    { TLRUserID: UserId; PayTypeID: number; AsOfDate: string },
    Envelope & { ProjectedBalance?: Seconds }
  >;
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS': Op<
    { StartDateTime: WallClock; EndDateTime: WallClock },
    Envelope & { ApprovedTimeOffRequests?: (TimePerson & { PayTypeName?: string; StartDateTime?: WallClock; EndDateTime?: WallClock })[] }
  >;

  'ADMIN.TIMETRACK.COMPTIMEREQUEST.GET_COMP_TIME_REQUESTS': Op<
    OfCompany & { requestId: number; userId: UserId; assumedId: string },
    CompTimeToDecide
  >;
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL': Op<
    { compTimeRequestId: number; mgrNote: string; isApprove: boolean; userId: UserId; assumedId: string },
    Envelope
  >;

  'ADMIN.TASKS.GET_MISSING_PUNCHES': Op<OfCompany & { UserID: UserId; ApplyToDate: WallClock }, Envelope & { Shifts?: ShiftToMend[] }>;
  /** All of them, or none. */
  'ADMIN.TASKS.ADD_MISSING_PUNCHES': Op<{ UserID: UserId; ApplyToDate: WallClock; Punches: MendedPunch[] }, Envelope>;

  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION': Op<
    OfCompany & { UserId: UserId; AssumedId: string; ExceptionDetailID: number },
    TimeCardExceptionRecord
  >;
  'ADMIN.TIMETRACK.TIMECARD.ACKNOWLEDGE_TIMECARD_EXCEPTION': Op<{ userId: UserId; ExceptionDetailID: number }, Envelope>;

  /** `requestId` is the task’s `scheduleSwapRequestID`, or `scheduleAvailabilityID` of a shift that others want. */
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_SHIFT_SWAP_REQUEST': Op<OfCompany & { requestId: number; taskType: string }, ShiftToDecide>;
  /** `ShiftSwapRequestIDs`: who gets the shift. All others who wanted it are denied with that. */
  'ADMIN.SCHEDULE.SHIFTSWAP.DECIDE_SHIFT_SWAP_REQUEST': Op<
    { requestId: number; taskType: string; isApprove: boolean; ShiftSwapRequestIDs: readonly number[]; mgrNote: string },
    Envelope
  >;
  /** A request’s id, not that of the shift. */
  'ADMIN.SCHEDULE.SHIFTSWAP.GET_ESTIMATED_WAGES_FOR_USERS': Op<
    { shiftSwapRequestId: number; userIDs: readonly UserId[]; assumedId: string },
    Envelope & { EstimatedWagesForUsers?: { UserID: UserId; Success: boolean; TotalWages?: number }[] }
  >;

  'ADMIN.TIMETRACK.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_DATA': Op<
    OfCompany & { userId: UserId; assumedId: string; payAdjustmentDataID: number },
    // Some services don't repeat the id, and tell the hash code only in the list of the person.
    WithOptional<AdjustmentToReview, 'PayAdjustmentDataID' | 'HashCode'>
  >;
  /** Only what has been changed is sent: whoever may not see an amount never overwrites it. */
  'ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA': Op<
    { userId: UserId; payAdjustmentDataID: number; HashCode: string } & Partial<Booking & { Unit: number; Notes: string }>,
    Envelope
  >;
}
