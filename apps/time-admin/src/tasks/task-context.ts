import type { TimeAccount } from '@vandrel/time/account';
import type { Seconds, WallClock } from '@vandrel/time/records';
import { type TaskSubject, type TaskType, taskTypes } from '@vandrel/time/tasks';

/** All that the records of the different kinds of tasks say. */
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

/** A task, as whoever opens its drawer names it. Only the inbox knows until when it waits, and how it stands. */
export interface TaskData {
  TaskType: TaskType;
  TaskTypeObject: TaskRecord;
  /** Of the company in time; 0 where the opener knows only the present one. */
  CustomerID: number;
  DueInDays?: number;
  /** So many more want the same shift. */
  others?: number;
  Status?: string;
}

/** How the service names a shift that others want, or an offered one. */
export function swapReferenceOf({ TaskType: taskType, TaskTypeObject }: TaskData) {
  const { scheduleAvailabilityID = 0, scheduleSwapRequestID = 0 } = TaskTypeObject;
  return { requestId: taskType === taskTypes.SCHEDULE_SWAP_PICK ? scheduleAvailabilityID : scheduleSwapRequestID, taskType };
}

/** What a task drawer is opened with, from the inbox, a calendar, a list of requests or a time card. */
export interface TaskDrawerContext {
  taskData: TaskData;
  /** The task was decided, or has turned out to be none any more. */
  gridRefreshFunction?(): unknown;
  /** It was decided, and the drawer goes. */
  scrollNearFunction?(index: number): void;
  scrollIndex?: number;

  totalApprovals?: number;
  totalActionItems?: number;
  /** Loaded in both lists. */
  taskListTotal?: number;
  colorOfRequest?: 'Red' | 'Orange' | 'None';
  isTimeCardLockedOrClosed?: boolean;

  /** Of the drawer below, which it wants back. */
  previousDrawerContext?: object;
  /** Where requests are looked up, too, not only decided: whether whoever does so may decide them. */
  canDecide?: boolean;
  /** Whoever has opened it knows that it was decided. */
  isSettled?: boolean;
  isTOMRequestSummaryDrawer?: boolean;
  isTOMRequestHistoryDrawer?: boolean;
  selectedTab?: unknown;
  /** Whatever else the drawer below wants back. */
  [member: string]: unknown;
}

/** With what the days of a request are changed, before they are decided. */
export interface RequestEditDrawerContext {
  taskData: TaskData;
  account: TimeAccount;
  torDetails: readonly { startDateTime: WallClock }[];
  requestedSecondsPerDay: Seconds;
  payTypeID: number;
  payTypeName?: string;
  /** The drawer below loads it anew. */
  onSaved(): Promise<void>;
}

/** What the drawer below is handed once the task is settled. */
export function contextForDrawerBelow({ taskData, previousDrawerContext, ...opener }: TaskDrawerContext): object | undefined {
  if (previousDrawerContext) return { ...previousDrawerContext, fixedMissingPunch: true };
  const isOfList = opener.isTOMRequestSummaryDrawer || opener.isTOMRequestHistoryDrawer;
  return isOfList ? { ...opener, statusChanged: true, refreshTORRequests: true } : undefined;
}
