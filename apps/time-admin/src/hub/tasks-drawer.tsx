import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRows } from '@vandrel/framework/kit/rows';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import type { AdminTask } from '@vandrel/time/operations';
import { observer } from 'mobx-react-lite';
import type { Key as BoardKey } from '../status-board/texts/en';
import { describe, type TaskListName, taskLists, tasksOf } from './tasks';
import type { Key } from './texts/en';

export interface TasksContext {
  account: TimeAccount;
  list: TaskListName;
}

/** What waits for an administrator, and until when. */
export const TasksDrawer = observer(function TasksDrawer() {
  const text = useText<Key>();
  const { context } = useController(() => new DrawerBase<TasksContext>());
  return <DrawerFrame title={context && text(taskLists[context.list].text)}>{context && <Tasks {...context} />}</DrawerFrame>;
});

const shownAtOnce = 50;

function Tasks({ account, list }: TasksContext) {
  const text = useText<Key | BoardKey>();
  const { load } = useController(() => loadOnce(() => tasksOf(account, list, shownAtOnce)));
  return (
    <QelLoad load={load} header="vandrel.app.time.admin.hub.tasks.failed">
      {({ taskList, totalCount }) =>
        taskList.length === 0 ? (
          <QelEmptyStateMessage title="vandrel.app.time.admin.hub.tasks.none" />
        ) : (
          <>
            <QelRows>
              {taskList.map((task, at) => (
                <Task key={at} task={task} />
              ))}
            </QelRows>
            {totalCount > taskList.length && (
              <p className="time-hub-more">{text('vandrel.app.time.admin.more', totalCount - taskList.length)}</p>
            )}
          </>
        )
      }
    </QelLoad>
  );
}

function Task({ task }: { task: AdminTask }) {
  const text = useText();
  const dates = useDates();
  const { person, kind, days } = describe(task);
  const about = [person && text(kind), days && dates.period(days)].filter(Boolean).join(' · ');
  return (
    <li>
      <span>
        {person ?? text(kind)}
        {about && (
          <>
            <br />
            <small>{about}</small>
          </>
        )}
      </span>
      <small>{text('vandrel.app.time.admin.hub.tasks.due' satisfies Key, dates.day(task.expirationDate, 'shortWeekday'))}</small>
    </li>
  );
}
