import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import { workingCompany } from '@vandrel/framework/global-state';
import type { Remover } from '@vandrel/framework/remover';
import { type Person, type Task, taskOperations } from './remote';

const changed = 'vandrel.app.tasks.changed';

/** The tasks of the company that the user works for. */
export class TaskService {
  static readonly registeredName = 'TaskService';
  constructor(private readonly remote = taskOperations) {}

  tasks(caid = this.caid): Promise<Task[]> {
    return this.remote.tasks({ caid });
  }
  people(): Promise<Person[]> {
    return this.remote.people({ caid: this.caid });
  }
  async save(task: Task): Promise<void> {
    await this.remote.save({ caid: this.caid }, task);
    broadcast(changed);
  }
  async remove(task: Task): Promise<void> {
    await this.remote.remove({ caid: this.caid }, task);
    broadcast(changed);
  }

  /** After every change that was made here. */
  onChange(listener: () => unknown): Remover {
    return onBroadcast(changed, listener);
  }

  private get caid() {
    return workingCompany()?.caid ?? '';
  }
}
