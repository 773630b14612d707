import { answers } from '@vandrel/framework/answers';
import { get, post, put, restService } from '@vandrel/framework/rest-service';
import type { Activities, Activity, BegunConversation, ChatMetadata, ChatSettingsReply, SentActivity } from '../records/chat';

const activity = '/conversations/:conversationId/activities';

const calls = {
  settings: get<ChatSettingsReply>()('/api/Settings'),
  begin: post<BegunConversation, ChatMetadata>()('/conversations'),
  activities: get<Activities>()(`${activity}?after=:after`),
  say: put<Activity, SentActivity>()(`${activity}/:id`),
  sendFile: put<Activity, FormData>()('/conversations/:conversationId/files/:id'),
};

/** The assistant’s service. */
export const chat = restService(['vandrel.quonbot.remote.url', '/chat-rem'], calls, answers);
