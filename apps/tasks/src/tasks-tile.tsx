import './tasks-tile.css';
import { useController } from '@vandrel/framework/controller';
import { type CustomDashboard, useCustomDashboard } from '@vandrel/framework/dashboard-tiles';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { sortBy } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { isOverdue, useDay } from './day';
import type { Task } from './remote';
import { TaskService } from './task-service';
import type { Key } from './texts/en';

const shownAtOnce = 3;

/** What a company has to see to next. */
export class TasksTileController {
  open: readonly Task[] = [];

  constructor(
    private readonly dashboard: CustomDashboard | undefined,
    private readonly service = inject(TaskService),
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    const ends = [
      this.dashboard?.attachTileController(this, { id: 'TASKS_TILE', title: 'tasks.title', load: this.load }),
      // The list as it was is better than none.
      this.service.onChange(() => void this.load().catch(() => undefined)),
    ];
    return () => {
      for (const end of ends) end?.();
    };
  }

  get next(): readonly Task[] {
    return this.open.slice(0, shownAtOnce);
  }

  async load() {
    const tasks = await this.service.open();
    runInAction(() => {
      this.open = sortBy(
        tasks.filter((task) => !task.done),
        ['due'],
      );
    });
  }

  showAll() {
    inject(GlobalStateService)
      .setState({ app: 'TASKS' })
      .catch(() => undefined);
  }
}

export const TasksTile = observer(function TasksTile() {
  const text = useText<Key>();
  const day = useDay();
  const dashboard = useCustomDashboard();
  const { open, next, showAll } = useController(() => new TasksTileController(dashboard));
  const all = (
    <ZrtButton data-variant="tertiary" onClick={showAll}>
      {text('tasks.all')}
    </ZrtButton>
  );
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
              <ZrtStatus data-variant="danger">{text('tasks.overdue')}</ZrtStatus>
            ) : (
              <small>{text('tasks.due', day(task.due))}</small>
            )}
          </li>
        ))}
      </ul>
    </QelCard>
  );
});
