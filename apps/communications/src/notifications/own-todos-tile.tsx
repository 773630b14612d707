import '../todos/todos.css';
import { inboxOf } from '@vandrel/framework/application-constants';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import { COMMUNICATIONS } from '../client';
import { audienceOf, ownInbox } from '../inbox/own-communications';
import { measuredAs } from '../inbox/reports';
import type { Key } from '../texts/en';
import { dueDay } from '../todos/due-day';
import { DueStatus } from '../todos/due-status';
import { filters, sorted } from './filters';
import { openOwnTodo } from './open-own-todo';

const shownAtOnce = 3;

/** Among all tasks: what others have asked of the user. There is none where nobody has, but it stays once all is done. */
export function OwnTodosTile() {
  const text = useText<Key>();
  const dates = useDates();
  const { company } = usePlace();
  const todos = useTile({
    load: async (place) => {
      const found = await measuredAs('loadTodosTile', () => ownInbox.notifications(audienceOf(place), ['TODO']));
      return sorted(
        found.filter((one) => filters.TODO.selects(one, false)),
        'due',
      );
    },
    waits: (open) => open.length > 0,
    follows: COMMUNICATIONS,
  });
  if (!todos) return null;
  const state = inject(GlobalStateService);
  // The stage says itself why it stays as it is.
  const openAll = () => void state.setState({ app: inboxOf(state.getState()) }).catch(() => undefined);
  return (
    <QelCard
      header={text('todos.title')}
      description={todos.length > 0 ? text('todos.open', todos.length) : text('todos.none')}
      actions={<QelButton kind="tertiary" text={text('notifications.all')} onClick={openAll} />}
    >
      <QelRows>
        {todos.slice(0, shownAtOnce).map((todo) => (
          <QelRow key={todo.id} onOpen={() => openOwnTodo(todo, company?.caid)}>
            <span className="todos-name">{todo.title}</span>
            <DueStatus dueDate={todo.dueDate} />
            <small>{todo.dueDate && text('notifications.due', dates.day(dueDay(todo.dueDate)))}</small>
          </QelRow>
        ))}
      </QelRows>
    </QelCard>
  );
}
