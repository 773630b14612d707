import { useController } from '@vandrel/framework/controller';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { hubAnalytics } from './hub-analytics';
import { HubCard } from './hub-card';
import { hubLoad } from './hub-load';
import { type TaskListName, taskLists, tasksOf } from './tasks';
import type { Key } from './texts/en';

async function countTasks(account: TimeAccount) {
  // Only how many there are is wanted.
  const [approvals, actionItems] = await Promise.all([tasksOf(account, 'approvals', 1), tasksOf(account, 'actionItems', 1)]);
  return { account, approvals: approvals.totalCount, actionItems: actionItems.totalCount };
}

export function TasksCard() {
  const text = useText<Key>();
  const { load } = useController(() => hubLoad(countTasks));
  const open = (list: TaskListName) => {
    const { account, approvals, actionItems } = load.value!;
    hubAnalytics.GoToTasksClicked({ cardName: 'Tasks', approvalItems: approvals, actionItems, linkText: text(taskLists[list].text) });
    const id = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TasksDrawer';
    void inject(DrawerManager).openDrawer(id, 'appDrawer', { account, list });
  };
  return (
    <HubCard name="tasks" autoId="tasks" load={load}>
      {(counts) => (
        <QelRows className="time-hub-figures">
          {(['approvals', 'actionItems'] as const).map((list) => (
            <QelRow key={list} onOpen={counts[list] > 0 ? () => open(list) : undefined}>
              <span>{text(taskLists[list].text)}</span>
              <strong>{counts[list]}</strong>
            </QelRow>
          ))}
        </QelRows>
      )}
    </HubCard>
  );
}
