import { useController } from '@vandrel/framework/controller';
import { type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { SubappManager } from '@vandrel/framework/subapps';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { readTasks, type Task } from './remote';
import type { Key } from './texts/en';

export class TaskListController {
  tasks: Task[] = [];
  state: 'loading' | 'ready' | 'failed' = 'loading';
  private caid = '';

  constructor(private readonly read = readTasks()) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    return inject(SubappManager).registerSubapp(this, {
      id: 'TASKS',
      load: ({ proposed }: StateChange) => {
        this.caid = workingCompany(proposed)?.caid ?? '';
        return this.load();
      },
    });
  }

  async load() {
    this.state = 'loading';
    try {
      const { data } = await this.read({ caid: this.caid });
      runInAction(() => {
        this.tasks = data;
        this.state = 'ready';
      });
    } catch {
      runInAction(() => {
        this.state = 'failed';
      });
    }
  }
}

export const TaskList = observer(function TaskList() {
  const text = useText<Key>();
  const list = useController(() => new TaskListController());
  const day = new Intl.DateTimeFormat(inject(LocaleService).getLocaleId(), { dateStyle: 'medium', timeZone: 'UTC' });
  return (
    <>
      <h1>{text('tasks.title')}</h1>
      {list.state === 'failed' && (
        <p role="alert">
          {text('tasks.failed')} <ZrtButton onClick={list.load}>{text('tasks.retry')}</ZrtButton>
        </p>
      )}
      {list.state === 'ready' && list.tasks.length === 0 && <p>{text('tasks.empty')}</p>}
      <ul aria-busy={list.state === 'loading'}>
        {list.tasks.map((task) => (
          <li key={task.id}>
            {task.title} <small>{text('tasks.due', day.format(new Date(task.due)))}</small>
          </li>
        ))}
      </ul>
    </>
  );
});
