import './tasks.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { TileHost } from '@vandrel/framework/kit/tile-host';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { useSubapp } from '@vandrel/framework/subapps';
import { sortBy } from 'es-toolkit';
import { openTask } from './open-task';
import { isOverdue, TASKS, type Task, taskService } from './remote';

const taskList = () =>
  list<Task>()({
    key: ({ id = '' }) => id,
    // What is open first, by day; what is done last.
    load: async ({ caid }) => sortBy(await taskService.all({ caid }), ['done', 'due']),
    columns: {
      title: { text: 'tasks.field.title', sort: 'asc' },
      due: { text: 'tasks.field.due', date: 'medium', sort: 'asc' },
      assignee: { text: 'tasks.field.assignee', value: ({ assignee }) => assignee?.name, sort: 'asc' },
      status: { text: 'tasks.status', draw: Status },
    },
    follows: TASKS,
  });

export function TaskList() {
  useSubapp();
  const tasks = useController(taskList);
  return (
    <>
      <QelUnifiedHeader titleKey="tasks.title" actions={<QelButton kind="primary" text="tasks.add" onClick={() => openTask()} />} />
      <div className="tasks-tiles">
        <TileHost />
      </div>
      <QelList
        list={tasks}
        label="tasks.title"
        onOpen={openTask}
        empty={<QelEmptyStateMessage title="tasks.emptyTitle" description="tasks.emptyText" />}
      />
    </>
  );
}

function Status({ row }: { row: Task }) {
  if (row.done) return <QelStatusIndicator statusType="SUCCESS" text="tasks.done" />;
  return isOverdue(row) && <QelStatusIndicator statusType="ERROR" text="tasks.overdue" />;
}
