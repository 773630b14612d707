import { DrawerManager } from '@vandrel/framework/drawers';
import { workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { SubappManager } from '@vandrel/framework/subapps';
import { sortBy } from 'es-toolkit';
import type { Task } from './remote';
import { TaskService } from './task-service';

/** The list knows its tasks and what can be done with them; how it looks is the view's business. */
export class TaskListController {
  /** What is open first, by day; what is done last. */
  readonly tasks = new Load(async (caid: string) => sortBy(await this.service.tasks(caid), ['done', 'due']));

  constructor(
    private readonly service = inject(TaskService),
    private readonly drawers = inject(DrawerManager),
  ) {}

  connect() {
    return [
      inject(SubappManager).registerSubapp(this, {
        id: 'TASKS',
        // The change that brings the application has not been settled yet: it knows the company.
        load: ({ proposed }) => this.tasks.run(workingCompany(proposed)?.caid ?? ''),
      }),
      this.service.onChange(this.tasks.again),
      this.tasks.end,
    ];
  }

  open(task?: Task) {
    void this.drawers.openDrawer('vandrel.app.tasks.drawer.task', 'appDrawer', { task });
  }
}
