import { Action } from '@vandrel/framework/action';
import { translator } from '@vandrel/framework/locale';
import { memoize } from 'es-toolkit';
import { assignedTodoService } from '../client';
import { type AssignedTodo, type Recipient, type TodoPerson, todoAddressParams } from '../records';
import type { Key } from '../texts/en';
import { ensureDone, type MarkDoneOptions, markDone } from '../todos/mark-done';
import { showTodo } from '../todos/todo-dialog';
import { askToDeleteTodo } from './delete-dialog';
import { loadUnfinishedTodos } from './reads';
import { openTodoForm } from './todo-form';

const textOf = translator<Key>();

/**
 * What an administrator can do with the to-dos of one person. The lists update themselves after
 * each change.
 */
export class TodoActions {
  /** One action for each to-do id, so that a slow request doesn't block the others. */
  private readonly marking = memoize(
    (_id: string) => new Action((todo: AssignedTodo) => markDone(this.markingOf(todo))),
  );

  constructor(
    private readonly person: TodoPerson,
    /** The person's name and picture, as the service returns them. */
    public recipient?: Recipient,
  ) {}

  assign(onSaved?: (id?: string) => void): void {
    openTodoForm({ person: this.person, recipient: this.recipient, onSaved });
  }
  readonly show = (todo: AssignedTodo): void =>
    showTodo({ todo, ...this.markingOf(todo), onEdit: () => this.edit(todo) });
  edit(todo: AssignedTodo): void {
    const { person } = this;
    openTodoForm({ person, recipient: todo.assignedTo, todo, onDelete: () => this.remove(todo) });
  }
  remove(todo: AssignedTodo): void {
    askToDeleteTodo({ person: this.person, todo });
  }
  finish(todo: AssignedTodo): Promise<void> {
    return this.marking(todo.id).run(todo);
  }

  private markingOf(todo: AssignedTodo): MarkDoneOptions {
    const { id, title } = todo;
    const isOpen = async () => {
      const unfinishedTodos = await loadUnfinishedTodos(this.person);
      return unfinishedTodos.some((one) => one.id === id);
    };
    return {
      id,
      finish: () =>
        ensureDone(assignedTodoService.finish(todoAddressParams(todo, this.person), {}), isOpen),
      notice: textOf('todos.marked', title),
    };
  }
}
