import { dayOf } from '@vandrel/core/day';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { type List, list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { tracked } from '@vandrel/framework/tracking';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { runInAction, when } from 'mobx';
import { COMMUNICATIONS_CHANGED } from '../client';
import { type AssignedTodo, nameOf, type TodoPerson } from '../records';
import type { Key } from '../texts/en';
import { dueDay } from '../todos/due-day';
import { DueStatus } from '../todos/due-status';
import { todoIds } from '../todos/ids';
import { loadUnfinishedTodos, pageSize, type TodoPage, todoPageLoader } from './reads';
import { TodoActions } from './todo-actions';

export class TodoLists {
  isExpanded = false;
  isForbidden = false;
  readonly actions: TodoActions;
  readonly unfinished: List<AssignedTodo>;
  readonly completed: List<AssignedTodo>;
  private place: Place | undefined = undefined;

  constructor(
    private readonly person: TodoPerson,
    private readonly start: {
      /** True if the completed to-dos are visible at first. */
      isExpanded: boolean;
      /** The id of a to-do that was just assigned. Its page is opened. */
      assigned?: string;
    },
  ) {
    this.actions = new TodoActions(person);
    this.unfinished = unfinishedTodoList(person, this.actions, ({ recipient, isForbidden }) => {
      this.actions.recipient = recipient;
      this.isForbidden = isForbidden;
    });
    this.completed = completedTodoList(person);
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.isExpanded = keptScreenState(expandedStateName, place) ?? this.start.isExpanded;
    const ends = [...this.unfinished.connect(place), ...this.completed.connect(place)];
    this.turnTo(this.start.assigned);
    return ends;
  }

  assign(): void {
    this.actions.assign((id) => this.turnTo(id));
  }

  /** Opens the page that contains a new to-do. Its place in the list depends on its due day. */
  private turnTo(id: string | undefined): void {
    if (!id) return;
    void tracked(async () => {
      const unfinishedTodos = await loadUnfinishedTodos(this.person);
      const index = unfinishedTodos.findIndex((one) => one.id === id);
      await when(() => this.unfinished.state !== 'loading');
      if (index >= 0) this.unfinished.turnTo(Math.floor(index / pageSize) + 1);
    });
  }

  expand(isExpanded: boolean): void {
    this.isExpanded = isExpanded;
    keepScreenState(expandedStateName, this.place!, isExpanded);
  }
}
const expandedStateName = 'todos.expanded';

function unfinishedTodoList(
  person: TodoPerson,
  actions: TodoActions,
  onLoaded: (found: TodoPage) => void,
) {
  const pages = todoPageLoader(person, { done: false });
  return list<AssignedTodo>()({
    key: ({ id }) => id,
    async load(_company, { page }) {
      const found = await pages(page);
      runInAction(() => onLoaded(found));
      return found;
    },
    columns: {
      title: { text: 'todos.name' },
      due: { text: 'todos.due', value: ({ dueDate }) => dueDay(dueDate), date: 'medium' },
      by: { text: 'todos.assignedBy', value: ({ assignedBy }) => nameOf(assignedBy), phone: false },
      status: { text: 'todos.status', draw: ({ row }) => <DueStatus dueDate={row.dueDate} /> },
      menu: {
        text: 'todos.options',
        hasTools: true,
        draw: ({ row }) => <TodoMenu todo={row} actions={actions} />,
      },
    },
    size: pageSize,
    remember: 'todos.open',
    follows: COMMUNICATIONS_CHANGED,
  });
}

function completedTodoList(person: TodoPerson) {
  const pages = todoPageLoader(person, { done: true });
  return list<AssignedTodo>()({
    key: ({ id }) => id,
    load: (_company, { page }) => pages(page),
    columns: {
      title: { text: 'todos.name' },
      done: { text: 'todos.doneDay', value: ({ doneDate }) => dayOf(doneDate), date: 'medium' },
      by: { text: 'todos.completedBy', value: ({ completedBy }) => nameOf(completedBy) },
    },
    size: pageSize,
    remember: 'todos.completed',
    follows: COMMUNICATIONS_CHANGED,
  });
}

function TodoMenu({ todo, actions }: { todo: AssignedTodo; actions: TodoActions }) {
  const text = useText<Key>();
  const options = () => [
    { text: 'todos.markDone', autoId: todoIds.markDone, onClick: () => actions.finish(todo) },
    { text: 'todos.editShort', autoId: todoIds.edit, onClick: () => actions.edit(todo) },
    { text: 'qel.core.label.delete', autoId: todoIds.remove, onClick: () => actions.remove(todo) },
  ];
  return <QelRowMenu label={text('todos.optionsOf', todo.title)} options={options} />;
}
