import { createSandbox, type Sandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { AssignedTodosAnswer, CommunicationDto } from '../src/records';

const bakery = 'A10071';
const own = '/inappcommunication-rem/user/communications';
const todos = '/inappcommadminview-rem/admin/communications/todo';
const of = (ueid: string) => `/inappcommadminview-rem/admin/users/${ueid}`;
const draft = {
  title: 'Bring your papers',
  description: 'A passport will do.',
  dueDate: '2027-01-04T17:00:00.000Z',
  notifyOnCompletion: true,
};
const state = (name: string) => [{ op: 'replace', path: `/interactionState/${name}`, value: true }];

const guidOf = ({ world }: Sandbox, username: string) =>
  world.users.find((one) => one.username === username)!.guid;
/** Returns the content of the response, or its status if that isn't 200. */
async function asking(
  sandbox: Sandbox,
  username: string,
  address: string,
  sent?: object,
): Promise<any> {
  const answer = await askAs(sandbox, username, address, sent);
  return answer.status === 200 ? answer.json() : answer.status;
}
const read = async (
  sandbox: Sandbox,
  username: string,
  mode: string,
  types: string,
  more = '',
): Promise<CommunicationDto[]> => {
  const found = await asking(
    sandbox,
    username,
    `GET ${own}/search?mode=${mode}&caid=${bakery}&${types}${more}`,
  );
  return found === 204 ? [] : found.communications;
};
const assign = (sandbox: Sandbox, ueid: string, requestId = '') =>
  asking(sandbox, 'admin', `POST ${todos}?requestId=${requestId}`, {
    mode: 'PERSONAL',
    commType: 'TODO',
    commContent: draft,
    notifyOnCompletion: true,
    recipient: { ueid, caids: [bakery] },
  });
const hasNews = async (sandbox: Sandbox, username: string, mode: string) =>
  (await asking(sandbox, username, `GET ${own}/unread-status?mode=${mode}&caid=${bakery}`))
    .hasUnreadNotifications;

test('A completed to-do notifies the person who assigned it, and completing it a second time is refused', async () => {
  const sandbox = createSandbox('admin');
  const starter = guidOf(sandbox, 'starter');
  for (const [username, mode] of [['admin', 'ADMIN'] as const, ['starter', 'PERSONAL'] as const]) {
    const all = `PATCH ${own}?commTypes=UPDATE,TODO&mode=${mode}&recipientCaid=${bakery}&priorToVisibleDate=${new Date().toISOString()}`;
    expect(await asking(sandbox, username, all, state('readDate'))).toMatchObject({
      communications: [{ commType: 'UPDATE' }],
    });
    expect(await asking(sandbox, username, all, state('readDate'))).toBe(204);
    expect(await hasNews(sandbox, username, mode)).toBe(false);
  }

  const { id } = await assign(sandbox, starter, 'once');
  expect(await assign(sandbox, starter, 'once')).toEqual({ id });
  expect(await hasNews(sandbox, 'starter', 'PERSONAL')).toBe(true);
  const place = `recipientCaid=${bakery}`;
  const edited = { ...draft, title: 'Bring your passport' };
  expect(
    await asking(sandbox, 'admin', `POST ${todos}/${id}?${place}&recipientUeid=${starter}`, edited),
  ).toBe(204);
  expect(await read(sandbox, 'starter', 'PERSONAL', 'commTypes=TODO')).toMatchObject([
    {
      id,
      commContent: { title: edited.title },
      assignedBy: { assignedByUeid: guidOf(sandbox, 'admin') },
      recipient: { caids: [bakery] },
    },
  ]);

  const finish = `PATCH ${own}/commId/${id}`;
  expect(await asking(sandbox, 'colleague', finish, state('doneDate'))).toBe(404);
  expect(await asking(sandbox, 'starter', finish, state('doneDate'))).toBe(204);
  for (const [username, address, body] of [
    ['starter', finish, state('doneDate')],
    ['admin', `POST ${of(starter)}/comms/${id}/done?${place}`, {}],
    ['admin', `DELETE ${of(starter)}/comms/${id}/delete?${place}`, {}],
    ['admin', `POST ${todos}/${id}?${place}&recipientUeid=${starter}`, draft],
  ] as const)
    expect(await asking(sandbox, username, address, body), address).toBe(409);

  expect(await hasNews(sandbox, 'admin', 'ADMIN')).toBe(true);
  const [told] = await read(sandbox, 'admin', 'ADMIN', 'commTypes=UPDATE');
  expect(told).toMatchObject({
    commContent: { title: edited.title },
    completedBy: { lastName: 'Grabowski' },
  });
  const known = told!.commContent!.callToActionLink!.split(':')[1];
  expect(await asking(sandbox, 'admin', `GET ${own}/${known}?${place}`)).toMatchObject({
    communication: { id, commType: 'TODO' },
  });
  expect(sandbox.world.outbox).toMatchObject([
    { to: 'nora.okafor@example.com', text: edited.title },
  ]);
});

test('A to-do assigned to an employee without an account appears once they have one', async () => {
  const sandbox = createSandbox('admin');
  const { id } = await assign(sandbox, 'W1002');
  const found: AssignedTodosAnswer = await asking(
    sandbox,
    'admin',
    `GET ${of('W1002')}/todos?recipientCaid=${bakery}&done=false`,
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
  expect((await read(sandbox, 'new', 'PERSONAL', 'commTypes=TODO')).map((one) => one.id)).toContain(
    id,
  );
  expect(
    await asking(
      sandbox,
      'admin',
      `DELETE ${of('guid-new')}/comms/${id}/delete?recipientCaid=${bakery}`,
      {},
    ),
  ).toBe(204);
});

test.each<[who: string, way: (id: string, luca: string) => string, body: object]>([
  ['colleague', (id) => `PATCH ${own}/commId/${id}`, state('doneDate')],
  ['admin', (id, luca) => `POST ${of(luca)}/comms/${id}/done?recipientCaid=${bakery}`, {}],
  [
    'admin',
    (id, luca) => `POST ${todos}/${id}?recipientCaid=${bakery}&recipientUeid=${luca}`,
    draft,
  ],
])(
  'A to-do that another user has already completed can’t be changed by %s',
  async (who, way, body) => {
    const sandbox = createSandbox('admin');
    const luca = guidOf(sandbox, 'colleague');
    const page = (done: boolean, offset = 0): Promise<AssignedTodosAnswer> =>
      asking(
        sandbox,
        'admin',
        `GET ${of(luca)}/todos?recipientCaid=${bakery}&done=${done}&offset=${offset}&limit=60`,
      );
    const first = await page(false);
    const last = await page(false, 60);
    expect(first.todos).toHaveLength(60);
    expect(last.todos).toHaveLength(1);
    expect(last.pagination).toEqual({ total: 61 });

    const answers = [];
    for (const { id } of first.todos.slice(3, 5))
      answers.push(await asking(sandbox, who, way(id, luca), body));
    expect(answers).toEqual([204, 409]);
    const quicker = (await page(true)).todos.find(({ id }) => id === first.todos[4]!.id);
    expect(quicker).toMatchObject({ completedBy: { lastName: 'Bennett' } });
  },
);

test('Messages arrive in pages, and deleting all of them spares one that arrived later', async () => {
  const sandbox = createSandbox('admin');
  const ids = async (more: string) =>
    (await read(sandbox, 'admin', 'ADMIN', 'commTypes=MESSAGE', more)).map(({ id }) => id);
  const first = await ids('&offset=0&limit=50');
  const newest = new Date().toISOString();
  expect((await ids('')).length).toBe(120);

  sandbox.world.setClock(new Date(Date.now() + 120_000));
  const next = await ids('&offset=50&limit=50');
  // A new message has moved all others down by one.
  expect(next[0]).toEqual(first.at(-1));
  expect(next).toHaveLength(50);
  const bulk = `PATCH ${own}?commTypes=MESSAGE&mode=ADMIN&recipientCaid=${bakery}&priorToVisibleDate=`;
  expect(await asking(sandbox, 'admin', bulk, state('archived'))).toBe(400);
  expect(
    (await asking(sandbox, 'admin', bulk + newest, state('archived'))).communications,
  ).toHaveLength(120);
  const left = await ids('');
  expect(left).toHaveLength(1);
  expect(await asking(sandbox, 'admin', `PATCH ${own}/commId/${left[0]}`, state('archived'))).toBe(
    204,
  );
  expect(await asking(sandbox, 'admin', `GET ${own}/${left[0]}?recipientCaid=${bakery}`)).toBe(404);
});

test('The portal’s own messages come in the reader’s language', async () => {
  const { fetch } = createSandbox('employee');
  const all = `${own}/search?mode=PERSONAL&caid=${bakery}&commTypes=UPDATE,MESSAGE&limit=2`;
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
  const typesIn = async (types: string) =>
    [
      ...new Set((await read(sandbox, 'employee', 'PERSONAL', types)).map((one) => one.commType)),
    ].sort();
  for (const types of ['commTypes=TODO,UPDATE', 'commTypes=TODO&commTypes=UPDATE'])
    expect(await typesIn(types)).toEqual(['TODO', 'UPDATE']);
  expect(await typesIn('')).toEqual(['MESSAGE', 'TODO', 'UPDATE']);
});

test('Only the recipient can download a message’s attachments', async () => {
  const sandbox = createSandbox('admin');
  const [message] = await read(sandbox, 'admin', 'ADMIN', 'commTypes=MESSAGE');
  const answers = await Promise.all(
    message!.commContent!.attachments!.map(({ link }) => askAs(sandbox, 'admin', `GET ${link}`)),
  );
  expect(answers.map(({ status, headers }) => [status, headers.get('content-type')])).toEqual([
    [200, 'application/pdf'],
    [200, 'text/csv'],
    [403, 'application/json'],
  ]);
  expect(
    await asking(sandbox, 'cbennett', `GET ${message!.commContent!.attachments![0]!.link}`),
  ).toBe(404);
});

test.each([
  ['bookkeeper', 'colleague', false],
  ['limited', 'colleague', false],
  // The supervisor doesn't manage employees of the other shop.
  ['supervisor', 'colleague', false],
  ['supervisor', 'employee', true],
  ['staff', 'colleague', true],
])('User %s can see and complete the to-dos of user %s: %s', async (who, whose, may) => {
  const sandbox = createSandbox('admin');
  const ueid = guidOf(sandbox, whose);
  const found: AssignedTodosAnswer = await asking(
    sandbox,
    who,
    `GET ${of(ueid)}/todos?recipientCaid=${bakery}&done=false`,
  );
  expect(found.hasTileDashBoardAccess).toEqual(may);
  expect(found.todos.length > 0).toEqual(may);
  const { id } = await assign(sandbox, ueid);
  expect(
    await asking(sandbox, who, `POST ${of(ueid)}/comms/${id}/done?recipientCaid=${bakery}`, {}),
  ).toBe(may ? 204 : 403);
  expect(
    await asking(sandbox, 'employee', `GET ${of(ueid)}/todos?recipientCaid=${bakery}&done=false`),
  ).toBe(403);
});
