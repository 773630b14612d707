import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { isOverdue, useDay } from './day';
import type { Task } from './remote';
import { TaskListController } from './task-list-controller';
import type { Key } from './texts/en';

export function TaskList() {
  const text = useText<Key>();
  const list = useController(() => new TaskListController());
  const add = <QelButton kind="primary" text={text('tasks.add')} onClick={() => list.open()} />;
  return (
    <>
      <QelUnifiedHeader titleKey={text('tasks.title')} actions={add} className="tasks-header" />
      <QelLoad load={list.tasks}>
        {(tasks) =>
          tasks.length === 0 ? (
            <QelEmptyStateMessage title={text('tasks.emptyTitle')} description={text('tasks.emptyText')} />
          ) : (
            <ul className="tasks-list">
              {tasks.map((task) => (
                <TaskRow key={task.id} task={task} onOpen={() => list.open(task)} />
              ))}
            </ul>
          )
        }
      </QelLoad>
    </>
  );
}

function TaskRow({ task, onOpen }: { task: Task; onOpen(): void }) {
  const text = useText<Key>();
  const day = useDay();
  return (
    <li>
      <button type="button" onClick={onOpen}>
        <span className="tasks-title">{task.title}</span>
        <span className="tasks-detail">
          {text('tasks.due', day(task.due))} · {task.assignee?.name ?? text('tasks.nobody')}
        </span>
        {isOverdue(task) && <QelStatusIndicator statusType="ERROR" text={text('tasks.overdue')} />}
        {task.done && <QelStatusIndicator statusType="SUCCESS" text={text('tasks.done')} />}
      </button>
    </li>
  );
}
