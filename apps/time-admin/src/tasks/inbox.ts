import { DrawerManager, openDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { when } from 'mobx';
import { type AdminTaskRow, colorOf, taskDrawerIdOf } from './rows';
import { taskAnalytics } from './task-analytics';
import type { TaskDrawerContext } from './task-context';
import { TaskList } from './task-list';

export const rowIds = { approvals: 'approval.task.', actionItems: 'action.item.' } as const;

/** All tasks that wait for an administrator: requests to approve, and problems to look into. */
export class Inbox {
  readonly approvals = new TaskList('approvals');
  readonly actionItems = new TaskList('actionItems');
  private refreshing: Promise<unknown> = Promise.resolve();

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    return [this.approvals.start(company), this.actionItems.start(company)];
  }

  /** True only after both lists have loaded. */
  get isEmpty(): boolean {
    return [this.approvals, this.actionItems].every(
      ({ load, total }) => load.value !== undefined && total === 0,
    );
  }
  private get counts() {
    const { approvals, actionItems } = this;
    return {
      totalApprovals: approvals.total,
      totalActionItems: actionItems.total,
      taskListTotal: approvals.count + actionItems.count,
    };
  }

  openDrawer(list: TaskList, row: AdminTaskRow, scrollIndex: number): void {
    const context: TaskDrawerContext = {
      taskData: row,
      ...this.counts,
      typeOfTask: row.TaskType,
      colorOfRequest: colorOf(row),
      isTimeCardLockedOrClosed: row.isTimeCardLockedOrClosed,
      gridRefreshFunction: this.gridRefresh,
      scrollNearFunction: (index) => void this.scrollToNearestId(list, index),
      scrollIndex,
    };
    openDrawer(taskDrawerIdOf(row.TaskType), context);
  }

  async loadMore(list: TaskList): Promise<void> {
    const { count } = list;
    const { totalApprovals, totalActionItems, taskListTotal } = this.counts;
    await list.loadMore();
    if (list.count > count)
      taskAnalytics.loadMore({
        ...this.counts,
        moreTasksLoaded: list.count - count,
        isApproval: list === this.approvals,
        countOfItemsInList: totalApprovals + totalActionItems,
        taskListTotal,
      });
  }

  private gridRefresh(): void {
    this.refreshing = Promise.all([this.approvals.refresh(), this.actionItems.refresh()]);
  }

  /**
   * After a task is settled, moves the focus to the next one, which is now in the same position.
   */
  private async scrollToNearestId(list: TaskList, index: number) {
    const drawers = inject(DrawerManager);
    await when(() => !drawers.isOpen);
    await this.refreshing;
    // By the next frame, the rows are drawn, and the closed drawer has returned the focus.
    requestAnimationFrame(() => {
      const next = document.querySelector<HTMLElement>(
        `[data-vndlautoid="${rowIds[list.name]}${Math.min(index, list.count - 1)}"]`,
      );
      if (!drawers.isOpen) next?.focus();
    });
  }
}
