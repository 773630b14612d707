import { DeviceProfile } from '@vandrel/framework/device';
import { openOutside } from '@vandrel/framework/open-outside';
import { tracked } from '@vandrel/framework/tracking';
import { pickBy } from 'es-toolkit';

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

/** That page takes it from there at once. In its address the browser would keep it for its next user. */
const leftAt = 'webChatData';

/** By way of a page that posts the record. */
export async function launchWebChat(record: WebChatRecord): Promise<unknown> {
  void tracked(() => localStorage.setItem(leftAt, JSON.stringify(pickBy(record, Boolean))));
  try {
    return await openOutside(`/live-chat.html#?webChatUrl=${encodeURIComponent(webChatUrl)}`, LIVE_CHAT_WINDOW_OPTIONS);
  } catch (error) {
    localStorage.removeItem(leftAt);
    throw error;
  }
}
