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

const ignoreEvents = () => undefined;

/** Opens the chat of an employee. `reloadPage` returns the conversation after a reload. */
async function openChat(report: (event: ChatEvent) => void = ignoreEvents) {
  const services = signInToSandbox('employee');
  const store = memoryStore();
  const conversation = new Conversation(store, report);
  await conversation.open();
  const pollCount = () => services.requestsTo('activities?after').length;
  const reloadPage = () => new Conversation(store, report);
  return { ...services, store, conversation, pollCount, reloadPage };
}

test('Chat messages are sent one after the other, in their order', async () => {
  const { conversation, holdNextAnswer, bodiesSentTo } = await openChat();
  const releaseAnswer = holdNextAnswer('/activities/');
  for (const text of ['one', 'two', 'three']) conversation.say({ text });
  await pass(10);
  expect(bodiesSentTo('/activities/')).toHaveLength(1);
  releaseAnswer();
  await pass(10);
  expect(textsOf(conversation)).toEqual(['one', 'two', 'three']);
});

test('A chat message whose response was lost is retried first, without a duplicate', async () => {
  const { conversation, loseNextAnswer } = await openChat();
  loseNextAnswer('/activities/');
  conversation.say({ text: 'one' });
  conversation.say({ text: 'two' });
  await pass(10);
  expect(conversation.outgoing.map(({ state }) => state)).toEqual(['failed', 'failed']);

  conversation.say({ text: 'three' });
  await pass(3000);
  expect(textsOf(conversation)).toEqual(['one', 'two', 'three']);
  expect(conversation.outgoing).toEqual([]);
});

test('A chat message counts as sent if the service confirms it with an empty response', async () => {
  const { conversation, conditions } = await openChat();
  conditions.add({ address: '/activities/', body: {}, isDone: true, times: 1 });
  conversation.say({ text: 'noted' });
  await pass(10);
  expect(textsOf(conversation)).toEqual(['noted']);
  expect(conversation.outgoing).toEqual([]);
});

test('A refused chat message doesn’t hold up later ones', async () => {
  const { conversation, conditions } = await openChat();
  conditions.add({ address: '/activities/', status: 400, times: 1 });
  conversation.say({ text: 'refused' });
  conversation.say({ text: 'next' });
  await pass(10);
  expect(conversation.outgoing).toMatchObject([{ text: 'refused', state: 'refused' }]);
  expect(textsOf(conversation)).toEqual(['next']);
});

test('Unread chat messages are counted across a reload until the user opens the chat', async () => {
  const counts: number[] = [];
  onEvent(topics.LOGIN_BOT_UPDATE_UNREAD, (payload) => void counts.push(payload.unreadCount));
  const { conversation, reloadPage } = await openChat();
  const closeChat = conversation.addViewer();
  await pass(2000);
  expect(conversation.activities).toHaveLength(1);
  conversation.say({ text: 'Thanks' });
  await pass(10);
  closeChat();
  await pass(3000);
  expect(conversation.unreadCount).toBe(1);

  const reloaded = reloadPage();
  await reloaded.open({ canBegin: false });
  expect(reloaded.activities).toEqual(conversation.activities);
  expect(reloaded.unreadCount).toBe(1);
  expect(reloaded.firstMissedMessageId).toEqual(conversation.activities.at(-1)!.id);
  reloaded.addViewer();
  expect(counts).toEqual([1, 1, 0]);
});

test('The chat works even if the browser has no storage left', async () => {
  signInToSandbox('employee');
  const fullStore = { ...memoryStore(), set: () => Promise.reject(new Error('No room')) };
  const conversation = new Conversation(fullStore, ignoreEvents);
  await conversation.open();
  expect(conversation.phase).toBe('open');
});

test('Unsent chat messages are sent once and in order after a reload', async () => {
  const { conversation, reloadPage, conditions, loseNextAnswer } = await openChat();
  loseNextAnswer('/activities/');
  conversation.say({ text: 'one' });
  await pass(10);
  conditions.add({ address: '/activities/', status: 503 });
  for (const text of ['two', 'three']) conversation.say({ text });
  await pass(10);
  conditions.clear();
  const reloaded = reloadPage();
  await reloaded.open({ canBegin: false });
  await pass(10);
  expect(textsOf(reloaded)).toEqual(['one', 'two', 'three']);
  expect(reloaded.outgoing).toEqual([]);
});

test('A file that can’t be read any more doesn’t hold up later chat messages', async () => {
  const { conversation } = await openChat();
  const arrayBuffer = () => Promise.reject(new DOMException('', 'NotReadableError'));
  conversation.say({ file: Object.assign(new File(['8'], 'hours.csv'), { arrayBuffer }) });
  conversation.say({ text: 'Here they are' });
  await pass(10);
  expect(conversation.outgoing).toMatchObject([{ state: 'refused', fault: 'unreadable' }]);
  expect(textsOf(conversation)).toEqual(['Here they are']);
});

test('The chat stops checking for messages when the session ends, and resumes after a new sign-in', async () => {
  const { conversation, conditions, pollCount } = await openChat();
  conversation.addViewer();
  await pass(1500);
  conditions.add({ address: '/activities', status: 401 });
  await pass(20_000);
  const countAtEnd = pollCount();
  await pass(60_000);
  expect(pollCount()).toBe(countAtEnd);

  conditions.clear();
  broadcast('VANDREL_SESSION_RENEWED');
  await pass(1500);
  expect(pollCount()).toBeGreaterThan(countAtEnd);
});

test('A message to an ended chat is sent in the next one, and another user never continues it', async () => {
  const { conversation, store } = await openChat();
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
  const ofColleague = new Conversation(store, ignoreEvents);
  await ofColleague.open();
  expect(ofColleague.conversationId).not.toBe(conversation.conversationId);
  expect(textsOf(ofColleague)).toEqual([]);
});

test('Analytics receives each chat event once, including the queue for an agent, even after a reload', async () => {
  let reported: string[] = [];
  const { conversation, reloadPage } = await openChat(({ name }) => reported.push(name));
  expect(reported).toEqual([
    'trackChatOpen',
    'createConversationRequest',
    'createConversationResponse',
    'chatReadyTrace',
    'trackChatSessionId',
  ]);

  reported = [];
  conversation.say({ eventName: 'ConnectAgent' });
  await vi.waitFor(async () => {
    await pass(1000);
    expect(reported).toContain('ozmLeftLiveAgentQueue');
  });
  expect(reported.filter((name) => !name.startsWith('activity'))).toEqual([
    'buttonClicked',
    'ozmEnteredLiveAgentQueue',
    'ozmLeftLiveAgentQueue',
  ]);

  reported = [];
  const reloaded = reloadPage();
  await reloaded.open();
  expect(reported).toEqual(['reuseConversation', 'trackContinueAuthConvo', 'trackChatSessionId']);
  reloaded.say({ eventName: 'EndConversation' });
  await pass(1500);
  expect(reported).toContain('ozmEndConversation');
});
