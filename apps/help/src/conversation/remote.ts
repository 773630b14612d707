import { idsAsStrings, inLanguage, optionalRecord, record } from '@vandrel/framework/answers';
import { get, post, put, restService } from '@vandrel/framework/rest-service';
import type { Activities, Activity, BegunConversation, ChatMetadata, ChatSettingsReply, SentActivity } from '../records/chat';

const activity = '/conversations/:conversationId/activities';

const calls = {
  settings: record(get<ChatSettingsReply>()('/api/Settings')),
  /** Each call begins another: go on with the last one until its `activities` are a 404. A visitor’s ends with the sign-in. */
  begin: record(post<BegunConversation, ChatMetadata>()('/conversations')),
  /**
   * Those after that number, the user’s own among them, in their order; 0 asks for all. 401: the user’s session has ended, the
   * conversation hasn’t. 404: the service no longer has the conversation, or it is somebody else’s.
   */
  activities: optionalRecord(get<Activities>()(`${activity}?after=:after`)),
  /** Under an id of the sender’s own: sent again, it comes once. So does a file. */
  say: optionalRecord(put<Activity, SentActivity>()(`${activity}/:id`)),
  /** As the part `file`. Refused are files with a virus (`uploadFault` reads that), and with 413 those above `largestChatFileMb`. */
  sendFile: optionalRecord(put<Activity, FormData>()('/conversations/:conversationId/files/:id')),
};

/** The assistant’s service, also before the sign-in. */
export const chatService = restService(['vandrel.quonbot.remote.url', '/chat-rem'], calls, { ...inLanguage, ...idsAsStrings });
