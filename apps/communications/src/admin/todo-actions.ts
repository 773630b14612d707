import { Action } from '@vandrel/framework/action';
import { textBy } from '@vandrel/framework/locale';
import { memoize } from 'es-toolkit';
import { assignedTodos } from '../client';
import { type AssignedTodo, placeOf, type Recipient, type Worker } from '../records';
import type { Key } from '../texts/en';
import { type Marking, markDone, surelyDone } from '../todos/mark-done';
import { showTodo } from '../todos/todo-dialog';
import { deleteTodo } from './delete-dialog';
import { allOpen } from './reads';
import { editTodo } from './todo-form';

const textOf = textBy<Key>();

/** What an administrator can do with the to-dos of one person. Lists follow each change by themselves. */
export class TodoActions {
  /** By id: one that takes long keeps nobody from the next. */
  private readonly marking = memoize((_id: string) => new Action((todo: AssignedTodo) => markDone(this.markingOf(todo))));

  constructor(
    private readonly worker: Worker,
    /** As the service names them. */
    public recipient?: Recipient,
  ) {}

  assign(onSaved?: (id?: string) => void): void {
    editTodo({ worker: this.worker, recipient: this.recipient, onSaved });
  }
  readonly show = (todo: AssignedTodo): void => showTodo({ todo, ...this.markingOf(todo), onEdit: () => this.edit(todo) });
  edit(todo: AssignedTodo): void {
    const { worker } = this;
    editTodo({ worker, recipient: todo.assignedTo, todo, onDelete: () => this.remove(todo) });
  }
  remove(todo: AssignedTodo): void {
    deleteTodo({ worker: this.worker, todo });
  }
  finish(todo: AssignedTodo): Promise<void> {
    return this.marking(todo.id).run(todo);
  }

  private markingOf(todo: AssignedTodo): Marking {
    const { id, title } = todo;
    return {
      id,
      finish: () =>
        surelyDone(assignedTodos.finish(placeOf(todo, this.worker), {}), async () =>
          (await allOpen(this.worker)).some((one) => one.id === id),
        ),
      notice: textOf('todos.marked', title),
    };
  }
}
