import { createSandbox, type Sandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import type { HelpArticle, HelpCategory } from '../src/records/center';
import type { Activities, Activity, BegunConversation, SentActivity } from '../src/records/chat';
import type { NewTicket, Ticket, TicketDetails, TicketList } from '../src/records/tickets';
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
  const read = async <T>(address: string, sent?: object): Promise<T> => {
    const answer = await ask(address, sent);
    return answer.json();
  };
  return { sandbox, ask, read };
}
async function beginChat(username?: string, sandbox?: Sandbox) {
  const caller = begin(username, sandbox);
  const metadata = { clientAccountId: username && bakery };
  const { conversationId } = await caller.read<BegunConversation>(
    'POST /chat-rem/conversations',
    metadata,
  );
  const place = `/chat-rem/conversations/${conversationId}`;
  const say = (id: string, sent: SentActivity) => caller.ask(`PUT ${place}/activities/${id}`, sent);
  const loadActivities = (after = 0) =>
    caller.read<Activities>(`GET ${place}/activities?after=${after}`);
  const lastActivity = async () => {
    const { activities = [] } = await loadActivities();
    return activities.at(-1)!;
  };
  const agentStatuses = async () => {
    const { activities = [] } = await loadActivities();
    return activities.flatMap(({ value }) => value?.Status ?? []);
  };
  return { ...caller, conversationId, place, say, loadActivities, lastActivity, agentStatuses };
}

test('The assistant’s check stub matches payroll, and a message sent twice appears once', async () => {
  const { say, loadActivities, lastActivity, read } = await beginChat('employee');
  for (let times = 0; times < 2; times += 1) {
    const answer = await say('m1', { type: 'message', text: 'My last check stub, please' });
    expect(answer.status).toBe(200);
  }
  expect(await lastActivity()).toMatchObject({ text: 'TypingStatus.start' });
  pass(1000);
  const { activities = [] } = await loadActivities();
  expect(activities.map(({ from }) => from)).toEqual(['assistant', 'user', 'assistant']);
  const payload: any = activities.at(-1)!.customRender!.customRenderPayload;
  const { data: own } = await read<any>(`GET /payroll-rem/checkstubs?caid=${bakery}&own=true`);
  expect(payload.checkstubList[0]).toMatchObject({
    checkNumber: own[0].checkNumber,
    netPay: own[0].netPayAmount,
  });
  expect(Number(payload.checkstubList[0].hoursWorked)).toBeGreaterThan(0);
  expect(await loadActivities(activities.at(-1)!.at)).toMatchObject({ activities: [] });
});

test('An agent joins the chat and receives files, and the next user finds no agent available', async () => {
  const chat = await beginChat('employee');
  const { sandbox, ask, say, place, lastActivity, agentStatuses, conversationId } = chat;
  await say('a', { type: 'event', eventName: 'ConnectAgent' });
  await say('b', { type: 'event', eventName: 'ConnectAgent' });
  expect(await agentStatuses()).toEqual(['queued']);
  pass(5000);
  expect(await agentStatuses()).toEqual(['queued', 'connected']);

  const form = (name: string) => {
    const parts = new FormData();
    parts.append('file', new File(['1234'], name));
    return parts;
  };
  const refusal = await ask(`PUT ${place}/files/f0`, form('infected.pdf'));
  expect(refusal.headers.get('x-virus-id')).toBeTruthy();
  const sent = await chat.read<Activity>(`PUT ${place}/files/f1`, form('license.pdf'));
  const [attachment] = sent.attachments!;
  const file = await ask(`GET ${attachment!.contentUrl}?conversationId=${conversationId}`);
  expect(await file.text()).toBe('1234');
  pass(2000);
  expect(await lastActivity()).toMatchObject({
    from: 'agent',
    text: expect.stringContaining('license.pdf'),
  });

  const other = await beginChat('colleague', sandbox);
  await other.say('a', { type: 'event', eventName: 'ConnectAgent' });
  expect(await other.agentStatuses()).toEqual(['unavailable']);
  const forbidden = await other.ask(`GET ${place}/activities`);
  expect(forbidden.status).toBe(404);
});

test('A chat outlives the session, but ends after a long silence and accepts no more messages', async () => {
  const { sandbox, say, loadActivities, place } = await beginChat('employee');
  sandbox.world.sessions.clear();
  const answer = await sandbox.fetch(`${place}/activities`);
  expect(answer.status).toBe(401);
  pass(16 * 60_000);
  const { activities = [], isOver } = await loadActivities();
  expect(activities.at(-1)!.eventName).toBe('EndConversation');
  expect(isOver).toBe(true);
  const refusal = await say('m', { type: 'message', text: 'Still there?' });
  expect(refusal.status).toBe(410);
});

test('Before signing in, users get help with signing in only', async () => {
  const { sandbox, ask, read, say, lastActivity, place } = await beginChat();
  const categories = await read<HelpCategory[]>('GET /helpcenter-rem/categories');
  expect(categories.map(({ id }) => id)).toEqual(['SIGN_IN']);
  for (const address of [
    '/helpcenter-rem/articles/hire',
    '/chat-rem/suggestions?searchInput=pay',
    '/landingaux-rem/addressSuggestions?search=12',
  ]) {
    const refusal = await ask(`GET ${address}`);
    expect(refusal.status, address).toBe(401);
  }

  await say('m', { type: 'message', text: 'I forgot my password' });
  pass(1000);
  const answer = await lastActivity();
  expect(answer.text).toContain('Enter the code');

  const afterSignIn = await begin('employee', sandbox).ask(`GET ${place}/activities`);
  expect(afterSignIn.status).toBe(404);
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
  const [bestMatch] = await answer.json();
  expect(bestMatch?.id).toBe(id);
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
  const newTicket: NewTicket = {
    guid,
    caid: bakery,
    requestId: 'r1',
    type: 'PAYROLL',
    title: 'A notice',
    files: [{ name: 'notice.txt', content: btoa('Pay') }],
  };
  const createAddress = `POST ${place}/company/${bakery}/ticket/create`;
  const { tickets: before } = await read<TicketList>(`GET ${place}/tickets`);
  const created = await read<Ticket>(createAddress, newTicket);
  const repeated = await read<Ticket>(createAddress, newTicket);
  expect(repeated.id).toBe(created.id);
  const { tickets } = await read<TicketList>(`GET ${place}/tickets`);
  expect(tickets).toHaveLength(before.length + 1);
  expect(tickets[0]!.id).toEqual(created.id);

  pass(5000);
  const ticket = `${place}/company/${bakery}/tickets/${created.id}`;
  const { ticketStatus, supportHistory, files } = await read<TicketDetails>(`GET ${ticket}`);
  expect(ticketStatus).toBe('IN_PROGRESS');
  expect(supportHistory).toHaveLength(1);
  const file = await ask(`GET ${ticket}/files/${files![0]!.id}`);
  expect(await file.text()).toBe('Pay');

  const reprint: NewTicket = {
    ...newTicket,
    requestId: 'r2',
    type: 'REPRINT_W2',
    employees: [{ id: 'W1000', name: '' }],
    year: 2020,
  };
  const statusOf = async (ticketToCreate: NewTicket) => {
    const answer = await ask(createAddress, ticketToCreate);
    return answer.status;
  };
  expect(await statusOf({ ...reprint, deliveryMethod: 'MAIL' })).toBe(422);
  expect(await statusOf({ ...reprint, employees: [{ id: 'W9', name: '' }] })).toBe(422);
  expect(await statusOf({ ...newTicket, requestId: 'r3', guid: 'somebody' })).toBe(403);
  const toEmployee = await begin('cbennett', sandbox).ask(`GET ${place}/tickets`);
  expect(toEmployee.status).toBe(403);
});
