import { Tracker } from '@vandrel/framework/tracking';
import type { Activity } from '../records/chat';
import { agentStatusOf, isHandOff, isStandalone } from './activities';
import { type ChatElementEvent, dispatchChatElementEvent } from './element-events';

type Told = Partial<Activity> & { traceability: NonNullable<Activity['traceability']> };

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
  | { name: PlainChatEventName; conversationId?: string; activity?: Told }
  | { name: 'trackChatOpen' }
  | { name: 'chatReadyTrace'; activity: Told }
  | { name: 'reuseConversation'; activity: Told }
  | { name: 'activitySent'; activity: Told }
  | { name: 'activityReceived'; activity: Told }
  | { name: 'buttonClicked'; eventName?: Activity['eventName']; activity: Told }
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

type Step =
  'TransactionStart' | 'RequestInitiated' | 'ResponseReceived' | 'TransactionEnd' | 'Error';
const starting: readonly Step[] = ['TransactionStart', 'RequestInitiated'];
const ending: readonly Step[] = ['ResponseReceived', 'TransactionEnd'];

/**
 * Reports the steps of a transaction to analytics. It never contains the text of a message or the
 * name of a file.
 */
export function logTransaction(
  event: TransactionEvent,
  steps: readonly Step[],
  traceability: object,
  failed?: { sts: 'FAIL' },
): void {
  for (const step of steps) {
    Tracker.events.fire(ChatTransactionEvent[event], {
      category: 'Chat transaction',
      step,
      ...traceability,
      ...failed,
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
    logTransaction('AuthenticatedSendMessage', starting, traceability);
    if (type === 'message' && !isStandalone(activity))
      track('AuthenticatedSendMessage_Start', traceability.txnId);
  },
  buttonClicked({ activity: { eventName, traceability } }) {
    if (eventName !== 'ConnectAgent') return;
    if (traceability.txnId)
      logTransaction('AuthenticatedClickedToLiveAgent', starting, traceability);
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
  (chatEventTrackers as Partial<Record<ChatElementEvent, (event: object) => void>>)[name]?.(detail);
}

function logReceived(activity: Told) {
  const { traceability } = activity;
  const { bizpn, txnId } = traceability;
  const status = agentStatusOf(activity);
  if (bizpn === 'Authenticated - Open Chat') {
    if (!status || status === 'queued')
      logTransaction('AuthenticatedOpenChat', ['ResponseReceived'], traceability);
    if (status === 'queued')
      logTransaction('AuthenticatedOpenChat_LiveAgent', ['TransactionEnd'], traceability);
  } else if (!txnId) return;
  else if (!status) {
    logTransaction(
      bizpn === 'ConnectAgent' ? 'AuthenticatedClickedToLiveAgent' : 'AuthenticatedSendMessage',
      ending,
      traceability,
    );
  } else if (isHandOff(activity))
    logTransaction('AuthenticatedLiveAgentHandoff', ending, traceability);
}

function timeReceived(activity: Told) {
  const { bizpn, txnId } = activity.traceability;
  const status = agentStatusOf(activity);
  if (bizpn === 'Authenticated - Open Chat') {
    if (status === 'queued') track('AuthenticatedOpenChat_End_LiveAgent');
  } else if (bizpn === 'ConnectAgent') track('AuthenticatedClickedToLiveAgent_End');
  else if (!txnId) return;
  else if (!status) track('AuthenticatedSendMessage_End', txnId);
  else if (isHandOff(activity)) track('AuthenticatedLiveAgentHandoff', txnId);
}
