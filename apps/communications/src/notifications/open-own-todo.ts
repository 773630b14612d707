import { translator } from '@vandrel/framework/locale';
import { measureStep } from '../inbox/analytics';
import type { Communication } from '../inbox/communication';
import { ownInbox } from '../inbox/own-communications';
import type { Key } from '../texts/en';
import { ensureDone } from '../todos/mark-done';
import { showTodo } from '../todos/todo-dialog';

const textOf = translator<Key>();

/**
 * Opens a to-do of the user, who can mark it as done. `caid` is the company whose inbox shows it.
 */
export function openOwnTodo(
  todo: Communication,
  caid: string | undefined,
  onDone?: () => void,
): void {
  const { id, title, description, dueDate, doneDate, recipient, assignedBy, completedBy } = todo;
  const loadTodo = () => ownInbox.findCommunication(id, recipient?.caids?.[0] ?? caid);
  const isOpen = async () => {
    const current = await loadTodo();
    return current?.doneDate === undefined;
  };
  showTodo({
    todo: {
      id,
      title,
      description,
      dueDate,
      doneDate,
      assignedTo: recipient,
      assignedBy,
      completedBy,
    },
    notice: textOf('todos.marked', title),
    async finish() {
      const finishing = measureStep('finishTodo', () => ownInbox.mark(todo, 'DONE'));
      await ensureDone(finishing, isOpen);
      onDone?.();
    },
    async findCompleter() {
      const current = await loadTodo();
      return current?.completedBy;
    },
  });
}
