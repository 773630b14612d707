import './tasks-tile.css';
import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { useController } from '@vandrel/framework/controller';
import { type CustomDashboard, useCustomDashboard } from '@vandrel/framework/dashboard-tiles';
import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { isOverdue, useDay } from './day';
import type { Task } from './remote';
import { TaskService } from './task-service';
import type { Key } from './texts/en';

const shownAtOnce = 3;

/** What a company has to see to next. */
class TasksTileController {
  open: readonly Task[] = [];
  private readonly loads = latest();

  constructor(
    private readonly dashboard: CustomDashboard | undefined,
    private readonly service = inject(TaskService),
  ) {
    makeAutoObservable<this, 'loads'>(this, { loads: false }, { autoBind: true, deep: false });
  }

  connect() {
    return [
      this.dashboard?.attachTileController(this, { id: 'TASKS_TILE', title: 'tasks.title', load: this.load }),
      this.service.onChange(() => this.load().catch(logAndSwallow('The tile shows the tasks as they were.'))),
      this.loads.end,
    ];
  }

  get next(): readonly Task[] {
    return this.open.slice(0, shownAtOnce);
  }

  /** A failure is the dashboard's to show. */
  async load() {
    const tasks = await this.loads.take(this.service.tasks());
    if (tasks === OVERTAKEN) return;
    const open = tasks.filter((task) => !task.done);
    runInAction(() => {
      this.open = sortBy(open, ['due']);
    });
  }

  showAll() {
    // The stage says itself why it stays as it is.
    inject(GlobalStateService).setState({ app: 'TASKS' }).catch(logAndSwallow('The tasks were not opened.'));
  }
}

export const TasksTile = observer(function TasksTile() {
  const text = useText<Key>();
  const day = useDay();
  const dashboard = useCustomDashboard();
  const { open, next, showAll } = useController(() => new TasksTileController(dashboard));
  const all = <QelButton kind="tertiary" text={text('tasks.all')} onClick={showAll} />;
  return (
    <QelCard
      header={text('tasks.title')}
      description={text(open.length > 0 ? 'tasks.open' : 'tasks.emptyTitle', open.length)}
      actions={all}
    >
      <ul className="tasks-next">
        {next.map((task) => (
          <li key={task.id}>
            <span>{task.title}</span>
            {isOverdue(task) ? (
              <QelStatusIndicator statusType="ERROR" text={text('tasks.overdue')} />
            ) : (
              <small>{text('tasks.due', day(task.due))}</small>
            )}
          </li>
        ))}
      </ul>
    </QelCard>
  );
});
