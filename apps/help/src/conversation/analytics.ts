import { Tracker } from '@vandrel/framework/tracking';
import type { Activity } from '../records/chat';
import { agentStatusOf, isHandOff, isStandalone } from './activities';
import { type ChatElementEvent, dispatchChatElementEvent } from './element-events';

type TracedActivity = Partial<Activity> & { traceability: NonNullable<Activity['traceability']> };

export type PlainChatEventName = Extract<
  ChatElementEvent,
  | 'connectToConversationError'
  | 'createActivityError'
  | 'createConversationRequest'
  | 'createConversationResponse'
  | 'sendActivityError'
  | 'trackChatSessionId'
  | 'trackContinueAuthConvo'
  | 'websocketError'
  | `ozm${string}`
>;

export type ChatEvent =
  | { name: PlainChatEventName; conversationId?: string; activity?: TracedActivity }
  | { name: 'trackChatOpen' }
  | { name: 'chatReadyTrace'; activity: TracedActivity }
  | { name: 'reuseConversation'; activity: TracedActivity }
  | { name: 'activitySent'; activity: TracedActivity }
  | { name: 'activityReceived'; activity: TracedActivity }
  | { name: 'buttonClicked'; eventName?: Activity['eventName']; activity: TracedActivity }
  | { name: 'fileUploadStarted'; fileUploadTxnId: string }
  | { name: 'fileUploadCompleted'; fileUploadTxnId: string };

const ChatTransactionEvent = {
  AuthenticatedOpenChat: 'authenticated_open_chat',
  AuthenticatedOpenChat_New: 'authenticated_open_chat_new',
  AuthenticatedOpenChat_Continue: 'authenticated_open_chat_continue',
  AuthenticatedOpenChat_LiveAgent: 'authenticated_open_chat_live_agent',
  AuthenticatedSendMessage: 'authenticated_send_message',
  AuthenticatedClickedToLiveAgent: 'authenticated_clicked_to_live_agent',
  AuthenticatedLiveAgentHandoff: 'authenticated_live_agent_handoff',
  AuthenticatedFileDownload: 'authenticated_file_download',
} as const;
type TransactionEvent = keyof typeof ChatTransactionEvent;

const ChatTimingEvent = {
  AuthenticatedOpenChat_Start: 'authenticated_open_chat_start',
  AuthenticatedOpenChat_End_New: 'authenticated_open_chat_end_new',
  AuthenticatedOpenChat_End_Continue: 'authenticated_open_chat_end_continue',
  AuthenticatedOpenChat_End_LiveAgent: 'authenticated_open_chat_end_live_agent',
  AuthenticatedSendMessage_Start: 'authenticated_send_message_start',
  AuthenticatedSendMessage_End: 'authenticated_send_message_end',
  AuthenticatedClickedToLiveAgent_Start: 'authenticated_clicked_to_live_agent_start',
  AuthenticatedClickedToLiveAgent_End: 'authenticated_clicked_to_live_agent_end',
  AuthenticatedLiveAgentHandoff: 'authenticated_live_agent_handoff',
  AuthenticatedFileUpload_Start: 'authenticated_file_upload_start',
  AuthenticatedFileUpload_End: 'authenticated_file_upload_end',
} as const;

export type TransactionStep =
  'TransactionStart' | 'RequestInitiated' | 'ResponseReceived' | 'TransactionEnd' | 'Error';
const startSteps: readonly TransactionStep[] = ['TransactionStart', 'RequestInitiated'];
const endSteps: readonly TransactionStep[] = ['ResponseReceived', 'TransactionEnd'];

/**
 * Reports the steps of a transaction to analytics. It never contains the text of a message or the
 * name of a file.
 */
export function logTransaction(
  event: TransactionEvent,
  steps: readonly TransactionStep[],
  traceability: object,
): void {
  for (const step of steps) {
    Tracker.events.fire(ChatTransactionEvent[event], {
      category: 'Chat transaction',
      step,
      ...traceability,
    });
  }
}
const track = (event: keyof typeof ChatTimingEvent, txnId?: string) =>
  Tracker.events.fire(ChatTimingEvent[event], { category: 'Chat timing', txnId });

type ChatEventTrackers = {
  [N in Exclude<ChatEvent['name'], PlainChatEventName>]: (
    event: Extract<ChatEvent, { name: N }>,
  ) => void;
};

const chatEventTrackers: ChatEventTrackers = {
  trackChatOpen: () => track('AuthenticatedOpenChat_Start'),
  chatReadyTrace({ activity }) {
    logTransaction('AuthenticatedOpenChat_New', ['TransactionEnd'], activity.traceability);
    track('AuthenticatedOpenChat_End_New');
  },
  reuseConversation({ activity }) {
    logTransaction('AuthenticatedOpenChat_Continue', ['TransactionEnd'], activity.traceability);
    track('AuthenticatedOpenChat_End_Continue');
  },
  activitySent({ activity }) {
    const { traceability, type } = activity;
    if (!traceability.txnId) return;
    logTransaction('AuthenticatedSendMessage', startSteps, traceability);
    if (type === 'message' && !isStandalone(activity))
      track('AuthenticatedSendMessage_Start', traceability.txnId);
  },
  buttonClicked({ activity: { eventName, traceability } }) {
    if (eventName !== 'ConnectAgent') return;
    if (traceability.txnId)
      logTransaction('AuthenticatedClickedToLiveAgent', startSteps, traceability);
    track('AuthenticatedClickedToLiveAgent_Start');
  },
  activityReceived({ activity }) {
    if (isStandalone(activity)) return;
    logReceived(activity);
    timeReceived(activity);
  },
  fileUploadStarted: ({ fileUploadTxnId }) =>
    track('AuthenticatedFileUpload_Start', fileUploadTxnId),
  fileUploadCompleted: ({ fileUploadTxnId }) =>
    track('AuthenticatedFileUpload_End', fileUploadTxnId),
};

export function trackChatEvent({ name, ...detail }: ChatEvent): void {
  dispatchChatElementEvent(name, detail);
  const trackers = chatEventTrackers as Partial<Record<string, (event: object) => void>>;
  trackers[name]?.(detail);
}

function logReceived(activity: TracedActivity) {
  const { traceability } = activity;
  const { bizpn, txnId } = traceability;
  const status = agentStatusOf(activity);
  if (bizpn === 'Authenticated - Open Chat') {
    if (!status || status === 'queued')
      logTransaction('AuthenticatedOpenChat', ['ResponseReceived'], traceability);
    if (status === 'queued')
      logTransaction('AuthenticatedOpenChat_LiveAgent', ['TransactionEnd'], traceability);
    return;
  }
  if (!txnId) return;
  if (isHandOff(activity)) logTransaction('AuthenticatedLiveAgentHandoff', endSteps, traceability);
  if (status) return;
  const event =
    bizpn === 'ConnectAgent' ? 'AuthenticatedClickedToLiveAgent' : 'AuthenticatedSendMessage';
  logTransaction(event, endSteps, traceability);
}

function timeReceived(activity: TracedActivity) {
  const { bizpn, txnId } = activity.traceability;
  const status = agentStatusOf(activity);
  if (bizpn === 'Authenticated - Open Chat') {
    if (status === 'queued') track('AuthenticatedOpenChat_End_LiveAgent');
    return;
  }
  if (bizpn === 'ConnectAgent') {
    track('AuthenticatedClickedToLiveAgent_End');
    return;
  }
  if (!txnId) return;
  if (!status) track('AuthenticatedSendMessage_End', txnId);
  if (isHandOff(activity)) track('AuthenticatedLiveAgentHandoff', txnId);
}
