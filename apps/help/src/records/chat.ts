import type { Day } from '@vandrel/core/day';

export interface ChatSettingsReply {
  consumerName?: string;
  /**
   * The delay between the last keystroke and the request for suggestions, in milliseconds. A number
   * as text.
   */
  autosuggestTimeout?: string;
  /** The address that returns suggestions. It needs the user's token. */
  autosuggestEndpoint?: string;
  /**
   * The number of minutes without a message from the user after which the service ends the
   * conversation. A number as text.
   */
  idleTimeout?: string;
}
export interface Suggestion {
  term?: string;
}

export interface ChatMetadata {
  accountType?: string;
  firstName?: string;
  branch?: string;
  /** The company's `caid`. */
  clientAccountId?: string;
  clientId?: string;
  clientUniqueIdentifier?: string;
  /** The name of the open application, or "NO_APP_SELECTED". */
  productLocation?: string;
  /** The user's mode in the portal. */
  userType?: string;
}
export interface BegunConversation {
  conversationId: string;
}

export interface Activities {
  activities?: Activity[];
  /** True if the conversation has ended. The service answers 410 to further messages. */
  isOver?: boolean;
}

export interface SentActivity {
  type: 'message' | 'event';
  text?: string;
  /**
   * `ConnectAgent` calls an agent, `DisconnectAgent` leaves the agent or the queue,
   * `EndConversation` ends the conversation.
   */
  eventName?: ChatEventName;
  /**
   * The `caid` of the company that is selected now. Missing if it is the one with which the
   * conversation began.
   */
  clientAccountId?: string;
}
export const largestChatFileMb = 10;

export interface Activity {
  id: string;
  /** The number by which the service orders the activities. There can be gaps. */
  at: number;
  type: 'message' | 'event';
  from?: 'user' | 'assistant' | 'agent';
  /**
   * "TypingStatus.start" means that the other side is typing, until the next activity from that
   * side. Show it below all messages.
   */
  text?: string;
  originationTimestamp?: number;
  /**
   * `txnId` is the id of the user's activity. The activities that answer it have the same `txnId`.
   */
  traceability?: {
    txnId?: string;
    conversationId?: string;
    bizpn?: 'Authenticated - Open Chat' | 'message' | 'ConnectAgent';
  };
  eventName?: ChatEventName;
  value?: {
    /** Sent with the event `LiveAgentStatus`. */
    Status?: LiveAgentStatus;
    /** Sent with the event `LiveAgentAlias`, when an agent takes over: the agent's name. */
    Alias?: string;
  };
  /** True if the activity counts as unread until the user has seen it. */
  incrementUnread?: boolean;
  originalMessageId?: string;
  /**
   * A `contentUrl` without a host belongs to the file-sharing service, or else to the portal's own
   * host. It is loaded by GET with the parameter `conversationId`.
   */
  attachments?: { name?: string; contentUrl?: string }[];
  /**
   * Links to places in the portal, as parameters of its address: `{ appCode, caid, mode }`, or `{
   * bulldozer, bulldozerContext }` with JSON text.
   */
  links?: Record<string, string | null>[];
  /** Content that is shown in addition to the text. */
  customRender?: CheckStubsRender | LinkRender;
}
export type LiveAgentStatus = 'queued' | 'connected' | 'unavailable' | 'disconnected';
export type ChatEventName =
  | 'EndConversation'
  | 'FileReady'
  | 'LiveAgentAlias'
  | 'LiveAgentStatus'
  | 'TypingStatus'
  | 'UserDisconnect'
  | 'ConnectAgent'
  | 'DisconnectAgent'
  | 'TextInputEvent'
  | 'RedirectEvent';

interface CheckStubsRender {
  renderType: 'CheckStubs';
  customRenderPayload?: { checkstubList?: ChatCheckStub[] };
}
/** Adds a button for the first of the `links`. */
interface LinkRender {
  renderType: 'Link';
  customRenderPayload: Record<string, never>;
}
export interface ChatCheckStub {
  checkNumber: string;
  checkDate?: Day;
  /** The first and the last day of the pay period. */
  startDate?: Day;
  endDate?: Day;
  /** The exact amount. A text if a number would round it. */
  netPay?: number | string;
  hoursWorked?: number | string;
}
