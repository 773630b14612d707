import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { hubLoad } from './hub-load';
import type { Key } from './texts/en';

async function countTasks(account: TimeAccount) {
  // Only how many there are is wanted.
  const params = { ueid: account.userGuid, take: 1 };
  const [approvals, actionItems] = await Promise.all([
    account.call('ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER', params),
    account.call('ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER', params),
  ]);
  return { approvals: approvals.totalCount, actionItems: actionItems.totalCount };
}

export function TasksCard() {
  const text = useText<Key>();
  const { load } = useController(() => hubLoad(countTasks));
  return (
    <QelCard autoId="vandrel.app.time.admin.hub.tasks" header={text('vandrel.app.time.admin.hub.tasks.title')}>
      <QelLoad load={load} header="vandrel.app.time.admin.hub.tasks.failed">
        {({ approvals, actionItems }) => (
          <QelRows className="time-hub-figures">
            <li>
              <span>{text('vandrel.app.time.admin.hub.tasks.approvals')}</span>
              <strong>{approvals}</strong>
            </li>
            <li>
              <span>{text('vandrel.app.time.admin.hub.tasks.actionItems')}</span>
              <strong>{actionItems}</strong>
            </li>
          </QelRows>
        )}
      </QelLoad>
    </QelCard>
  );
}
