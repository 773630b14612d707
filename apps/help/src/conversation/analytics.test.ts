import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import type { Activity, LiveAgentStatus } from '../records/chat';
import { type ChatEvent, trackChatEvent } from './analytics';

type Process = NonNullable<Activity['traceability']>['bizpn'];
const received = (
  bizpn: Process,
  Status?: LiveAgentStatus,
  more: Partial<Activity> = {},
): ChatEvent => ({
  name: 'activityReceived',
  activity: {
    type: Status ? 'event' : 'message',
    traceability: { txnId: 't', conversationId: 'c', bizpn },
    value: { Status },
    ...more,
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
    received('Authenticated - Open Chat', 'queued'),
    [
      'open_chat ResponseReceived',
      'open_chat_live_agent TransactionEnd',
      'open_chat_end_live_agent',
    ],
  ],
  ['another state at the beginning', received('Authenticated - Open Chat', 'connected'), []],
  [
    'an answer',
    received('message'),
    ['send_message ResponseReceived', 'send_message TransactionEnd', 'send_message_end'],
  ],
  [
    'an agent who takes over',
    received('message', 'connected'),
    [
      'live_agent_handoff ResponseReceived',
      'live_agent_handoff TransactionEnd',
      'live_agent_handoff',
    ],
  ],
  ['somebody typing', received('message', undefined, { text: 'TypingStatus.start' }), []],
  [
    'what was never asked for',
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
    'a press for an agent',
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
  const told = fire.mock.calls.map(([name, record]) =>
    [name.replace('authenticated_', ''), record?.['step']].filter(Boolean).join(' '),
  );
  expect(told).toEqual(expected);
});
