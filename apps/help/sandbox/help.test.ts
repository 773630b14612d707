import { createSandbox, type Sandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import type { HelpArticle } from '../src/records/center';
import type { Activities, Activity, SentActivity } from '../src/records/chat';
import type { NewTicket, Ticket, TicketDetails } from '../src/records/tickets';
import { articlesForCompanies } from './articles-for-companies';
import { articlesForEverybody } from './articles-for-everybody';

const bakery = 'A10071';
const token = { cookie: 'XSRF-TOKEN=1', 'x-xsrf-token': '1' };

/** Moves the clock forward, because answers take some time. */
function pass(milliseconds: number) {
  vi.setSystemTime(Date.now() + milliseconds);
}
function begin(username?: string, sandbox = createSandbox(username)) {
  vi.useFakeTimers({ toFake: ['Date'] });
  const ask = (address: string, sent?: object): Promise<Response> => {
    if (username) return askAs(sandbox, username, address, sent);
    const [method, path = ''] = address.split(' ');
    return sandbox.fetch(path, { method, headers: token, body: sent && JSON.stringify(sent) });
  };
  const read = async <T>(address: string, sent?: object): Promise<T> =>
    (await ask(address, sent)).json();
  return { sandbox, ask, read };
}
async function talk(username?: string, sandbox?: Sandbox) {
  const caller = begin(username, sandbox);
  const { conversationId } = await caller.read<{ conversationId: string }>(
    'POST /chat-rem/conversations',
    {
      clientAccountId: username && bakery,
    },
  );
  const place = `/chat-rem/conversations/${conversationId}`;
  const say = (id: string, sent: SentActivity) => caller.ask(`PUT ${place}/activities/${id}`, sent);
  const hear = (after = 0) => caller.read<Activities>(`GET ${place}/activities?after=${after}`);
  const last = async () => (await hear()).activities!.at(-1)!;
  return { ...caller, conversationId, place, say, hear, last };
}
const statuses = (activities: readonly Activity[] = []) =>
  activities.flatMap(({ value }) => value?.Status ?? []);

test('The assistant’s check stub matches payroll, and a message sent twice appears once', async () => {
  const { say, hear, last, read } = await talk('employee');
  for (let times = 0; times < 2; times += 1)
    expect((await say('m1', { type: 'message', text: 'My last check stub, please' })).status).toBe(
      200,
    );
  expect((await last()).text).toBe('TypingStatus.start');
  pass(1000);
  const { activities = [] } = await hear();
  expect(activities.map(({ from }) => from)).toEqual(['assistant', 'user', 'assistant']);
  const payload: any = activities.at(-1)!.customRender!.customRenderPayload;
  const { data: own } = await read<any>(`GET /payroll-rem/checkstubs?caid=${bakery}&own=true`);
  expect(payload.checkstubList[0]).toMatchObject({
    checkNumber: own[0].checkNumber,
    netPay: own[0].netPayAmount,
  });
  expect(Number(payload.checkstubList[0].hoursWorked)).toBeGreaterThan(0);
  expect((await hear(activities.at(-1)!.at)).activities).toEqual([]);
});

test('An agent joins the chat and receives files, and the next user finds no agent available', async () => {
  const { sandbox, ask, say, hear, place, last } = await talk('employee');
  await say('a', { type: 'event', eventName: 'ConnectAgent' });
  await say('b', { type: 'event', eventName: 'ConnectAgent' });
  expect(statuses((await hear()).activities)).toEqual(['queued']);
  pass(5000);
  expect(statuses((await hear()).activities)).toEqual(['queued', 'connected']);

  const form = (name: string) => {
    const parts = new FormData();
    parts.append('file', new File(['1234'], name));
    return parts;
  };
  expect(
    (await ask(`PUT ${place}/files/f0`, form('infected.pdf'))).headers.get('x-virus-id'),
  ).toBeTruthy();
  const sent: Activity = await (await ask(`PUT ${place}/files/f1`, form('license.pdf'))).json();
  const file = await ask(
    `GET ${sent.attachments![0]!.contentUrl}?conversationId=${place.split('/').at(-1)}`,
  );
  expect(await file.text()).toBe('1234');
  pass(2000);
  expect(await last()).toMatchObject({
    from: 'agent',
    text: expect.stringContaining('license.pdf'),
  });

  const other = await talk('colleague', sandbox);
  await other.say('a', { type: 'event', eventName: 'ConnectAgent' });
  expect(statuses((await other.hear()).activities)).toEqual(['unavailable']);
  expect((await other.ask(`GET ${place}/activities`)).status).toBe(404);
});

test('A chat outlives the session, but ends after a long silence and accepts no more messages', async () => {
  const { sandbox, say, hear, place } = await talk('employee');
  sandbox.world.sessions.clear();
  expect((await sandbox.fetch(`${place}/activities`)).status).toBe(401);
  pass(16 * 60_000);
  const { activities = [], isOver } = await hear();
  expect(activities.at(-1)!.eventName).toBe('EndConversation');
  expect(isOver).toBe(true);
  expect((await say('m', { type: 'message', text: 'Still there?' })).status).toBe(410);
});

test('Before signing in, users get help with signing in only', async () => {
  const { sandbox, ask, read, say, last, place } = await talk();
  expect(
    (await read<{ id: string }[]>('GET /helpcenter-rem/categories')).map(({ id }) => id),
  ).toEqual(['SIGN_IN']);
  expect((await ask('GET /helpcenter-rem/articles/hire')).status).toBe(401);
  expect((await ask('GET /chat-rem/suggestions?searchInput=pay')).status).toBe(401);
  expect((await ask('GET /landingaux-rem/addressSuggestions?search=12')).status).toBe(401);
  await say('m', { type: 'message', text: 'I forgot my password' });
  pass(1000);
  expect((await last()).text).toContain('Enter the code');
  expect((await begin('employee', sandbox).ask(`GET ${place}/activities`)).status).toBe(404);
});

test.each([
  ['en', 'forgot password', 'forgotten-password'],
  ['en', 'How do I give somebody a raise?', 'change-pay-rate'],
  ['en', 'W-2', 'w2'],
  ['en', 'How do I change my address?', 'address'],
  ['en', 'When am I paid next?', 'next-payday'],
  ['en', 'When do I get paid?', 'next-payday'],
  ['es', '¿Cuándo me pagan?', 'next-payday'],
  ['en', 'My pay is missing', 'missing-pay'],
  ['en', 'How do I change somebody’s department?', 'change-department'],
  ['en', 'Where do I enter an employee’s new bank account?', 'bank-changes'],
  ['en', 'applicants', 'follow-applicants'],
  ['en', 'When does the money leave my account?', 'payroll-submit'],
  ['en', 'How do I add a bonus?', 'pay-bonus'],
  ['es', 'cambiar mi dirección', 'address'],
  ['es', 'olvidé mi contraseña', 'forgotten-password'],
  ['es', '¿Cuántas vacaciones tengo?', 'request-time-off'],
  ['en', 'How much vacation do I have left?', 'request-time-off'],
  ['en', 'Where do I enter a missing Social Security number?', 'missing-tax-ids'],
  ['es', 'No llegó mi pago', 'missing-pay'],
  ['es', 'Me mudé', 'address'],
  ['en', 'quantum chromodynamics', undefined],
])('Help search in %s for "%s" finds the right article', async (language, words, id) => {
  const { fetch } = createSandbox('admin');
  const answer = await fetch(`/helpcenter-rem/articles?search=${encodeURIComponent(words)}`, {
    headers: { 'accept-language': language },
  });
  expect((await answer.json())[0]?.id).toBe(id);
});

test('All links in help articles lead to existing applications', async () => {
  const { world } = createSandbox();
  const all = [...articlesForEverybody, ...articlesForCompanies];
  const links = all.flatMap(({ en, es }) =>
    [...`${en.body}${es.body}`.matchAll(/#\?app=(\w+)/g)].map(([, id]) => id),
  );
  const known = new Set(world.applications.map(({ id }) => id));
  expect(links.filter((id) => !known.has(id!))).toEqual([]);
  expect(new Set(all.map(({ id }) => id)).size).toBe(all.length);
});

test('A help guide lists its articles in order', async () => {
  const { articles } = await begin('admin').read<{ articles: HelpArticle[] }>(
    'GET /helpcenter-rem/guides/first-payroll',
  );
  expect(articles.map(({ id }) => id)).toEqual([
    'payroll-start',
    'payroll-enter-pay',
    'payroll-review',
    'payroll-submit',
  ]);
});

test('A support ticket is created once, appears in the list with its file and gets a reply', async () => {
  const { sandbox, ask, read } = begin('admin');
  const { guid } = sandbox.world.users.find(({ username }) => username === 'admin')!;
  const place = `/landingaux-rem/management/${guid}`;
  const sent: NewTicket = {
    guid,
    caid: bakery,
    requestId: 'r1',
    type: 'PAYROLL',
    title: 'A notice',
    files: [{ name: 'notice.txt', content: btoa('Pay') }],
  };
  const create = (more: Partial<NewTicket> = {}) =>
    ask(`POST ${place}/company/${bakery}/ticket/create`, { ...sent, ...more });
  const before = (await read<{ tickets: Ticket[] }>(`GET ${place}/tickets`)).tickets.length;
  const first = await (await create()).json();
  const again = await (await create()).json();
  expect(again.id).toBe(first.id);
  const { tickets } = await read<{ tickets: Ticket[] }>(`GET ${place}/tickets`);
  expect(tickets).toHaveLength(before + 1);
  expect(tickets[0]!.id).toEqual(first.id);

  pass(5000);
  const ticket = `${place}/company/${bakery}/tickets/${first.id}`;
  const { ticketStatus, supportHistory, files } = await read<TicketDetails>(`GET ${ticket}`);
  expect(ticketStatus).toBe('IN_PROGRESS');
  expect(supportHistory).toHaveLength(1);
  expect(await (await ask(`GET ${ticket}/files/${files![0]!.id}`)).text()).toBe('Pay');

  const reprint: Partial<NewTicket> = {
    requestId: 'r2',
    type: 'REPRINT_W2',
    employees: [{ id: 'W1000', name: '' }],
    year: 2020,
  };
  expect((await create({ ...reprint, deliveryMethod: 'MAIL' })).status).toBe(422);
  expect((await create({ ...reprint, employees: [{ id: 'W9', name: '' }] })).status).toBe(422);
  expect((await create({ ...sent, requestId: 'r3', guid: 'somebody' })).status).toBe(403);
  expect((await begin('cbennett', sandbox).ask(`GET ${place}/tickets`)).status).toBe(403);
});
