import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { area, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import type { User } from '@vandrel/sandbox/world';
import { orderBy } from 'es-toolkit';
import type { AssignedTodosAnswer, TodoDraft } from '../src/records';
import type { CommunicationBook, KeptCommunication } from './book';

const administrators: readonly User['kind'][] = ['admin', 'supervisor', 'advisor', 'staff'];

type AreaRequest = SandboxRequest & { todos: CommunicationBook; recipientId: string };

/**
 * Handles a request about one of the company's employees. `canLookAfter` is false if the user may
 * not manage this person.
 */
const forEmployee =
  (
    work: (asked: AreaRequest, canLookAfter: boolean) => unknown,
    ueidOf = ({ parameters }: SandboxRequest): string | undefined => parameters['ueid'],
  ) =>
  (asked: SandboxRequest) => {
    const { world, company, user } = asked;
    const todos = world.book('communications', company);
    const recipientId = todos.recipientIdByUeid(ueidOf(asked)) ?? refuse(404);
    const canLookAfter =
      administrators.includes(user.kind) &&
      user.username !== 'limited' &&
      isInAccessGroup(user, company, todos.personOf(recipientId));
    return work({ ...asked, todos, recipientId }, canLookAfter);
  };

const changeOpenTodo = (
  work: (asked: AreaRequest, todo: KeptCommunication) => unknown,
  ueidOf?: (asked: SandboxRequest) => string | undefined,
) =>
  forEmployee((asked, canLookAfter) => {
    const { todos, recipientId, parameters } = asked;
    if (!canLookAfter) return refuse(403);
    const theirTodos = todos.todosOf(recipientId);
    const todo = theirTodos.find(({ id }) => id === parameters['id']) ?? refuse(404);
    return todos.isDone(todo) ? refuse(409) : work(asked, todo);
  }, ueidOf);

const isDraft = ({ title, description, dueDate }: Partial<TodoDraft> = {}) =>
  Boolean(title?.trim()) &&
  typeof (description ?? '') === 'string' &&
  !Number.isNaN(Date.parse(dueDate ?? ''));
const textsOf = ({ title, description = '', dueDate }: TodoDraft) => ({
  title: title.trim(),
  description: description.trim(),
  dueDate,
});

function findTodos(
  { todos, recipientId, parameters }: AreaRequest,
  canLookAfter: boolean,
): AssignedTodosAnswer {
  if (!canLookAfter) return { todos: [], pagination: { total: 0 }, hasTileDashBoardAccess: false };
  const isDone = parameters['done'] === 'true';
  const theirTodos = todos.todosOf(recipientId);
  const all = theirTodos.filter(
    ({ interactionState }) => Boolean(interactionState.doneDate) === isDone,
  );
  const sorted = isDone
    ? orderBy(all, [({ interactionState }) => interactionState.doneDate], ['desc'])
    : orderBy(all, [({ commContent }) => commContent.dueDate], ['asc']);
  const offset = Number(parameters['offset'] ?? 0);
  const limit = Number(parameters['limit'] ?? sorted.length);
  const page = sorted.slice(offset, offset + limit);
  return {
    todos: page.map((one) => todos.toAssignedTodo(one)),
    pagination: { total: all.length },
    recipient: todos.recipientRecordOf(recipientId),
    hasTileDashBoardAccess: true,
  };
}

const assignTodo = forEmployee(
  (asked, canLookAfter) => {
    const { todos, recipientId, world, user, body, parameters } = asked;
    const { requestId } = parameters;
    if (!canLookAfter) return refuse(403);
    if (body.commType !== 'TODO' || !isDraft(body.commContent)) return refuse(400);
    const existingTodo = findByRequestId(
      asked,
      requestId,
      todos.todosFromUsers,
      (one) => one.requestId,
    );
    if (existingTodo) return { id: existingTodo.id };
    const id = crypto.randomUUID();
    todos.add({
      id,
      commType: 'TODO',
      mode: 'PERSONAL',
      recipientId,
      commContent: { ...textsOf(body.commContent), firstVisibleDate: world.now().toISOString() },
      interactionState: {},
      assignedBy: user.guid,
      notifyOnCompletion: body.notifyOnCompletion === true,
      requestId,
    });
    return { id };
  },
  ({ body }) => body.recipient?.ueid,
);

const editTodo = changeOpenTodo(
  ({ body }, todo) => {
    if (!isDraft(body)) return refuse(400);
    Object.assign(todo.commContent, textsOf(body));
    if (typeof body.notifyOnCompletion === 'boolean')
      todo.notifyOnCompletion = body.notifyOnCompletion;
  },
  ({ parameters }) => parameters['recipientUeid'],
);

/**
 * The to-dos that administrators assign to employees. Answers 409 if a colleague has already
 * completed the to-do.
 */
export const assignedTodos = area('assignedTodos', {
  companyOf: ({ parameters, body }) => parameters['recipientCaid'] ?? body?.recipient?.caids?.[0],
  canAsk: ({ kind }) => kind !== 'employee' && kind !== 'newcomer',
  sandboxOnly: ['notifyOnCompletion'],
  // The texts are never left out, because the edit form sends all of them back.
  sometimesMissing: ['assignedBy', 'completedBy', 'avatarId'],
  routes: {
    'GET /inappcommadminview-rem/admin/users/:ueid/todos': forEmployee(findTodos),
    'POST /inappcommadminview-rem/admin/communications/todo': assignTodo,
    'POST /inappcommadminview-rem/admin/communications/todo/:id': editTodo,
    'DELETE /inappcommadminview-rem/admin/users/:ueid/comms/:id/delete': changeOpenTodo(
      ({ todos }, todo) => todos.remove(todo),
    ),
    'POST /inappcommadminview-rem/admin/users/:ueid/comms/:id/done': changeOpenTodo(
      ({ todos, user }, todo) => todos.complete(todo, user),
    ),
  },
  applications: [
    {
      id: 'InAppCommAdminViewAllTodosApp',
      name: 'To-dos',
      es: 'Pendientes',
      launchType: 'COMPONENT',
      modes: ['admin', 'applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      isHidden: true,
      for: administrators,
    },
  ],
});
