import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { type Asked, area, refuse } from '@vandrel/sandbox/area';
import { sentBefore } from '@vandrel/sandbox/sent-before';
import type { User } from '@vandrel/sandbox/world';
import { orderBy } from 'es-toolkit';
import type { AssignedTodos, TodoDraft } from '../src/records';
import type { Communication, CommunicationBook } from './book';

const administrators: readonly User['kind'][] = ['admin', 'supervisor', 'advisor', 'staff'];

type AskedHere = Asked & { todos: CommunicationBook; to: string };

/** Asks about one of the company's people. `work` gets nobody whom the user may not look after. */
const about =
  (
    work: (asked: AskedHere, mayLookAfter: boolean) => unknown,
    ueidOf = ({ parameters }: Asked): string | undefined => parameters['ueid'],
  ) =>
  (asked: Asked) => {
    const { world, company, user } = asked;
    const todos = world.book('communications', company);
    const to = todos.recipientBy(ueidOf(asked)) ?? refuse(404);
    const isTheirs =
      administrators.includes(user.kind) && user.username !== 'limited' && isInAccessGroup(user, company, todos.personOf(to));
    return work({ ...asked, todos, to }, isTheirs);
  };

/** Changes a to-do that is still open. */
const change = (work: (asked: AskedHere, todo: Communication) => unknown, ueidOf?: (asked: Asked) => string | undefined) =>
  about((asked, mayLookAfter) => {
    const { todos, to, parameters } = asked;
    if (!mayLookAfter) return refuse(403);
    const todo = todos.todosOf(to).find(({ id }) => id === parameters['id']) ?? refuse(404);
    return todos.isDone(todo) ? refuse(409) : work(asked, todo);
  }, ueidOf);

const isDraft = ({ title, description, dueDate }: Partial<TodoDraft> = {}) =>
  Boolean(title?.trim()) && typeof (description ?? '') === 'string' && !Number.isNaN(Date.parse(dueDate ?? ''));
const textsOf = ({ title, description = '', dueDate }: TodoDraft) => ({ title: title.trim(), description: description.trim(), dueDate });

function find({ todos, to, parameters }: AskedHere, mayLookAfter: boolean): AssignedTodos {
  if (!mayLookAfter) return { todos: [], pagination: { total: 0 }, hasTileDashBoardAccess: false };
  const isDone = parameters['done'] === 'true';
  const all = todos.todosOf(to).filter(({ interactionState: { doneDate } }) => Boolean(doneDate) === isDone);
  const sorted = isDone
    ? orderBy(all, [({ interactionState }) => interactionState.doneDate], ['desc'])
    : orderBy(all, [({ commContent }) => commContent.dueDate], ['asc']);
  const from = Number(parameters['offset'] ?? 0);
  return {
    todos: sorted.slice(from, from + Number(parameters['limit'] ?? sorted.length)).map((one) => todos.assignedTodo(one)),
    pagination: { total: all.length },
    recipient: todos.recipient(to),
    hasTileDashBoardAccess: true,
  };
}

const assign = about(
  (asked, mayLookAfter) => {
    const { todos, to, world, user, body, parameters } = asked;
    const { requestId } = parameters;
    if (!mayLookAfter) return refuse(403);
    if (body.commType !== 'TODO' || !isDraft(body.commContent)) return refuse(400);
    const known = sentBefore(asked, requestId, todos.assigned, (one) => one.requestId);
    if (known) return { id: known.id };
    const id = crypto.randomUUID();
    todos.add({
      id,
      commType: 'TODO',
      mode: 'PERSONAL',
      to,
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

const edit = change(
  ({ body }, todo) => {
    if (!isDraft(body)) return refuse(400);
    Object.assign(todo.commContent, textsOf(body));
    if (typeof body.notifyOnCompletion === 'boolean') todo.notifyOnCompletion = body.notifyOnCompletion;
  },
  ({ parameters }) => parameters['recipientUeid'],
);

/** What administrators ask of their people. Whoever comes second is told so: 409. */
export const assignedTodos = area('assignedTodos', {
  companyOf: ({ parameters, body }) => parameters['recipientCaid'] ?? body?.recipient?.caids?.[0],
  for: ({ kind }) => kind !== 'employee' && kind !== 'newcomer',
  ours: ['notifyOnCompletion'],
  // Not the texts: whoever edits a to-do sends back all of them.
  gaps: ['assignedBy', 'completedBy', 'avatarId'],
  routes: {
    'GET /inappcommadminview-rem/admin/users/:ueid/todos': about(find),
    'POST /inappcommadminview-rem/admin/communications/todo': assign,
    'POST /inappcommadminview-rem/admin/communications/todo/:id': edit,
    'DELETE /inappcommadminview-rem/admin/users/:ueid/comms/:id/delete': change(({ todos }, todo) => todos.remove(todo)),
    'POST /inappcommadminview-rem/admin/users/:ueid/comms/:id/done': change(({ todos, user }, todo) => todos.complete(todo, user)),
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
