import { type Day, earliest } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { statusOf } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { observer } from 'mobx-react-lite';
import { assignedTodos } from '../client';
import type { AssignedTodo, Recipient, TodoDraft, Worker } from '../records';
import type { Key } from '../texts/en';
import { dueDay, dueMoment } from '../todos/due-day';
import { tellDone } from '../todos/mark-done';
import { PersonLine } from '../todos/person-line';
import { allOpen } from './reads';

interface TodoForm {
  title: string;
  description: string;
  due: Day;
  notifyOnCompletion: boolean;
}

export interface EditedTodo {
  worker: Worker;
  recipient?: Recipient;
  /** Without one, a new one. */
  todo?: AssignedTodo;
  onDelete?(): void;
  /** `id`: of a new one. */
  onSaved?(id?: string): void;
}

export const editTodo = (data: EditedTodo) => void openDialog(TodoFormDialog, data, { width: 560, showClose: true });

const draftOf = ({ title, description, due, notifyOnCompletion }: TodoForm): TodoDraft => ({
  title: title.trim(),
  description: description.trim(),
  dueDate: dueMoment(due),
  notifyOnCompletion,
});

const formOf = ({ title = '', description = '', dueDate, notifyOnCompletion = false }: Partial<AssignedTodo>): TodoForm => ({
  title,
  description,
  due: dueDay(dueDate),
  notifyOnCompletion,
});

function change({ caid, ueid, weid }: Worker, { id, notifyOnCompletion }: Pick<AssignedTodo, 'id' | 'notifyOnCompletion'>, form: TodoForm) {
  const draft: Partial<TodoDraft> = draftOf(form);
  // Not every service says whether there will be an email: an empty box then means nothing.
  if (notifyOnCompletion === undefined && !draft.notifyOnCompletion) delete draft.notifyOnCompletion;
  return assignedTodos.edit({ id, caid, ueid, weid }, draft);
}

const assignment = (worker: Worker) =>
  new WrittenOnce<TodoForm, (Pick<AssignedTodo, 'id'> & Partial<AssignedTodo>) | undefined>({
    async create(form, requestId) {
      const { notifyOnCompletion, ...commContent } = draftOf(form);
      const { caid, ueid, weid } = worker;
      const recipient = { ueid, weid, caids: [caid] };
      const todo = {
        mode: 'PERSONAL',
        forAllUsers: false,
        commType: 'TODO',
        commContent,
        notifyOnCompletion,
        recipient,
      } as const;
      return assignedTodos.assign({ requestId }, todo);
    },
    find: () => allOpen(worker),
    isIt({ title, description = '', dueDate }, form) {
      const draft = draftOf(form);
      return title === draft.title && description === draft.description && dueDay(dueDate) === form.due;
    },
    async change(stored, form) {
      await change(worker, { id: stored.id, notifyOnCompletion: true }, form);
      return stored;
    },
  });

function todoForm({ data: { worker, todo, onSaved }, hide }: DialogProps<EditedTodo>) {
  const added = assignment(worker);
  return new EditForm<TodoForm, Key | undefined>({
    start: formOf(todo ?? {}),
    now: async () => {
      const present = todo && (await allOpen(worker)).find(({ id }) => id === todo.id);
      return present && formOf(present);
    },
    async save(form) {
      let id: string | undefined;
      try {
        if (todo) await change(worker, todo, form);
        else id = (await added.save(form))?.id;
      } catch (error) {
        if (!todo || statusOf(error) !== 409) throw error;
        hide();
        tellDone('todos.notSaved', 'todos.notSavedText', 'FailureDialog.Root');
        return undefined;
      }
      hide();
      onSaved?.(id);
      return todo ? 'todos.saved' : 'todos.assigned';
    },
    toast: (said) => said,
    about: todo?.title,
  });
}

const TodoFormDialog = observer(function TodoFormDialog(props: DialogProps<EditedTodo>) {
  const { recipient, todo, onDelete } = props.data;
  const text = useText<Key>();
  const edit = useController(() => todoForm(props));
  const remove = () => {
    props.hide();
    onDelete?.();
  };
  return (
    <EditDialog
      edit={edit}
      title={todo ? 'todos.edit' : 'todos.assign'}
      save={todo ? undefined : 'todos.assignSave'}
      onCancel={props.leave}
      actions={
        onDelete && <QelButton kind="tertiary" destructive text="qel.core.label.delete" disabled={edit.isSending} onClick={remove} />
      }
    >
      {() => (
        <div className="todos-form">
          {recipient && (
            <div data-testid="AvatarAssignmentInfo.AssignTo">
              <small data-testid="AvatarAssignmentInfo.Caption">{text('todos.assignedTo')}</small>
              <PersonLine person={recipient} autoId="AvatarAssignmentInfo.Description" />
            </div>
          )}
          <QelField {...edit.field('title')} label="todos.name" required error="todos.nameMissing" />
          <QelField {...edit.field('description')} rows={4} label="todos.description" />
          <DayField {...edit.field('due')} min={earliest(todo && formOf(todo).due)} label="todos.due" required />
          <QelCheck {...edit.field('notifyOnCompletion')} label="todos.notify" />
        </div>
      )}
    </EditDialog>
  );
});
