import { type Day, earliestSelectableDay } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { httpStatusOf } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { QelButton } from '@vandrel/framework/kit/button';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { assignedTodoService } from '../client';
import type { AssignedTodo, Recipient, TodoDraft, TodoPerson } from '../records';
import type { Key } from '../texts/en';
import { dueDay, dueMoment } from '../todos/due-day';
import { sayAlreadyDone } from '../todos/mark-done';
import { PersonLine } from '../todos/person-line';
import { loadUnfinishedTodos } from './reads';

interface TodoForm {
  title: string;
  description: string;
  due: Day;
  notifyOnCompletion: boolean;
}

export interface TodoFormData {
  person: TodoPerson;
  recipient?: Recipient;
  /** The to-do to edit. Missing for a new one. */
  todo?: AssignedTodo;
  onDelete?(): void;
  /** Called after the to-do is saved. `id` is passed for a new to-do only. */
  onSaved?(id?: string): void;
}

export const openTodoForm = (data: TodoFormData) =>
  void openDialog(TodoFormDialog, data, { width: 560, showClose: true });

const draftOf = ({ title, description, due, notifyOnCompletion }: TodoForm): TodoDraft => ({
  title: title.trim(),
  description: description.trim(),
  dueDate: dueMoment(due),
  notifyOnCompletion,
});

const formOf = ({
  title = '',
  description = '',
  dueDate,
  notifyOnCompletion = false,
}: Partial<AssignedTodo>): TodoForm => ({
  title,
  description,
  due: dueDay(dueDate),
  notifyOnCompletion,
});

function saveChange(
  { caid, ueid, weid }: TodoPerson,
  { id, notifyOnCompletion }: Pick<AssignedTodo, 'id' | 'notifyOnCompletion'>,
  form: TodoForm,
) {
  const draft: Partial<TodoDraft> = draftOf(form);
  // Some services don't return this setting. An unchecked box then doesn't mean that the user
  // turned the email off, so it isn't sent.
  if (notifyOnCompletion === undefined && !draft.notifyOnCompletion)
    delete draft.notifyOnCompletion;
  return assignedTodoService.edit({ id, caid, ueid, weid }, draft);
}

const newTodoSave = (person: TodoPerson) =>
  new IdempotentSave<TodoForm, (Pick<AssignedTodo, 'id'> & Partial<AssignedTodo>) | undefined>({
    async create(form, requestId) {
      const { notifyOnCompletion, ...commContent } = draftOf(form);
      const { caid, ueid, weid } = person;
      const recipient = { ueid, weid, caids: [caid] };
      const todo = {
        mode: 'PERSONAL',
        forAllUsers: false,
        commType: 'TODO',
        commContent,
        notifyOnCompletion,
        recipient,
      } as const;
      return assignedTodoService.assign({ requestId }, todo);
    },
    find: () => loadUnfinishedTodos(person),
    isIt({ title, description = '', dueDate }, form) {
      const draft = draftOf(form);
      return (
        title === draft.title && description === draft.description && dueDay(dueDate) === form.due
      );
    },
    async change(stored, form) {
      await saveChange(person, { id: stored.id, notifyOnCompletion: true }, form);
      return stored;
    },
  });

function todoForm({ data: { person, todo, onSaved }, hide }: DialogProps<TodoFormData>) {
  const newTodo = newTodoSave(person);
  return new EditForm<TodoForm, Key | undefined>({
    start: formOf(todo ?? {}),
    async loadCurrent() {
      if (!todo) return undefined;
      const unfinishedTodos = await loadUnfinishedTodos(person);
      const current = unfinishedTodos.find(({ id }) => id === todo.id);
      return current && formOf(current);
    },
    async save(form) {
      let id: string | undefined;
      try {
        if (todo) {
          await saveChange(person, todo, form);
        } else {
          const added = await newTodo.save(form);
          id = added?.id;
        }
      } catch (error) {
        if (!todo || httpStatusOf(error) !== 409) throw error;
        hide();
        sayAlreadyDone('todos.notSaved', 'todos.notSavedText', 'FailureDialog.Root');
        return undefined;
      }
      hide();
      onSaved?.(id);
      return todo ? 'todos.saved' : 'todos.assigned';
    },
    toast: (successText) => successText,
    about: todo?.title,
  });
}

const TodoFormDialog = observer(function TodoFormDialog(props: DialogProps<TodoFormData>) {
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
        onDelete && (
          <QelButton
            kind="tertiary"
            destructive
            text="qel.core.label.delete"
            disabled={edit.isSending}
            onClick={remove}
          />
        )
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
          <QelField
            {...edit.field('title')}
            label="todos.name"
            required
            error="todos.nameMissing"
          />
          <QelField {...edit.field('description')} rows={4} label="todos.description" />
          <DayField
            {...edit.field('due')}
            min={earliestSelectableDay(todo && formOf(todo).due)}
            label="todos.due"
            required
          />
          <QelCheck {...edit.field('notifyOnCompletion')} label="todos.notify" />
        </div>
      )}
    </EditDialog>
  );
});
