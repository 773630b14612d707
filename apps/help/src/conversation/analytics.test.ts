import { Tracker } from '@vandrel/framework/tracking';
import { compact } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import type { Activity, LiveAgentStatus } from '../records/chat';
import { type ChatEvent, trackChatEvent } from './analytics';

type Process = NonNullable<Activity['traceability']>['bizpn'];
interface ReceivedActivity {
  agentStatus?: LiveAgentStatus;
  text?: string;
}
const received = (bizpn: Process, { agentStatus, text }: ReceivedActivity = {}): ChatEvent => ({
  name: 'activityReceived',
  activity: {
    type: agentStatus ? 'event' : 'message',
    traceability: { txnId: 't', conversationId: 'c', bizpn },
    value: { Status: agentStatus },
    text,
  },
});
const traceability = { txnId: 't', conversationId: 'c', bizpn: 'message' as const };

test.each<[string, ChatEvent, string[]]>([
  [
    'a new conversation',
    { name: 'chatReadyTrace', activity: { traceability } },
    ['open_chat_new TransactionEnd', 'open_chat_end_new'],
  ],
  ['the greeting', received('Authenticated - Open Chat'), ['open_chat ResponseReceived']],
  [
    'a conversation that begins in the queue',
    received('Authenticated - Open Chat', { agentStatus: 'queued' }),
    [
      'open_chat ResponseReceived',
      'open_chat_live_agent TransactionEnd',
      'open_chat_end_live_agent',
    ],
  ],
  [
    'another state at the beginning',
    received('Authenticated - Open Chat', { agentStatus: 'connected' }),
    [],
  ],
  [
    'an answer',
    received('message'),
    ['send_message ResponseReceived', 'send_message TransactionEnd', 'send_message_end'],
  ],
  [
    'an agent who takes over',
    received('message', { agentStatus: 'connected' }),
    [
      'live_agent_handoff ResponseReceived',
      'live_agent_handoff TransactionEnd',
      'live_agent_handoff',
    ],
  ],
  ['a typing notice', received('message', { text: 'TypingStatus.start' }), []],
  [
    'a message without a transaction',
    {
      name: 'activitySent',
      activity: { type: 'message', traceability: { ...traceability, txnId: undefined } },
    },
    [],
  ],
  [
    'a message',
    { name: 'activitySent', activity: { type: 'message', traceability } },
    ['send_message TransactionStart', 'send_message RequestInitiated', 'send_message_start'],
  ],
  [
    'a click to call an agent',
    { name: 'buttonClicked', activity: { eventName: 'ConnectAgent', traceability } },
    [
      'clicked_to_live_agent TransactionStart',
      'clicked_to_live_agent RequestInitiated',
      'clicked_to_live_agent_start',
    ],
  ],
])('Chat analytics reports %s', (_, event, expected) => {
  const fire = vi.spyOn(Tracker.events, 'fire').mockReturnValue(undefined);
  trackChatEvent(event);
  const reported = fire.mock.calls.map(([name, record]) =>
    compact([name.replace('authenticated_', ''), record?.['step']]).join(' '),
  );
  expect(reported).toEqual(expected);
});
