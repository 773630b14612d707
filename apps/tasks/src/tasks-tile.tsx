import './tasks-tile.css';
import { daysBetween, today } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelRows } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { sortBy } from 'es-toolkit';
import { openTask } from './open-task';
import { TASKS, type Task, taskService } from './remote';
import type { Key } from './texts/en';

const shownAtOnce = 3;
// The stage says itself why it stays as it is.
const showAll = () => void inject(GlobalStateService).setState({ app: 'TASKS' }).catch(logAndSwallow('The tasks were not opened.'));

/** It stands out when it is there, or nearly. */
function DueDate({ task: { due } }: { task: Task }) {
  const text = useText<Key>();
  const dates = useDates();
  const days = daysBetween(today(), due);
  if (days < 0) return <QelStatusIndicator statusType="ERROR" text={text('tasks.overdue')} />;
  if (days < 2) return <QelStatusIndicator statusType="WARNING" text={text(days === 0 ? 'tasks.dueToday' : 'tasks.dueTomorrow')} />;
  return <small>{text('tasks.due', dates.day(due))}</small>;
}

/** What a company has to see to next. */
export function TasksTile() {
  const text = useText<Key>();
  const tasks = useTile({
    load: ({ caid }) => taskService.all({ caid }),
    follows: TASKS,
  });
  if (!tasks) return null;
  const open = sortBy(tasks, ['due']).filter((task) => !task.done);
  return (
    <QelCard
      header={text('tasks.title')}
      description={text(open.length > 0 ? 'tasks.open' : 'tasks.emptyTitle', open.length)}
      actions={<QelButton kind="tertiary" text={text('tasks.all')} onClick={showAll} />}
    >
      <QelRows>
        {open.slice(0, shownAtOnce).map((task) => (
          <li key={task.id}>
            <QelButton kind="tertiary" size="small" className="tasks-tile-title" onClick={() => openTask(task)}>
              {task.title}
            </QelButton>
            <DueDate task={task} />
          </li>
        ))}
      </QelRows>
    </QelCard>
  );
}
