import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { httpStatusOf } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { toast } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import { assignedTodoService } from '../client';
import { type AssignedTodo, type TodoPerson, todoAddressParams } from '../records';
import type { Key } from '../texts/en';
import { sayAlreadyDone } from '../todos/mark-done';
import { loadUnfinishedTodos } from './reads';

interface DeletedTodo {
  person: TodoPerson;
  todo: AssignedTodo;
}

export const askToDeleteTodo = (data: DeletedTodo) =>
  void openDialog(DeleteDialog, data, { variant: 'danger', width: 480 });

function deletion({ data: { person, todo }, hide }: DialogProps<DeletedTodo>) {
  const { id, title } = todo;
  const messagesId = `delete-${id}`;
  const isThere = async () => {
    const unfinishedTodos = await loadUnfinishedTodos(person);
    return unfinishedTodos.some((one) => one.id === id);
  };
  const deleting = new Action(
    async () => {
      try {
        const request = assignedTodoService.remove(todoAddressParams(todo, person), {});
        await ensureDeleted(request, isThere);
      } catch (error) {
        if (httpStatusOf(error) !== 409) throw error;
        hide();
        sayAlreadyDone('todos.notDeleted', 'todos.notDeletedText', 'FailureDialog.Root');
        return;
      }
      hide();
      await toast('todos.deleted');
    },
    { id: messagesId, about: title },
  );
  return { messagesId, deleting };
}

const DeleteDialog = observer(function DeleteDialog(props: DialogProps<DeletedTodo>) {
  const text = useText<Key>();
  const { messagesId, deleting } = useController(() => deletion(props));
  return (
    <DialogFrame
      title="todos.deleteTitle"
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => props.cancel()} />
          <QelButton
            kind="primary"
            destructive
            text="qel.core.label.delete"
            loading={deleting.isRunning}
            onClick={() => void deleting.run()}
          />
        </>
      }
    >
      <QelMessages id={messagesId} />
      <p>{text('todos.deleteText', props.data.todo.title)}</p>
    </DialogFrame>
  );
});
