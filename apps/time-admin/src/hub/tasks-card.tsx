import { useController } from '@vandrel/framework/controller';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { TimeAccount } from '@vandrel/time/account';
import { type TaskListName, tasksOf } from '../tasks/task-list';
import type { Key as TaskKey } from '../tasks/texts/en';
import { hubAnalytics } from './hub-analytics';
import { HubCard } from './hub-card';
import { hubLoad } from './hub-load';
import type { Key } from './texts/en';

const inbox = 'TAA_ADMIN_TASKS';

async function countTasks(account: TimeAccount) {
  // Loads only one task of each kind, as the card needs only the total.
  const [approvals, actionItems] = await Promise.all([
    tasksOf(account, 'approvals', 1),
    tasksOf(account, 'actionItems', 1),
  ]);
  return { approvals: approvals.totalCount ?? 0, actionItems: actionItems.totalCount ?? 0 };
}

export function TasksCard() {
  const text = useText<Key | TaskKey>();
  const { load } = useController(() => hubLoad(countTasks));
  const open = (list: TaskListName) => {
    hubAnalytics.openTasks(load.value!, text(`vandrel.app.time.admin.hub.tasks.${list}`));
    openAppWithTrail('app.time.shared.title.timeAndAttendance', { app: inbox });
  };
  return (
    <HubCard name="tasks" autoId="tasks" load={load}>
      {(counts) => (
        <QelCardList className="time-hub-figures">
          {(['approvals', 'actionItems'] as const).map((list) => (
            <QelRow
              key={list}
              onOpen={counts[list] > 0 && isAppAvailable(inbox) ? () => open(list) : undefined}
            >
              <span>{text(`vandrel.app.time.admin.hub.tasks.${list}`)}</span>
              <strong>{counts[list]}</strong>
            </QelRow>
          ))}
        </QelCardList>
      )}
    </HubCard>
  );
}
