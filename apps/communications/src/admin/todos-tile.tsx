import '../todos/todos.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { type TileProps, useTile } from '@vandrel/framework/tile';
import { assignedTodoService, COMMUNICATIONS_CHANGED } from '../client';
import { measureStep } from '../inbox/analytics';
import { todoPersonOf } from '../records';
import type { Key } from '../texts/en';
import { dueDay } from '../todos/due-day';
import { DueStatus } from '../todos/due-status';
import { openTodosPage } from './open-todos';
import { TodoActions } from './todo-actions';

const shownAtOnce = 3;
const id = 'vandrel.app.todos.tile';

/** The tile on a person's dashboard with their open to-dos. */
export function TodoTasksTile({ worker }: TileProps) {
  const text = useText<Key>();
  const dates = useDates();
  const person = todoPersonOf(worker!);
  const found = useTile({
    async load() {
      const answer = await measureStep('loadTodosTile', () =>
        assignedTodoService.find({ ...person, done: false, offset: 0, limit: shownAtOnce }),
      );
      return answer.hasTileDashBoardAccess === false ? undefined : answer;
    },
    follows: COMMUNICATIONS_CHANGED,
  });
  if (!found) return null;
  const { todos, pagination, recipient = {} } = found;
  const total = pagination?.total ?? todos.length;
  const actions = new TodoActions(person, found.recipient);
  const name = standardFormatName(recipient.firstName, recipient.middleName, recipient.lastName);
  const openAll = (assigned?: string) =>
    openTodosPage(name || text('todos.person'), { weid: worker!.weid, assigned });
  return (
    <QelCard
      autoId={`${id}.todos-tile-container`}
      header={
        <span data-testid={`${id}.header-title`}>
          {total > 0 ? text('todos.count', total) : text('todos.title')}
        </span>
      }
      description={
        total === 0 && <span data-testid={`${id}.todos-tile-empty`}>{text('todos.none')}</span>
      }
      headerActions={
        <QelButton
          size="small"
          icon="cross-plus"
          text="todos.assignSave"
          autoId={`${id}.header.add.task.button`}
          onClick={() => actions.assign(openAll)}
        />
      }
      actions={
        <QelButton
          kind="tertiary"
          text="todos.all"
          autoId={`${id}.footer-view-all-button`}
          onClick={() => openAll()}
        />
      }
    >
      {todos.length > 0 && (
        <QelCardList autoId={`${id}.todos-tile-list`}>
          {todos.slice(0, shownAtOnce).map((todo) => (
            <QelRow key={todo.id} onOpen={() => actions.show(todo)}>
              <span className="todos-name">{todo.title}</span>
              <DueStatus dueDate={todo.dueDate} />
              <small>{dates.day(dueDay(todo.dueDate))}</small>
            </QelRow>
          ))}
        </QelCardList>
      )}
    </QelCard>
  );
}
