import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { observer } from 'mobx-react-lite';
import { isOverdue, useDay } from './day';
import type { Task } from './remote';
import { listDisplay, TaskListController } from './task-list-controller';
import type { Key } from './texts/en';

export const TaskList = observer(function TaskList() {
  const text = useText<Key>();
  const list = useController(() => new TaskListController());
  return (
    <>
      <header className="tasks-header">
        <h1>{text('tasks.title')}</h1>
        <ZrtButton data-variant="primary" onClick={() => list.open()}>
          {text('tasks.add')}
        </ZrtButton>
      </header>
      <QelReusableError id={listDisplay} onRetry={list.load}>
        {!list.tasks && <ZrtSkeletalLoader />}
        {list.tasks?.length === 0 && (
          <div className="tasks-empty">
            <h2>{text('tasks.emptyTitle')}</h2>
            <p>{text('tasks.emptyText')}</p>
          </div>
        )}
        {list.sorted.length > 0 && (
          <ul className="tasks-list">
            {list.sorted.map((task) => (
              <TaskRow key={task.id} task={task} list={list} />
            ))}
          </ul>
        )}
      </QelReusableError>
    </>
  );
});

const TaskRow = observer(function TaskRow({ task, list }: { task: Task; list: TaskListController }) {
  const text = useText<Key>();
  const day = useDay();
  return (
    <li>
      <button type="button" onClick={() => list.open(task)}>
        <span className="tasks-title">{task.title}</span>
        <span className="tasks-detail">
          {text('tasks.due', day(task.due))} · {task.assignee?.name ?? text('tasks.nobody')}
        </span>
        {isOverdue(task) && <ZrtStatus data-variant="danger">{text('tasks.overdue')}</ZrtStatus>}
        {task.done && <ZrtStatus data-variant="affirmative">{text('tasks.done')}</ZrtStatus>}
      </button>
    </li>
  );
});
