import { today } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { rightsIn } from '@vandrel/time/rights';
import { type AdminTaskRow, rowOf, sortTaskRows } from './rows';

const taskLists = {
  approvals: 'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER',
  actionItems: 'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER',
} as const;
export type TaskListName = keyof typeof taskLists;

export const tasksOf = (account: TimeAccount, name: TaskListName, take: number) =>
  account.call(taskLists[name], { ueid: account.userGuid, take });

const pageSize = 25;
const refreshAfter = 5 * 60_000;

interface ShownTasks {
  rows: readonly AdminTaskRow[];
  /** Also counts tasks that aren't loaded yet, and types of tasks that this page doesn't know. */
  total: number;
  hasMore: boolean;
}

export class TaskList {
  /**
   * How many tasks to load. The service has no paging, so a longer list is always loaded from the
   * start.
   */
  private maxCount = pageSize;
  private readonly refreshing = new RefreshingLoad(
    (company: Place['company']) => this.loadTasks(timeAccount(company)),
    refreshAfter,
  );
  readonly load = this.refreshing.load;
  isLoadingMore = false;

  constructor(readonly name: TaskListName) {
    observed(this);
  }

  get count(): number {
    return this.load.value?.rows.length ?? 0;
  }
  get total(): number {
    return this.load.value?.total ?? 0;
  }

  start(company: Place['company']) {
    this.maxCount = pageSize;
    return this.refreshing.start(company);
  }

  /** Reloads the same number of tasks, after one was decided. */
  refresh(): Promise<void> {
    return this.refreshing.renew();
  }

  async loadMore(): Promise<void> {
    if (this.isLoadingMore) return;
    this.maxCount += pageSize;
    this.isLoadingMore = true;
    await this.load.reload();
    this.isLoadingMore = false;
  }

  private async loadTasks(account: TimeAccount): Promise<ShownTasks> {
    const { maxCount } = this;
    const [{ taskList: tasks = [], totalCount }, preference = {}, access, locks = {}] =
      await Promise.all([
        tasksOf(account, this.name, maxCount),
        account.preference().catch(logAndSwallow('Tasks stand in the order of the service.')),
        account.access(),
        account.user().catch(logAndSwallow('Which time cards are locked is not known.')),
      ]);
    const canEditLocked = rightsIn(access).section('CAN_EDIT_LOCKED_TIMECARDS').edit;
    const surroundings = { today: today(), locks, canEditLocked };
    const rows = tasks.flatMap((task) => rowOf(task, surroundings) ?? []);
    return {
      rows: this.name === 'actionItems' ? sortTaskRows(rows, preference) : rows,
      total: totalCount ?? tasks.length,
      hasMore: tasks.length >= maxCount && tasks.length < (totalCount ?? Number.POSITIVE_INFINITY),
    };
  }
}
