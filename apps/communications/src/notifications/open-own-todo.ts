import { textBy } from '@vandrel/framework/locale';
import type { Communication } from '../inbox/communication';
import { ownInbox } from '../inbox/own-communications';
import { measuredAs } from '../inbox/reports';
import type { Key } from '../texts/en';
import { surelyDone } from '../todos/mark-done';
import { showTodo } from '../todos/todo-dialog';

const textOf = textBy<Key>();

/** Shows one that the user has to do, and lets them mark it as done. `caid` is the company in which they see it. */
export function openOwnTodo(todo: Communication, caid: string | undefined, onDone?: () => void): void {
  const { id, title, description, dueDate, doneDate, recipient, assignedBy, completedBy } = todo;
  const now = () => ownInbox.one(id, recipient?.caids?.[0] ?? caid);
  showTodo({
    todo: { id, title, description, dueDate, doneDate, assignedTo: recipient, assignedBy, completedBy },
    notice: textOf('todos.marked', title),
    finish: async () => {
      await surelyDone(
        measuredAs('finishTodo', () => ownInbox.mark(todo, 'DONE')),
        async () => (await now())?.doneDate === undefined,
      );
      onDone?.();
    },
    completer: async () => (await now())?.completedBy,
  });
}
