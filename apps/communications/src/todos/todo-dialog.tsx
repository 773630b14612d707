import './todos.css';
import { dayOf } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { nameOf, type Person } from '../records';
import type { Key } from '../texts/en';
import { dueDay } from './due-day';
import { todoIds } from './ids';
import { type MarkDoneOptions, markDone } from './mark-done';
import { PersonLine } from './person-line';

/** For tests and automation. */
const ids = {
  title: 'ViewTodoDialogHeader.Title',
  due: 'ViewTodoDialogHeader.DueDate',
  close: 'ViewTodoDialogHeader.CloseButton',
  body: 'ViewTodoDialogContentBody.Section',
  description: 'ViewTodoDialogContentBody.Description',
  personLabel: 'ViewTodoDialogAssignInfo.Caption',
  person: 'ViewTodoDialogAssignInfo.Description',
  foot: 'ViewTodoDialogContentBody.Footer',
  markDone: 'markAsDone.button',
} as const;

/** A to-do in a dialog, both for the person who has to do it and for their administrator. */
export interface ShownTodo extends Pick<MarkDoneOptions, 'finish' | 'notice'> {
  todo: {
    id: string;
    title?: string;
    description?: string;
    dueDate?: string;
    doneDate?: string;
    assignedTo?: Person;
    assignedBy?: Person;
    completedBy?: Person;
  };
  /** Loads the person who completed the to-do, if the to-do itself doesn't name them. */
  findCompleter?(): Promise<Person | undefined>;
  onEdit?(): void;
}

export const showTodo = (data: ShownTodo) =>
  void openDialog(TodoDialog, data, { width: 560, showClose: true, closeId: ids.close });

function todoView({ data: { todo, finish, notice, findCompleter }, hide }: DialogProps<ShownTodo>) {
  const messagesId = `todo-${todo.id}`;
  const marking = new Action(() => markDone({ id: todo.id, finish, notice, close: hide }), {
    id: messagesId,
    about: todo.title,
  });
  const completion = loadOnce(async () => {
    if (nameOf(todo.completedBy)) return todo.completedBy;
    return todo.doneDate ? findCompleter?.() : undefined;
  });
  return { messagesId, marking, completedBy: completion.load, connect: () => completion.connect() };
}

const TodoDialog = observer(function TodoDialog(props: DialogProps<ShownTodo>) {
  const { todo, onEdit } = props.data;
  const text = useText<Key>();
  const dates = useDates();
  const { messagesId, marking, completedBy } = useController(() => todoView(props));
  const { title = '', description, dueDate, doneDate, assignedTo, assignedBy } = todo;
  const dueText = dates.day(dueDay(dueDate));
  const doneDay = dates.day(dayOf(doneDate));
  const completer = nameOf(completedBy.value);
  const edit = () => {
    props.hide();
    onEdit?.();
  };
  const actions = !doneDate && (
    <span className="todos-foot" data-testid={ids.foot}>
      {onEdit && (
        <QelButton
          text="todos.editShort"
          disabled={marking.isRunning}
          onClick={edit}
          autoId={todoIds.edit}
        />
      )}
      <QelButton
        kind="primary"
        text="todos.markDone"
        loading={marking.isRunning}
        onClick={() => void marking.run()}
        autoId={onEdit ? todoIds.markDone : ids.markDone}
      />
    </span>
  );
  return (
    <DialogFrame title={title && <span data-testid={ids.title}>{title}</span>} actions={actions}>
      <QelMessages id={messagesId} />
      <div className="todos-view" data-testid={ids.body}>
        {description && (
          <p className="todos-description" data-testid={ids.description}>
            {description}
          </p>
        )}
        <Facts>
          <Fact label="todos.due">{dueText && <span data-testid={ids.due}>{dueText}</span>}</Fact>
          <Fact label="todos.assignedTo" labelId={ids.personLabel}>
            {assignedTo && <PersonLine person={assignedTo} autoId={ids.person} />}
          </Fact>
          <Fact label="todos.assignedBy" labelId={ids.personLabel}>
            {nameOf(assignedBy) && <PersonLine person={assignedBy!} autoId={ids.person} />}
          </Fact>
        </Facts>
        {doneDate && (
          <QelStatusIndicator
            statusType="SUCCESS"
            autoId={ids.foot}
            text={
              completer ? text('todos.doneBy', doneDay, completer) : text('todos.doneOn', doneDay)
            }
          />
        )}
      </div>
    </DialogFrame>
  );
});
