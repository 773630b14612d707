import { workingCompany } from '@vandrel/framework/global-state';
import { type Remover, remover } from '@vandrel/framework/remover';
import { type Person, type Task, taskOperations } from './remote';

/** The tasks of the company that the user works for. */
export class TaskService {
  static readonly registeredName = 'TaskService';
  private readonly listeners = new Set<{ changed: () => void }>();

  constructor(private readonly remote = taskOperations()) {}

  async open(caid = this.caid): Promise<Task[]> {
    return (await this.remote.read({ caid })).data;
  }
  async people(): Promise<Person[]> {
    return (await this.remote.readPeople({ caid: this.caid })).data;
  }
  async save(task: Task): Promise<void> {
    await this.remote.save({ caid: this.caid }, task);
    this.tell();
  }
  async remove(task: Task): Promise<void> {
    await this.remote.remove({ caid: this.caid }, task);
    this.tell();
  }

  /** After every change that was made here. */
  onChange(changed: () => void): Remover {
    const listener = { changed };
    this.listeners.add(listener);
    return remover(() => this.listeners.delete(listener));
  }

  private tell() {
    for (const { changed } of this.listeners) changed();
  }
  private get caid() {
    return workingCompany()?.caid ?? '';
  }
}
