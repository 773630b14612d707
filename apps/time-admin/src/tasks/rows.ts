import { type Day, daysBetween } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import { dayIn } from '@vandrel/time/clock';
import { isOpen } from '@vandrel/time/periods';
import type { TimePreference, TimeUser, WallClock } from '@vandrel/time/records';
import { type AdminTask, type TaskSubject, type TaskType, taskTypes } from '@vandrel/time/tasks';
import { sortBy } from 'es-toolkit';
import type { TaskData, TaskRecord } from './task-context';

interface Kind {
  /** Where the task tells what it is about. */
  record: keyof AdminTask;
  /** The last part of its drawer’s id, where that isn’t the type itself. */
  drawer?: string;
  /** What there is to do, and what comes first. A request has neither. */
  action?: 'FIX' | 'REVIEW';
  order?: number;
}
const shiftDrawer = 'ShiftSwapRequest';
const kinds: Record<TaskType, Kind> = {
  [taskTypes.TIME_OFF]: { record: 'timeOffRequestData' },
  [taskTypes.BUYOUT]: { record: 'timeOffRequestData' },
  [taskTypes.COMP_TIME_REQUEST]: { record: 'compTimeRequestData' },
  [taskTypes.SCHEDULE_SWAP_POST]: { record: 'scheduleSwapRequestData', drawer: shiftDrawer },
  [taskTypes.SCHEDULE_SWAP_PICK]: { record: 'scheduleSwapPickRequestData', drawer: shiftDrawer },
  [taskTypes.MISSING_PUNCH]: { record: 'missingPunchData', action: 'FIX', order: 1 },
  [taskTypes.PAY_ADJUSTMENT]: { record: 'payAdjustmentRequestData', action: 'REVIEW', order: 2 },
  [taskTypes.TIMECARD_EXCEPTION]: { record: 'timeCardExceptionData', action: 'REVIEW', order: 3 },
};
export const taskDrawerIdOf = (type: TaskType) => `vandrel.app.time.admin.drawers.TaskDrawers.${kinds[type].drawer ?? type}`;

export interface AdminTaskRow extends TaskData {
  /** Tasks have no id: whom it is about, and which of their records. */
  key: string;
  UserInitials: string;
  DueInDays: number | undefined;
  /** `WAITING`: the time card of its day is locked or closed. */
  StatusType: 'READY' | 'WAITING';
  /** Also for who may still change it. */
  isTimeCardLockedOrClosed: boolean;
  action?: Kind['action'];
  days: { startDate: WallClock; endDate: WallClock } | undefined;
}

/** On what a row depends besides its task. */
export interface TaskSurroundings {
  today: Day;
  locks: Pick<TimeUser, 'TimeCardLockedThru' | 'TimeCardClosedThru'>;
  canEditLocked: boolean;
}

const plain = (type: string) =>
  type
    .replace(/_|request$/gi, '')
    .toLowerCase()
    .replace(/^shift/, 'schedule');
/** What we call "TimeOffRequest" is "TIME_OFF" to some services, and "TimeOff" to others. */
const typeOf = ({ taskType }: AdminTask): TaskType | undefined =>
  Object.values(taskTypes).find((type) => plain(type) === plain(`${taskType}`));

/** None for a task of a kind that we don’t know. */
export function rowOf(task: AdminTask, { today, locks, canEditLocked }: TaskSurroundings): AdminTaskRow | undefined {
  const TaskType = typeOf(task);
  const kind = TaskType && kinds[TaskType];
  const [record, others] = kind ? recordIn(task, kind) : [];
  if (!kind || !record) return undefined;
  const days = daysOf(record, TaskType);
  // Shifts that change hands are planned, not worked.
  const isLocked = !kind.drawer && days !== undefined && !isOpen(dayIn(days.endDate), locks);
  const isClosed = isLocked && !isOpen(dayIn(days.endDate), { TimeCardClosedThru: locks.TimeCardClosedThru });
  return {
    key: keyOf(TaskType, record),
    TaskType,
    // The service may write it as a text, and wants a number back.
    TaskTypeObject: { ...record, affectedUserID: record.affectedUserID && Number(record.affectedUserID) },
    CustomerID: Number(task.customerID ?? 0),
    UserInitials: initials(...(record.affectedUserName ?? '').split(',').reverse()),
    DueInDays: task.expirationDate ? daysBetween(today, dayIn(task.expirationDate)) : undefined,
    Status: isLocked ? 'Time card locked' : 'Ready',
    StatusType: isLocked ? 'WAITING' : 'READY',
    isTimeCardLockedOrClosed: isClosed || (isLocked && !canEditLocked),
    action: kind.action,
    days,
    others: others ?? 0,
  };
}

function recordIn(task: AdminTask, { record }: Kind): [record?: TaskRecord, others?: number] {
  if (record !== 'scheduleSwapPickRequestData') return [task[record] as TaskRecord | undefined];
  const { scheduleAvailabilityID, scheduleSwapRequestData: requests = [] } = task[record] ?? {};
  // Where several want one shift, the first stands for them all.
  return [requests[0] && { ...requests[0], scheduleAvailabilityID }, requests.length - 1];
}

function daysOf({ startDateTime, endDateTime, applyToDate, payAdjustmentDate }: TaskSubject, type: TaskType) {
  const endDate = endDateTime ?? applyToDate ?? payAdjustmentDate;
  if (!endDate) return undefined;
  return { startDate: (type !== taskTypes.COMP_TIME_REQUEST && startDateTime) || endDate, endDate };
}

const keyOf = (type: TaskType, record: TaskRecord) =>
  [
    type,
    record.affectedUserID,
    record.timeOffRequestID ??
      record.compTimeRequestID ??
      record.scheduleAvailabilityID ??
      record.scheduleSwapRequestID ??
      record.payAdjustmentDataID ??
      record.timeSlicePostExceptionDetailID ??
      record.applyToDate,
  ].join(' ');

/** Some want missing punches first, then pay adjustments, then exceptions, each by day; else they are as the service gives them. */
export function sortTaskRows(rows: readonly AdminTaskRow[], { ActionItemTasksSortBy }: Partial<TimePreference>): readonly AdminTaskRow[] {
  if (ActionItemTasksSortBy !== 'DUE_DATE_MP_PA_EX') return rows;
  return sortBy(rows, [({ TaskType }) => kinds[TaskType].order ?? 0, 'DueInDays']);
}

/** How urgent it is. */
export const colorOf = ({ DueInDays = Number.NaN }: AdminTaskRow) => (DueInDays <= 0 ? 'Red' : DueInDays <= 2 ? 'Orange' : 'None');
