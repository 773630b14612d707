import { inLanguage, maybe, record, textIds } from '@vandrel/framework/answers';
import { get, post, put, restService } from '@vandrel/framework/rest-service';
import type { Activities, Activity, BegunConversation, ChatMetadata, ChatSettingsReply, SentActivity } from '../records/chat';

const activity = '/conversations/:conversationId/activities';

const calls = {
  settings: record(get<ChatSettingsReply>()('/api/Settings')),
  begin: record(post<BegunConversation, ChatMetadata>()('/conversations')),
  activities: maybe(get<Activities>()(`${activity}?after=:after`)),
  say: maybe(put<Activity, SentActivity>()(`${activity}/:id`)),
  sendFile: maybe(put<Activity, FormData>()('/conversations/:conversationId/files/:id')),
};

/** The assistant’s service. */
export const chat = restService(['vandrel.quonbot.remote.url', '/chat-rem'], calls, { ...inLanguage, ...textIds });
