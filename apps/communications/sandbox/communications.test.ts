import { createSandbox, type Sandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { AssignedTodosAnswer, CommunicationDto } from '../src/records';

const bakery = 'A10071';
const ownPath = '/inappcommunication-rem/user/communications';
const todoPath = '/inappcommadminview-rem/admin/communications/todo';
const userPathOf = (ueid: string) => `/inappcommadminview-rem/admin/users/${ueid}`;
const draft = {
  title: 'Bring your papers',
  description: 'A passport will do.',
  dueDate: '2027-01-04T17:00:00.000Z',
  notifyOnCompletion: true,
};
const patchOf = (name: string) => [
  { op: 'replace', path: `/interactionState/${name}`, value: true },
];

const guidOf = ({ world }: Sandbox, username: string) =>
  world.users.find((one) => one.username === username)!.guid;
/** Returns the content of the response, or its status if that isn't 200. */
async function answerTo(
  sandbox: Sandbox,
  username: string,
  address: string,
  sent?: object,
): Promise<any> {
  const answer = await askAs(sandbox, username, address, sent);
  return answer.status === 200 ? answer.json() : answer.status;
}
const communicationsOf = async (
  sandbox: Sandbox,
  username: string,
  mode: string,
  types: string,
  more = '',
): Promise<CommunicationDto[]> => {
  const found = await answerTo(
    sandbox,
    username,
    `GET ${ownPath}/search?mode=${mode}&caid=${bakery}&${types}${more}`,
  );
  return found === 204 ? [] : found.communications;
};
const assign = (sandbox: Sandbox, ueid: string, requestId = '') =>
  answerTo(sandbox, 'admin', `POST ${todoPath}?requestId=${requestId}`, {
    mode: 'PERSONAL',
    commType: 'TODO',
    commContent: draft,
    notifyOnCompletion: true,
    recipient: { ueid, caids: [bakery] },
  });
async function hasNews(sandbox: Sandbox, username: string, mode: string): Promise<boolean> {
  const address = `GET ${ownPath}/unread-status?mode=${mode}&caid=${bakery}`;
  const status = await answerTo(sandbox, username, address);
  return status.hasUnreadNotifications;
}

test('A completed to-do notifies the person who assigned it, and completing it a second time is refused', async () => {
  const sandbox = createSandbox('admin');
  const starter = guidOf(sandbox, 'starter');
  for (const [username, mode] of [['admin', 'ADMIN'] as const, ['starter', 'PERSONAL'] as const]) {
    const all = `PATCH ${ownPath}?commTypes=UPDATE,TODO&mode=${mode}&recipientCaid=${bakery}&priorToVisibleDate=${new Date().toISOString()}`;
    expect(await answerTo(sandbox, username, all, patchOf('readDate'))).toMatchObject({
      communications: [{ commType: 'UPDATE' }],
    });
    expect(await answerTo(sandbox, username, all, patchOf('readDate'))).toBe(204);
    expect(await hasNews(sandbox, username, mode)).toBe(false);
  }

  const { id } = await assign(sandbox, starter, 'once');
  expect(await assign(sandbox, starter, 'once')).toEqual({ id });
  expect(await hasNews(sandbox, 'starter', 'PERSONAL')).toBe(true);
  const place = `recipientCaid=${bakery}`;
  const edited = { ...draft, title: 'Bring your passport' };
  expect(
    await answerTo(
      sandbox,
      'admin',
      `POST ${todoPath}/${id}?${place}&recipientUeid=${starter}`,
      edited,
    ),
  ).toBe(204);
  expect(await communicationsOf(sandbox, 'starter', 'PERSONAL', 'commTypes=TODO')).toMatchObject([
    {
      id,
      commContent: { title: edited.title },
      assignedBy: { assignedByUeid: guidOf(sandbox, 'admin') },
      recipient: { caids: [bakery] },
    },
  ]);

  const finishRequest = `PATCH ${ownPath}/commId/${id}`;
  expect(await answerTo(sandbox, 'colleague', finishRequest, patchOf('doneDate'))).toBe(404);
  expect(await answerTo(sandbox, 'starter', finishRequest, patchOf('doneDate'))).toBe(204);
  for (const [username, address, body] of [
    ['starter', finishRequest, patchOf('doneDate')],
    ['admin', `POST ${userPathOf(starter)}/comms/${id}/done?${place}`, {}],
    ['admin', `DELETE ${userPathOf(starter)}/comms/${id}/delete?${place}`, {}],
    ['admin', `POST ${todoPath}/${id}?${place}&recipientUeid=${starter}`, draft],
  ] as const)
    expect(await answerTo(sandbox, username, address, body), address).toBe(409);

  expect(await hasNews(sandbox, 'admin', 'ADMIN')).toBe(true);
  const [update] = await communicationsOf(sandbox, 'admin', 'ADMIN', 'commTypes=UPDATE');
  expect(update).toMatchObject({
    commContent: { title: edited.title },
    completedBy: { lastName: 'Grabowski' },
  });
  const [, todoId] = update!.commContent!.callToActionLink!.split(':');
  expect(await answerTo(sandbox, 'admin', `GET ${ownPath}/${todoId}?${place}`)).toMatchObject({
    communication: { id, commType: 'TODO' },
  });
  expect(sandbox.world.outbox).toMatchObject([
    { to: 'nora.okafor@example.com', text: edited.title },
  ]);
});

test('A to-do assigned to an employee without an account appears once they have one', async () => {
  const sandbox = createSandbox('admin');
  const { id } = await assign(sandbox, 'W1002');
  const found: AssignedTodosAnswer = await answerTo(
    sandbox,
    'admin',
    `GET ${userPathOf('W1002')}/todos?recipientCaid=${bakery}&done=false`,
  );
  expect(found).toMatchObject({
    pagination: { total: 2 },
    recipient: { lastName: 'Chowdhury' },
    hasTileDashBoardAccess: true,
  });
  expect(found.todos.find((one) => one.id === id)).toMatchObject({ assignedTo: { ueid: 'W1002' } });

  const { users } = sandbox.world;
  users.push({
    ...users.find(({ username }) => username === 'employee')!,
    username: 'new',
    guid: 'guid-new',
    weid: 'W1002',
  });
  const received = await communicationsOf(sandbox, 'new', 'PERSONAL', 'commTypes=TODO');
  expect(received.map((one) => one.id)).toContain(id);
  expect(
    await answerTo(
      sandbox,
      'admin',
      `DELETE ${userPathOf('guid-new')}/comms/${id}/delete?recipientCaid=${bakery}`,
      {},
    ),
  ).toBe(204);
});

test.each<{ username: string; requestFor: (id: string, luca: string) => string; body: object }>([
  {
    username: 'colleague',
    requestFor: (id) => `PATCH ${ownPath}/commId/${id}`,
    body: patchOf('doneDate'),
  },
  {
    username: 'admin',
    requestFor: (id, luca) => `POST ${userPathOf(luca)}/comms/${id}/done?recipientCaid=${bakery}`,
    body: {},
  },
  {
    username: 'admin',
    requestFor: (id, luca) =>
      `POST ${todoPath}/${id}?recipientCaid=${bakery}&recipientUeid=${luca}`,
    body: draft,
  },
])(
  'A to-do that another user has already completed can’t be changed by $username',
  async ({ username, requestFor, body }) => {
    const sandbox = createSandbox('admin');
    const luca = guidOf(sandbox, 'colleague');
    const todosOfLuca = ({ done = false, offset = 0 }): Promise<AssignedTodosAnswer> =>
      answerTo(
        sandbox,
        'admin',
        `GET ${userPathOf(luca)}/todos?recipientCaid=${bakery}&done=${done}&offset=${offset}&limit=60`,
      );
    const first = await todosOfLuca({});
    const last = await todosOfLuca({ offset: 60 });
    expect(first.todos).toHaveLength(60);
    expect(last.todos).toHaveLength(1);
    expect(last.pagination).toEqual({ total: 61 });

    const [open, doneMeanwhile] = first.todos.slice(3, 5);
    expect(await answerTo(sandbox, username, requestFor(open!.id, luca), body)).toBe(204);
    expect(await answerTo(sandbox, username, requestFor(doneMeanwhile!.id, luca), body)).toBe(409);
    const { todos: completed } = await todosOfLuca({ done: true });
    expect(completed.find(({ id }) => id === doneMeanwhile!.id)).toMatchObject({
      completedBy: { lastName: 'Bennett' },
    });
  },
);

test('Messages arrive in pages, and deleting all of them spares one that arrived later', async () => {
  const sandbox = createSandbox('admin');
  const ids = async (more: string) => {
    const messages = await communicationsOf(sandbox, 'admin', 'ADMIN', 'commTypes=MESSAGE', more);
    return messages.map(({ id }) => id);
  };
  const first = await ids('&offset=0&limit=50');
  const newest = new Date().toISOString();
  expect(await ids('')).toHaveLength(120);

  sandbox.world.setClock(new Date(Date.now() + 120_000));
  const next = await ids('&offset=50&limit=50');
  // A new message has moved all others down by one.
  expect(next[0]).toEqual(first.at(-1));
  expect(next).toHaveLength(50);
  const deleteAllRequest = `PATCH ${ownPath}?commTypes=MESSAGE&mode=ADMIN&recipientCaid=${bakery}&priorToVisibleDate=`;
  expect(await answerTo(sandbox, 'admin', deleteAllRequest, patchOf('archived'))).toBe(400);
  const deleted = await answerTo(sandbox, 'admin', deleteAllRequest + newest, patchOf('archived'));
  expect(deleted.communications).toHaveLength(120);
  const remainingIds = await ids('');
  expect(remainingIds).toHaveLength(1);
  expect(
    await answerTo(
      sandbox,
      'admin',
      `PATCH ${ownPath}/commId/${remainingIds[0]}`,
      patchOf('archived'),
    ),
  ).toBe(204);
  expect(
    await answerTo(sandbox, 'admin', `GET ${ownPath}/${remainingIds[0]}?recipientCaid=${bakery}`),
  ).toBe(404);
});

test('The portal’s own messages come in the reader’s language', async () => {
  const { fetch } = createSandbox('employee');
  const all = `${ownPath}/search?mode=PERSONAL&caid=${bakery}&commTypes=UPDATE,MESSAGE&limit=2`;
  const titles = async (language: string) => {
    const { communications } = await (
      await fetch(all, { headers: { 'accept-language': language } })
    ).json();
    return communications.map(({ commContent }: CommunicationDto) => commContent!.title);
  };
  expect(await titles('en')).toEqual([
    'Your W-2 is coming in January',
    'Your January schedule is ready',
  ]);
  expect(await titles('es')).toEqual(['Su W-2 llegará en enero', 'Su horario de enero está listo']);
});

test('Several message types can be requested as one parameter or as repeated ones', async () => {
  const sandbox = createSandbox('admin');
  const typesIn = async (types: string) => {
    const found = await communicationsOf(sandbox, 'employee', 'PERSONAL', types);
    return [...new Set(found.map((one) => one.commType))].sort();
  };
  for (const types of ['commTypes=TODO,UPDATE', 'commTypes=TODO&commTypes=UPDATE'])
    expect(await typesIn(types)).toEqual(['TODO', 'UPDATE']);
  expect(await typesIn('')).toEqual(['MESSAGE', 'TODO', 'UPDATE']);
});

test('Only the recipient can download a message’s attachments', async () => {
  const sandbox = createSandbox('admin');
  const [message] = await communicationsOf(sandbox, 'admin', 'ADMIN', 'commTypes=MESSAGE');
  const answers = await Promise.all(
    message!.commContent!.attachments!.map(({ link }) => askAs(sandbox, 'admin', `GET ${link}`)),
  );
  expect(answers.map(({ status, headers }) => [status, headers.get('content-type')])).toEqual([
    [200, 'application/pdf'],
    [200, 'text/csv'],
    [403, 'application/json'],
  ]);
  expect(
    await answerTo(sandbox, 'cbennett', `GET ${message!.commContent!.attachments![0]!.link}`),
  ).toBe(404);
});

test.each([
  { username: 'bookkeeper', assignee: 'colleague', isAllowed: false },
  { username: 'limited', assignee: 'colleague', isAllowed: false },
  // The supervisor doesn't manage employees of the other shop.
  { username: 'supervisor', assignee: 'colleague', isAllowed: false },
  { username: 'supervisor', assignee: 'employee', isAllowed: true },
  { username: 'staff', assignee: 'colleague', isAllowed: true },
])(
  'User $username can see and complete the to-dos of user $assignee: $isAllowed',
  async ({ username, assignee, isAllowed }) => {
    const sandbox = createSandbox('admin');
    const ueid = guidOf(sandbox, assignee);
    const found: AssignedTodosAnswer = await answerTo(
      sandbox,
      username,
      `GET ${userPathOf(ueid)}/todos?recipientCaid=${bakery}&done=false`,
    );
    expect(found.hasTileDashBoardAccess).toEqual(isAllowed);
    expect(found.todos.length > 0).toEqual(isAllowed);
    const { id } = await assign(sandbox, ueid);
    expect(
      await answerTo(
        sandbox,
        username,
        `POST ${userPathOf(ueid)}/comms/${id}/done?recipientCaid=${bakery}`,
        {},
      ),
    ).toBe(isAllowed ? 204 : 403);
    expect(
      await answerTo(
        sandbox,
        'employee',
        `GET ${userPathOf(ueid)}/todos?recipientCaid=${bakery}&done=false`,
      ),
    ).toBe(403);
  },
);
