import { memoryStore } from '@vandrel/core/stores';
import { broadcast, onEvent, topics } from '@vandrel/framework/eventing';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { ChatEvent } from './analytics';
import { Conversation } from './conversation';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  onTestFinished(() => {
    broadcast('VANDREL_USER_LEFT');
  });
});
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
const textsOf = ({ activities }: Conversation) =>
  activities.filter(({ from }) => from === 'user').map(({ text }) => text);

async function begin(username = 'employee', report: (event: ChatEvent) => void = () => undefined) {
  const services = signInToSandbox(username);
  const store = memoryStore();
  const conversation = new Conversation(store, report);
  await conversation.open();
  const looks = () => services.requestsTo('activities?after').length;
  return { ...services, store, conversation, looks };
}

test('Chat messages are sent in order, and one that failed is retried first without a duplicate', async () => {
  const { conversation, holdNextAnswer, loseNextAnswer, conditions, bodiesSentTo } = await begin();
  const letGo = holdNextAnswer('/activities/');
  for (const text of ['one', 'two', 'three']) conversation.say({ text });
  await pass(10);
  expect(bodiesSentTo('/activities/')).toHaveLength(1);
  letGo();
  await pass(10);
  expect(textsOf(conversation)).toEqual(['one', 'two', 'three']);

  // The message has arrived, but its response is lost. Later messages have to wait for it.
  loseNextAnswer('/activities/');
  conversation.say({ text: 'four' });
  conversation.say({ text: 'five' });
  await pass(10);
  expect(conversation.outgoing.map(({ state }) => state)).toEqual(['failed', 'failed']);
  conversation.say({ text: 'six' });
  await pass(3000);
  expect(textsOf(conversation)).toEqual(['one', 'two', 'three', 'four', 'five', 'six']);
  expect(conversation.outgoing).toEqual([]);

  // The service confirms the message with an empty response.
  conditions.add({ address: '/activities/', body: {}, isDone: true, times: 1 });
  conversation.say({ text: 'noted' });
  await pass(10);
  expect(textsOf(conversation).at(-1)).toBe('noted');
  expect(conversation.outgoing).toEqual([]);

  conditions.add({ address: '/activities/', status: 400, times: 1 });
  conversation.say({ text: 'refused' });
  conversation.say({ text: 'seven' });
  await pass(10);
  expect(conversation.outgoing).toMatchObject([{ text: 'refused', state: 'refused' }]);
  expect(textsOf(conversation).at(-1)).toBe('seven');
});

test('Unread chat messages are counted across a reload until the user opens the chat', async () => {
  const counts: number[] = [];
  onEvent(topics.LOGIN_BOT_UPDATE_UNREAD, (payload) => void counts.push(payload.unreadCount));
  const { conversation, store } = await begin();
  const leave = conversation.addViewer();
  await pass(2000);
  expect(conversation.activities).toHaveLength(1);
  conversation.say({ text: 'Thanks' });
  await pass(10);
  leave();
  await pass(3000);
  expect(conversation.unreadCount).toBe(1);

  const reloaded = new Conversation(store, () => undefined);
  await reloaded.open(true);
  expect(reloaded.activities).toEqual(conversation.activities);
  expect(reloaded.unreadCount).toBe(1);
  expect(reloaded.firstMissedMessageId).toEqual(conversation.activities.at(-1)!.id);
  reloaded.addViewer();
  expect(counts).toEqual([1, 1, 0]);
});

test('The chat works even if the browser has no storage left', async () => {
  signInToSandbox('employee');
  const full = { ...memoryStore(), set: () => Promise.reject(new Error('No room')) };
  const conversation = new Conversation(full, () => undefined);
  await conversation.open();
  expect(conversation.phase).toBe('open');
});

test('Unsent chat messages are sent once and in order after a reload', async () => {
  const { conversation, store, conditions, loseNextAnswer } = await begin();
  loseNextAnswer('/activities/');
  conversation.say({ text: 'one' });
  await pass(10);
  conditions.add({ address: '/activities/', status: 503 });
  for (const text of ['two', 'three']) conversation.say({ text });
  await pass(10);
  conditions.clear();
  const reloaded = new Conversation(store, () => undefined);
  await reloaded.open(true);
  await pass(10);
  expect(textsOf(reloaded)).toEqual(['one', 'two', 'three']);
  expect(reloaded.outgoing).toEqual([]);
});

test('A file that can’t be read any more doesn’t hold up later chat messages', async () => {
  const { conversation } = await begin();
  const arrayBuffer = () => Promise.reject(new DOMException('', 'NotReadableError'));
  conversation.say({ file: Object.assign(new File(['8'], 'hours.csv'), { arrayBuffer }) });
  conversation.say({ text: 'Here they are' });
  await pass(10);
  expect(conversation.outgoing).toMatchObject([{ state: 'refused', fault: 'unreadable' }]);
  expect(textsOf(conversation)).toEqual(['Here they are']);
});

test('The chat stops checking for messages when the session ends, and resumes after a new sign-in', async () => {
  const { conversation, conditions, looks } = await begin();
  conversation.addViewer();
  await pass(1500);
  conditions.add({ address: '/activities', status: 401 });
  await pass(20_000);
  const before = looks();
  await pass(60_000);
  expect(looks()).toBe(before);
  conditions.clear();
  broadcast('VANDREL_SESSION_RENEWED');
  await pass(1500);
  expect(looks()).toBeGreaterThan(before);
});

test('A message to an ended chat is sent in the next one, and another user never continues it', async () => {
  const { conversation, store } = await begin();
  const { conversationId } = conversation;
  await pass(2000);
  conversation.say({ eventName: 'EndConversation' });
  await pass(1500);
  expect(conversation.phase).toBe('over');
  conversation.say({ text: 'Hello?' });
  await conversation.startAnew();
  await pass(1500);
  expect(conversation.conversationId).not.toBe(conversationId);
  expect(textsOf(conversation)).toEqual(['Hello?']);

  signInToSandbox('colleague');
  const theirs = new Conversation(store, () => undefined);
  await theirs.open();
  expect(theirs.conversationId).not.toBe(conversation.conversationId);
  expect(textsOf(theirs)).toEqual([]);
});

test('Analytics receives each chat event once, including the queue for an agent, even after a reload', async () => {
  const told: string[] = [];
  const { conversation, store } = await begin('employee', ({ name }) => told.push(name));
  expect(told.splice(0)).toEqual([
    ...[
      'trackChatOpen',
      'createConversationRequest',
      'createConversationResponse',
      'chatReadyTrace',
      'trackChatSessionId',
    ],
  ]);
  conversation.say({ eventName: 'ConnectAgent' });
  await vi.waitFor(async () => {
    await pass(1000);
    expect(told).toContain('ozmLeftLiveAgentQueue');
  });
  expect(told.filter((name) => !name.startsWith('activity'))).toEqual([
    'buttonClicked',
    'ozmEnteredLiveAgentQueue',
    'ozmLeftLiveAgentQueue',
  ]);

  told.length = 0;
  const reloaded = new Conversation(store, ({ name }) => told.push(name));
  await reloaded.open();
  expect(told.splice(0)).toEqual([
    'reuseConversation',
    'trackContinueAuthConvo',
    'trackChatSessionId',
  ]);
  reloaded.say({ eventName: 'EndConversation' });
  await pass(1500);
  expect(told).toContain('ozmEndConversation');
});
