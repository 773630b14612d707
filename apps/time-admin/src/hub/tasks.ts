import type { TimeAccount } from '@vandrel/time/account';
import type { AdminTask } from '@vandrel/time/operations';
import type { WallClock } from '@vandrel/time/records';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.hub.tasks';

/** The two lists of what waits for an administrator. */
export const taskLists = {
  approvals: { ask: 'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER', text: `${own}.approvals` },
  actionItems: { ask: 'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER', text: `${own}.actionItems` },
} as const;
export type TaskListName = keyof typeof taskLists;

export const tasksOf = (account: TimeAccount, name: TaskListName, take: number) =>
  account.call(taskLists[name].ask, { ueid: account.userGuid, take });

const kinds = {
  timeOffRequestData: `${own}.timeOff`,
  compTimeRequestData: `${own}.compTime`,
  scheduleSwapRequestData: `${own}.shiftOffered`,
  scheduleSwapPickRequestData: `${own}.shiftWanted`,
  missingPunchData: `${own}.missingPunch`,
  payAdjustmentRequestData: `${own}.payAdjustment`,
  timeCardExceptionData: `${own}.exception`,
} as const satisfies { readonly [Record in keyof AdminTask]?: Key };

export interface DescribedTask {
  /** A key, or the name of what went wrong. */
  kind: string;
  person?: string;
  days?: { startDate: WallClock; endDate: WallClock };
}

/** What it is about; a service that says nothing of that says at least until when it waits. */
export function describe(task: AdminTask): DescribedTask {
  const record = (Object.keys(kinds) as (keyof typeof kinds)[]).find((name) => task[name]);
  if (!record) return { kind: `${own}.other` satisfies Key };
  // Where several want one shift, the first stands for them all.
  const about = record === 'scheduleSwapPickRequestData' ? task[record]?.scheduleSwapRequestData[0] : task[record];
  const { affectedUserName: person, startDateTime, endDateTime, applyToDate, payAdjustmentDate } = about ?? {};
  const startDate = startDateTime ?? endDateTime ?? applyToDate ?? payAdjustmentDate;
  return {
    kind: task.timeCardExceptionData?.exceptionName ?? kinds[record],
    person,
    days: startDate ? { startDate, endDate: endDateTime ?? startDate } : undefined,
  };
}
