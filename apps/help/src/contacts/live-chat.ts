import { DeviceProfile } from '@vandrel/framework/device';
import { openOutside } from '@vandrel/framework/open-outside';

/** With what the outside service opens a conversation. */
export interface WebChatRecord {
  personName: string;
  userType?: string;
  productLocation: string;
  email?: string;
  clientId?: string;
  phone?: string;
  message?: string;
  accountType?: string;
  branch?: string;
  language: string;
  source?: string;
}

const LIVE_CHAT_WINDOW_OPTIONS = { name: 'live-chat', width: 440, height: 640 } as const;
const webChatUrl = import.meta.env.VITE_LIVE_CHAT;

/** People answer there. The phone app has no page of its own that could hand over. */
export const hasLiveChat = (): boolean => Boolean(webChatUrl) && !DeviceProfile.isNative;

/** By way of a page that posts the record. Behind the `#` no server gets to see it. */
export function launchWebChat(record: WebChatRecord): Promise<unknown> {
  const given = Object.entries({ webChatUrl, ...record }).filter(([, value]) => value);
  const query = given.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&');
  return openOutside(`/live-chat.html#?${query}`, LIVE_CHAT_WINDOW_OPTIONS);
}
