import { workingCompany } from '@vandrel/framework/global-state';
import { expect, test } from 'vitest';
import { area, sandboxOnly } from './area';
import { type ServiceCondition, withNulls } from './conditions';
import { signInToSandbox } from './for-tests';
import { createSandbox } from './sandbox';
import { sandboxWithCookies } from './sandbox-with-cookies-for-tests';

test('Without a session, only the start page and the sign-in respond', async () => {
  const { ask, signIn } = sandboxWithCookies();
  expect((await ask('/landing_remote/json')).status).toBe(200);
  expect((await ask('/landing_remote/session')).status).toBe(401);
  expect((await signIn('admin')).status).toBe(200);
  expect((await ask('/landing_remote/session')).status).toBe(200);
  await ask('/landing_remote/invalidateSession.do', {});
  expect((await ask('/landing_remote/session')).status).toBe(401);
});

test('Five wrong passwords lock a user, even if the next one is correct', async () => {
  const { signIn } = sandboxWithCookies();
  const statuses: number[] = [];
  for (let attempt = 0; attempt < 5; attempt += 1)
    statuses.push((await signIn('admin', 'guess')).status);
  expect([...statuses, (await signIn('admin')).status]).toEqual([401, 401, 401, 401, 423, 423]);
});

test('A user can’t read another company’s data, and each visitor has a separate sandbox', async () => {
  const employee = sandboxWithCookies();
  const admin = sandboxWithCookies();
  await employee.signIn('employee');
  expect((await employee.ask('/errands-rem/company/A10088/errands')).status).toBe(403);
  expect(admin.sandbox.world.sessions.size).toBe(0);
});

test('A changed name appears in all areas of a sandbox, but not in other sandboxes', async () => {
  const here = createSandbox('admin');
  const elsewhere = createSandbox('admin');
  const namesIn = async ({ world, fetch }: typeof here) => {
    const company = world.company('A10071')!;
    const [errandWorker] = await (await fetch('/errands-rem/company/A10071/people')).json();
    const [timeWorker] = world.book('time', company).people;
    const [payee] = world.book('payroll', company).payees.values();
    return [
      errandWorker.name,
      world.book('time', company).nameOf(timeWorker!).LastName,
      payee!.worker!.demographics.partyName!.lastName,
    ];
  };
  expect(await namesIn(here)).toEqual(['Marisol Alvarez', 'Alvarez', 'Alvarez']);
  here.world.company('A10071')!.people[0]!.lastName = 'Ibarra';
  expect(await namesIn(here)).toEqual(['Marisol Ibarra', 'Ibarra', 'Ibarra']);
  expect(await namesIn(elsewhere)).toEqual(['Marisol Alvarez', 'Alvarez', 'Alvarez']);
});

test('A change sent from another site is refused, and scripts can’t read the session cookie', async () => {
  const { ask, signIn } = sandboxWithCookies();
  const answer = await signIn('admin');
  expect(answer.headers.getSetCookie().find((one) => one.startsWith('SMSESSION='))).toContain(
    'HttpOnly',
  );
  const save = async (headers: Record<string, string>) =>
    (await ask(errands, errand, headers)).status;
  expect(await save({ 'x-xsrf-token': '' })).toBe(403);
  expect(await save({ origin: 'https://elsewhere.example' })).toBe(403);
  expect(await save({})).toBe(200);
  expect(await save({ origin: 'http://portal' })).toBe(200);
});

const errands = '/errands-rem/company/A10071/errands';
const errand = { title: 'Order flour', due: '2100-01-04', requestId: 'once' };

test.each<{
  title: string;
  condition: ServiceCondition;
  status: number;
  responseText: string;
  errandCount: number;
}>([
  {
    title: 'fail',
    condition: { status: 503 },
    status: 503,
    responseText: '{"messages":[]}',
    errandCount: 4,
  },
  {
    title: 'do its work, but lose the response',
    condition: { status: 504, isDone: true },
    status: 504,
    responseText: '{"messages":[]}',
    errandCount: 5,
  },
  {
    title: 'refuse the whole request',
    condition: { refusal: 'Not today.' },
    status: 422,
    responseText: 'Not today.',
    errandCount: 4,
  },
  {
    title: 'send a web page instead of data',
    condition: { body: '<h1>Sign in to the network</h1>' },
    status: 200,
    responseText: '<h1>Sign in',
    errandCount: 4,
  },
  {
    title: 'send an empty response',
    condition: { body: {}, isDone: true },
    status: 200,
    responseText: '{}',
    errandCount: 5,
  },
])(
  'A simulated service can $title, once',
  async ({ condition, status, responseText, errandCount }) => {
    const { conditions, fetch } = createSandbox('admin');
    conditions.add({ ...condition, address: errands, times: 1 });
    const answer = await fetch(errands, { method: 'POST', body: JSON.stringify(errand) });
    expect(answer.status).toEqual(status);
    expect(await answer.text()).toEqual(expect.stringContaining(responseText));
    expect(await (await fetch(errands)).json()).toHaveLength(errandCount);
  },
);

test('A simulated response can have null among its rows and instead of an empty list', async () => {
  const { conditions, fetch } = createSandbox('admin');
  conditions.add({ address: errands, hasNulls: true });
  expect(await (await fetch(errands)).json()).toMatchObject([
    { done: false },
    null,
    { done: false },
    {},
    {},
  ]);
  const lists = { rows: [{ id: 1, days: [] }], more: [] };
  expect(withNulls(lists)).toEqual({ rows: [{ id: 1, days: null }, null], more: null });
});

test('Members and operations marked as sandbox-only can be removed at any depth', async () => {
  const marked = area('errands', {
    sandboxOnly: ['own', 'GET /errands-rem/:caid/notes/:id'],
    routes: {
      'GET /errands-rem/:caid/own': () => 'Ours',
      'GET /errands-rem/:caid/notes/:id': () => 'A note',
      'GET /errands-rem/:caid/known': () => ({
        rows: [{ id: 1, ...sandboxOnly({ a: 2 }), ...sandboxOnly({ b: { c: 3 } }) }],
        ...sandboxOnly({ total: 1 }),
      }),
    },
  });
  const { conditions, fetch } = createSandbox('admin', [marked]);
  const ask = async (operation: string) => {
    const answer = await fetch(`/errands-rem/A10071/${operation}`);
    return answer.ok ? answer.json() : answer.status;
  };
  expect(await ask('own')).toBe('Ours');
  expect(await ask('notes/7')).toBe('A note');
  expect(await ask('known')).toEqual({ rows: [{ id: 1, a: 2, b: { c: 3 } }], total: 1 });
  conditions.add({ withoutSandboxOnly: true });
  expect(await ask('own')).toBe(404);
  expect(await ask('notes/7')).toBe(404);
  expect(await ask('known')).toEqual({ rows: [{ id: 1 }] });
});

test('With alternative response formats, IDs are numbers and are accepted only as they were sent', async () => {
  const receivedBodies: unknown[] = [];
  const { conditions, fetch } = createSandbox('admin', [
    area('errands', {
      routes: {
        'GET /errands-rem/:caid/errands': () => [{ id: '7', title: '7', people: [], place: null }],
        'POST /errands-rem/:caid/errands': ({ body }) => void receivedBodies.push(body),
      },
    }),
  ]);
  conditions.add({ inOtherForms: true });
  const headers = { 'x-requested-with': 'html5' };
  const save = async (errandId: unknown) =>
    (
      await fetch('/errands-rem/A10071/errands', {
        method: 'POST',
        headers,
        body: JSON.stringify({ errandId }),
      })
    ).status;
  expect(await (await fetch('/errands-rem/A10071/errands', { headers })).json()).toEqual({
    content: { id: 7, title: '7', place: null },
    metadata: { status: 'OK' },
  });
  expect(await save(7)).toBe(204);
  expect(await save('7')).toBe(400);
  expect(await save(8)).toBe(204);
  expect(receivedBodies).toEqual([{ errandId: '7' }, { errandId: 8 }]);
});

test('A test starts with the user’s first company selected', () => {
  signInToSandbox('admin');
  expect(workingCompany()?.caid).toBe('A10071');
});
