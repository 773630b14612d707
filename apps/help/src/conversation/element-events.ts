import { type Remover, remover } from '@vandrel/framework/remover';

/** The DOM events of the chat, by the names that the firm's analytics tools listen for. */
const elementEvents = {
  activityReceived: 'vcb-activity-received',
  activitySent: 'vcb-activity-sent',
  buttonClicked: 'vcb-button-clicked',
  chatReadyTrace: 'vcb-chat-ready-trace',
  connectToConversationError: 'vcb-connect-to-conversation-error',
  createActivityError: 'vcb-create-activity-error',
  createConversationRequest: 'vcb-create-conversation-request',
  createConversationResponse: 'vcb-create-conversation-response',
  reuseConversation: 'vcb-reuse-conversation',
  sendActivityError: 'vcb-send-activity-error',
  trackAutosuggestDisplayed: 'vcbEventAutoSuggestionBehaviorSuggestion',
  trackAutoSuggestLoading: 'vcbEventAutoSuggestionBehaviorSuggestionsLoading',
  trackAutoSuggestError: 'vcbEventAutoSuggestionBehaviorSuggestionsError',
  trackAutoSuggestionClicked: 'vcbEventAutoSuggestionListSuggestionClick',
  trackChatOpen: 'vcb-track-chat-open',
  trackChatSessionId: 'vcb-track-chat-session-id',
  trackContinueAuthConvo: 'vcb-track-continue-auth-convo',
  trackMessageDisplayed: 'vcb-track-message-displayed',
  trackUserSubmitInput: 'vcbEventUserInputSubmitBehaviorSubmit',
  /** Fired when the connection to the service is lost. */
  websocketError: 'vcb-websocket-error',
  ozmEndConversation: 'ozm-chatbot-end-conversation',
  ozmEnteredLiveAgentQueue: 'ozm-chatbot-entered-live-agent-queue',
  ozmLeftLiveAgentQueue: 'ozm-chatbot-left-live-agent-queue',
  fileUploadStarted: 'qcb-file-upload-started',
  fileUploadCompleted: 'qcb-file-upload-completed',
} as const;
export type ChatElementEvent = keyof typeof elementEvents;

/** The visible views of the conversation, the latest one last. */
const frames: HTMLElement[] = [];

export function registerChatFrame(element: HTMLElement): Remover {
  frames.push(element);
  return remover(() => frames.splice(frames.indexOf(element), 1));
}

/** Fires a DOM event on the latest view, or on the document if the chat is closed. */
export function dispatchChatElementEvent(name: ChatElementEvent, detail: object = {}): void {
  const from = frames.at(-1) ?? (typeof document === 'undefined' ? undefined : document);
  from?.dispatchEvent(
    new CustomEvent(elementEvents[name], { detail, bubbles: true, composed: true }),
  );
}
