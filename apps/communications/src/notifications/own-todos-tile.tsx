import '../todos/todos.css';
import { inboxAppOf } from '@vandrel/framework/application-constants';
import { GlobalStateService, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { uniqBy } from 'es-toolkit';
import { COMMUNICATIONS_CHANGED } from '../client';
import { measureStep } from '../inbox/analytics';
import type { Communication } from '../inbox/communication';
import { type InboxScope, inboxScopeOf, ownInbox } from '../inbox/own-communications';
import type { Key } from '../texts/en';
import { dueDay } from '../todos/due-day';
import { DueStatus } from '../todos/due-status';
import { filterRules, sortCommunications } from './filters';
import { openOwnTodo } from './open-own-todo';

const shownAtOnce = 3;
const personalInbox = inboxAppOf({ mode: 'employee' });

/**
 * Returns the inboxes that can hold to-dos for the user. Colleagues assign to-dos to a person as an
 * employee, even if that person is also an administrator.
 */
function scopesIn(company: Parameters<typeof inboxScopeOf>[0]): readonly InboxScope[] {
  const state = inject(GlobalStateService);
  const scope = inboxScopeOf(company);
  const worksThere = state.isAppAvailable(personalInbox, {
    ...state.getComingState(),
    mode: 'employee',
  });
  const hasPersonalInbox = scope.mode === 'ADMIN' && worksThere;
  return hasPersonalInbox ? [scope, { ...scope, mode: 'PERSONAL' }] : [scope];
}

async function openTodosIn(scope: InboxScope): Promise<Communication[]> {
  const todos = await ownInbox.notifications(scope, ['TODO']);
  return todos.filter((todo) => filterRules.TODO.selects(todo));
}

/**
 * The tile on the tasks page with the to-dos that others have assigned to the user. It is hidden if
 * nobody has ever assigned one, but stays when all are done.
 */
export function OwnTodosTile() {
  const text = useText<Key>();
  const dates = useDates();
  const { company } = usePlace();
  const found = useTile({
    load: (tileCompany) =>
      measureStep('loadTodosTile', async () => {
        const lists = await Promise.all(scopesIn(tileCompany).map(openTodosIn));
        const [ofCurrentRole = [], personal = []] = lists;
        const all = uniqBy([...ofCurrentRole, ...personal], ({ id }) => id);
        return { todos: sortCommunications(all, 'due'), hasPersonal: personal.length > 0 };
      }),
    hasTasks: ({ todos }) => todos.length > 0,
    follows: COMMUNICATIONS_CHANGED,
  });
  if (!found) return null;
  const { todos, hasPersonal } = found;
  const openAll = () => openApp(inboxAppOf(inject(GlobalStateService).getState()));
  const openPersonal = () => openAppWithTrail('todos.tasks', { app: personalInbox });
  return (
    <QelCard
      header="todos.title"
      description={todos.length > 0 ? text('todos.open', todos.length) : 'todos.none'}
      actions={
        <>
          {hasPersonal && (
            <QelButton kind="tertiary" text="todos.personal" onClick={openPersonal} />
          )}
          <QelButton kind="tertiary" text="notifications.all" onClick={openAll} />
        </>
      }
    >
      <QelCardList>
        {todos.slice(0, shownAtOnce).map((todo) => (
          <QelRow key={todo.id} onOpen={() => openOwnTodo(todo, company?.caid)}>
            <span className="todos-name">{todo.title}</span>
            <DueStatus dueDate={todo.dueDate} />
            <small>
              {todo.dueDate && text('notifications.due', dates.day(dueDay(todo.dueDate)))}
            </small>
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  );
}
