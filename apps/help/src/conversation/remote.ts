import {
  idsAsStrings,
  optionalRecord,
  record,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, post, put, restService } from '@vandrel/framework/rest-service';
import type {
  Activities,
  Activity,
  BegunConversation,
  ChatMetadata,
  ChatSettingsReply,
  SentActivity,
} from '../records/chat';

const activity = '/conversations/:conversationId/activities';

const calls = {
  settings: record(get<ChatSettingsReply>()('/api/Settings')),
  /**
   * Each call begins a new conversation. An old one can continue until `activities` answers 404. A
   * visitor's conversation ends when they sign in.
   */
  begin: record(post<BegunConversation, ChatMetadata>()('/conversations')),
  /**
   * Returns the activities after the number `after` in their order, including the user's own. 0
   * returns all. 401 means that the session has expired, but the conversation continues. 404 means
   * that the conversation is gone or belongs to another user.
   */
  activities: optionalRecord(get<Activities>()(`${activity}?after=:after`)),
  /**
   * The client chooses the id. A second request with the same id adds nothing. The same applies to
   * files.
   */
  say: optionalRecord(put<Activity, SentActivity>()(`${activity}/:id`)),
  /**
   * Sends the file as the form field `file`. The service rejects files with a virus, which
   * `uploadFault` recognizes, and answers 413 to files larger than `largestChatFileMb`.
   */
  sendFile: optionalRecord(put<Activity, FormData>()('/conversations/:conversationId/files/:id')),
};

/** The service of the assistant. It also works for visitors who aren't signed in. */
export const chatService = restService(['vandrel.quonbot.remote.url', '/chat-rem'], calls, {
  ...textsInUserLanguage,
  ...idsAsStrings,
});
