import type { TimeAccount } from '@vandrel/time/account';
import type { Seconds, WallClock } from '@vandrel/time/records';
import { type TaskSubject, type TaskType, taskTypes } from '@vandrel/time/tasks';

/** The fields of all types of tasks together. */
export interface TaskRecord extends TaskSubject {
  timeOffRequestID?: number;
  isCancellation?: boolean;
  compTimeRequestID?: number;
  scheduleSwapRequestID?: number;
  scheduleAvailabilityID?: number;
  payAdjustmentDataID?: number;
  timeSlicePostExceptionDetailID?: number;
  exceptionType?: number;
  exceptionName?: string;
}

/** A task, as it is passed to its drawer. Only the inbox knows the due date and the status. */
export interface TaskData {
  TaskType: TaskType;
  TaskTypeObject: TaskRecord;
  /** The company's number in the time service. 0 stands for the current company. */
  CustomerID: number;
  DueInDays?: number;
  /** How many other employees want the same shift. */
  others?: number;
  Status?: string;
}

/** Returns the id with which the service finds a shift swap. It depends on the type of task. */
export function swapReferenceOf({ TaskType: taskType, TaskTypeObject }: TaskData) {
  const { scheduleAvailabilityID = 0, scheduleSwapRequestID = 0 } = TaskTypeObject;
  return {
    requestId:
      taskType === taskTypes.SCHEDULE_SWAP_PICK ? scheduleAvailabilityID : scheduleSwapRequestID,
    taskType,
  };
}

/**
 * The context with which a task drawer opens. It may be opened from the inbox, a calendar, a list
 * of requests or a time card.
 */
export interface TaskDrawerContext {
  taskData: TaskData;
  /** Called when the task was decided, or turned out to be invalid. */
  gridRefreshFunction?(): unknown;
  /** Called when the drawer closes after a decision. */
  scrollNearFunction?(index: number): void;
  scrollIndex?: number;

  totalApprovals?: number;
  totalActionItems?: number;
  /** The number of tasks that are loaded in both lists. */
  taskListTotal?: number;
  colorOfRequest?: 'Red' | 'Orange' | 'None';
  isTimeCardLockedOrClosed?: boolean;

  /** The context of the drawer below, which gets it back. */
  previousDrawerContext?: object;
  /** Set by lists that also show requests for reading. False if the user may not decide them. */
  canDecide?: boolean;
  /**
   * True if the request was already decided when it was opened. The drawer then doesn't say that
   * the task is no longer valid.
   */
  isSettled?: boolean;
  isTOMRequestSummaryDrawer?: boolean;
  isTOMRequestHistoryDrawer?: boolean;
  selectedTab?: unknown;
  /** Other values that the drawer below gets back. */
  [member: string]: unknown;
}

export interface RequestEditDrawerContext {
  taskData: TaskData;
  account: TimeAccount;
  torDetails: readonly { startDateTime: WallClock }[];
  requestedSecondsPerDay: Seconds;
  payTypeID: number;
  payTypeName?: string;
  /** Called after a change, so that the drawer below reloads the request. */
  onSaved(): Promise<void>;
}

/** Returns the context that the drawer below gets when the task is settled. */
export function contextForDrawerBelow({
  taskData,
  previousDrawerContext,
  ...opener
}: TaskDrawerContext): object | undefined {
  if (previousDrawerContext) return { ...previousDrawerContext, fixedMissingPunch: true };
  const isOfList = opener.isTOMRequestSummaryDrawer || opener.isTOMRequestHistoryDrawer;
  return isOfList ? { ...opener, statusChanged: true, refreshTORRequests: true } : undefined;
}
