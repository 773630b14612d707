import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { DrawerManager } from '@vandrel/framework/drawers';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { SubappManager } from '@vandrel/framework/subapps';
import { sortBy } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import type { Task } from './remote';
import { TaskService } from './task-service';

export const listDisplay = 'vandrel.app.tasks.list';

/** The list knows its tasks and what can be done with them; how it looks is the view's business. */
export class TaskListController {
  tasks: readonly Task[] | undefined = undefined;
  private caid = '';
  private readonly loads = latest(() => this.caid);

  constructor(
    private readonly service = inject(TaskService),
    private readonly drawers = inject(DrawerManager),
  ) {
    makeAutoObservable<this, 'loads'>(this, { loads: false }, { autoBind: true, deep: false });
  }

  connect() {
    const ends = [
      this.service.onChange(this.load),
      inject(SubappManager).registerSubapp(this, {
        id: 'TASKS',
        load: ({ proposed }: StateChange) => {
          this.caid = workingCompany(proposed)?.caid ?? '';
          return this.load();
        },
      }),
      this.loads.end,
    ];
    return () => {
      for (const end of ends) end();
    };
  }

  /** What is open first, by day; what is done last. */
  get sorted(): readonly Task[] {
    return sortBy([...(this.tasks ?? [])], ['done', 'due']);
  }

  async load() {
    try {
      const tasks = await this.loads.take(this.service.open(this.caid));
      if (tasks === OVERTAKEN) return;
      runInAction(() => {
        this.tasks = tasks;
      });
    } catch (error) {
      inject(ErrorHandler).createErrorHandler(listDisplay)(error);
    }
  }

  open(task?: Task) {
    void this.drawers.openDrawer('vandrel.app.tasks.drawer.task', 'appDrawer', { task });
  }
}
