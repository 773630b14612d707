import { type Day, daysBetween } from '@vandrel/core/day';
import { initials } from '@vandrel/core/person-name';
import { dayIn } from '@vandrel/time/clock';
import { isOpenDay } from '@vandrel/time/periods';
import type { TimePreference, TimeUser, WallClock } from '@vandrel/time/records';
import { type AdminTask, type TaskSubject, type TaskType, taskTypes } from '@vandrel/time/tasks';
import { sortBy } from 'es-toolkit';
import type { TaskData, TaskRecord } from './task-context';

interface RowKind {
  /** The field of the task that contains its details. */
  recordField: keyof AdminTask;
  /** The last part of the drawer's id, if it differs from the task's type. */
  drawer?: string;
  /** What the user has to do, and the position in the sorted list. Requests have neither. */
  action?: 'FIX' | 'REVIEW';
  order?: number;
}
const shiftDrawer = 'ShiftSwapRequest';
const rowKinds: Record<TaskType, RowKind> = {
  [taskTypes.TIME_OFF]: { recordField: 'timeOffRequestData' },
  [taskTypes.BUYOUT]: { recordField: 'timeOffRequestData' },
  [taskTypes.COMP_TIME_REQUEST]: { recordField: 'compTimeRequestData' },
  [taskTypes.SCHEDULE_SWAP_POST]: { recordField: 'scheduleSwapRequestData', drawer: shiftDrawer },
  [taskTypes.SCHEDULE_SWAP_PICK]: {
    recordField: 'scheduleSwapPickRequestData',
    drawer: shiftDrawer,
  },
  [taskTypes.MISSING_PUNCH]: { recordField: 'missingPunchData', action: 'FIX', order: 1 },
  [taskTypes.PAY_ADJUSTMENT]: {
    recordField: 'payAdjustmentRequestData',
    action: 'REVIEW',
    order: 2,
  },
  [taskTypes.TIMECARD_EXCEPTION]: {
    recordField: 'timeCardExceptionData',
    action: 'REVIEW',
    order: 3,
  },
};
export const taskDrawerIdOf = (type: TaskType) =>
  `vandrel.app.time.admin.drawers.TaskDrawers.${rowKinds[type].drawer ?? type}`;

export interface AdminTaskRow extends TaskData {
  /** Tasks have no id. So the key consists of the type, the employee and the id of the record. */
  key: string;
  UserInitials: string;
  DueInDays: number | undefined;
  /** `WAITING`: the time card of that day is locked or closed. */
  StatusType: 'READY' | 'WAITING';
  /** True if the time card is closed, or locked and the user may not edit locked ones. */
  isTimeCardLockedOrClosed: boolean;
  action?: RowKind['action'];
  days: { startDate: WallClock; endDate: WallClock } | undefined;
}

/** What a row depends on in addition to its task. */
export interface TaskSurroundings {
  today: Day;
  locks: Pick<TimeUser, 'TimeCardLockedThru' | 'TimeCardClosedThru'>;
  canEditLocked: boolean;
}

const simplifiedType = (type: string) =>
  type
    .replace(/_|request$/gi, '')
    .toLowerCase()
    .replace(/^shift/, 'schedule');
/**
 * Finds the type of a task. Services write it in different ways: "TimeOffRequest", "TIME_OFF" or
 * "TimeOff".
 */
const typeOf = ({ taskType }: AdminTask): TaskType | undefined =>
  Object.values(taskTypes).find((type) => simplifiedType(type) === simplifiedType(`${taskType}`));

/** Returns `undefined` for types of tasks that this page doesn't know. */
export function rowOf(
  task: AdminTask,
  { today, locks, canEditLocked }: TaskSurroundings,
): AdminTaskRow | undefined {
  const TaskType = typeOf(task);
  if (!TaskType) return undefined;
  const kind = rowKinds[TaskType];
  const { record, others = 0 } = recordIn(task, kind);
  if (!record) return undefined;
  const days = daysOf(record, TaskType);
  const lastDay = dayIn(days?.endDate);
  // Requests to swap shifts are never locked, as they are about planned shifts, not about time
  // cards.
  const isAboutTimeCard = !kind.drawer && days !== undefined;
  const isLocked = isAboutTimeCard && !isOpenDay(lastDay, locks);
  const { TimeCardClosedThru } = locks;
  const isClosed = isLocked && !isOpenDay(lastDay, { TimeCardClosedThru });
  return {
    key: keyOf(TaskType, record),
    TaskType,
    // The service may send the id as text, but expects a number.
    TaskTypeObject: {
      ...record,
      affectedUserID: record.affectedUserID && Number(record.affectedUserID),
    },
    CustomerID: Number(task.customerID ?? 0),
    UserInitials: initials(...(record.affectedUserName ?? '').split(',').reverse()),
    DueInDays: task.expirationDate ? daysBetween(today, dayIn(task.expirationDate)) : undefined,
    Status: isLocked ? 'Time card locked' : 'Ready',
    StatusType: isLocked ? 'WAITING' : 'READY',
    isTimeCardLockedOrClosed: isClosed || (isLocked && !canEditLocked),
    action: kind.action,
    days,
    others,
  };
}

function recordIn(
  task: AdminTask,
  { recordField }: RowKind,
): { record: TaskRecord | undefined; others?: number } {
  if (recordField !== 'scheduleSwapPickRequestData')
    return { record: task[recordField] as TaskRecord | undefined };
  const { scheduleAvailabilityID, scheduleSwapRequestData = [] } = task[recordField] ?? {};
  // If several employees want the same shift, the row shows only the first one, and how many others
  // there are.
  const [first, ...others] = scheduleSwapRequestData;
  return { record: first && { ...first, scheduleAvailabilityID }, others: others.length };
}

function daysOf(
  { startDateTime, endDateTime, applyToDate, payAdjustmentDate }: TaskSubject,
  type: TaskType,
) {
  const endDate = endDateTime ?? applyToDate ?? payAdjustmentDate;
  if (!endDate) return undefined;
  // Comp time counts for its last day.
  if (type === taskTypes.COMP_TIME_REQUEST) return { startDate: endDate, endDate };
  return { startDate: startDateTime || endDate, endDate };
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

/**
 * Sorts the rows by type and due date, if the user has chosen that: first missing punches, then pay
 * adjustments, then exceptions. Otherwise, they keep the service's order.
 */
export function sortTaskRows(
  rows: readonly AdminTaskRow[],
  { ActionItemTasksSortBy }: Partial<TimePreference>,
): readonly AdminTaskRow[] {
  if (ActionItemTasksSortBy !== 'DUE_DATE_MP_PA_EX') return rows;
  return sortBy(rows, [({ TaskType }) => rowKinds[TaskType].order ?? 0, 'DueInDays']);
}

export function colorOf({ DueInDays }: AdminTaskRow): 'Red' | 'Orange' | 'None' {
  if (DueInDays === undefined) return 'None';
  if (DueInDays <= 0) return 'Red';
  return DueInDays <= 2 ? 'Orange' : 'None';
}
