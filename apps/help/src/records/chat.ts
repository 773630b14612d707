import type { Day } from '@vandrel/core/day';

export interface ChatSettingsReply {
  consumerName?: string;
  /** A number as text: milliseconds after the last key. */
  autosuggestTimeout?: string;
  /** Where suggestions come from, for whoever sends their token. */
  autosuggestEndpoint?: string;
  /** A number as text: minutes without a message from the user, after which the service ends the conversation. */
  idleTimeout?: string;
}
export interface Suggestion {
  term?: string;
}

/** With what a conversation begins. */
export interface ChatMetadata {
  accountType?: string;
  firstName?: string;
  branch?: string;
  /** The company's `caid`. */
  clientAccountId?: string;
  clientId?: string;
  clientUniqueIdentifier?: string;
  /** "NO_APP_SELECTED" where there is none. */
  productLocation?: string;
  /** The mode. */
  userType?: string;
}
export interface BegunConversation {
  conversationId: string;
}

export interface Activities {
  activities?: Activity[];
  /** What is over takes nothing more: sending to it is refused with 410. */
  isOver?: boolean;
}

export interface SentActivity {
  type: 'message' | 'event';
  text?: string;
  /** `ConnectAgent` asks for an agent, `DisconnectAgent` leaves the agent or the queue, `EndConversation` ends it all. */
  eventName?: ChatEventName;
  /** The `caid` of the company that is chosen at the moment; left out, the one that the conversation has begun with. */
  clientAccountId?: string;
}
export const largestChatFileMb = 10;

export interface Activity {
  id: string;
  /** The service's running number, and the order. Numbers may be missing. */
  at: number;
  type: 'message' | 'event';
  from?: 'user' | 'assistant' | 'agent';
  /** "TypingStatus.start": the other side is writing, until something else comes from it. Draw it last. */
  text?: string;
  originationTimestamp?: number;
  /** `txnId`: the id of the user's activity, on itself and on what answers it. */
  traceability?: { txnId?: string; conversationId?: string; bizpn?: 'Authenticated - Open Chat' | 'message' | 'ConnectAgent' };
  eventName?: ChatEventName;
  value?: {
    /** Of `LiveAgentStatus`. */
    Status?: LiveAgentStatus;
    /** Of `LiveAgentAlias`, by which an agent takes over: their name. */
    Alias?: string;
  };
  /** It counts as unread until the user has seen it. */
  incrementUnread?: boolean;
  originalMessageId?: string;
  /** A path is one of the file-sharing service, GET with `conversationId=`; without a host for that service, of the page's own. */
  attachments?: { name?: string; contentUrl?: string }[];
  /** Places in the portal, as keys of the hash query: `{ appCode, caid, mode }`, or `{ bulldozer, bulldozerContext }` with JSON text. */
  links?: Record<string, string | null>[];
  /** Beside the text. */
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
/** Nothing but the text, with a button for the first of the links. */
interface LinkRender {
  renderType: 'Link';
  customRenderPayload: Record<string, never>;
}
export interface ChatCheckStub {
  checkNumber: string;
  checkDate?: Day;
  /** Of the pay period, both in it. */
  startDate?: Day;
  endDate?: Day;
  /** Exact figures: a number, or a text where a number would round it. */
  netPay?: number | string;
  hoursWorked?: number | string;
}
