import { DeviceProfile } from '@vandrel/framework/device';
import { openOutside } from '@vandrel/framework/open-outside';
import { tracked } from '@vandrel/framework/tracking';
import { pickBy } from 'es-toolkit';

/** The data that the chat service gets when the user starts a live chat. */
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

/**
 * True if the user can chat with a person. The phone app can't open the page that starts the chat.
 */
export const hasLiveChat = (): boolean => Boolean(webChatUrl) && !DeviceProfile.isNative;

/**
 * The local storage key of the data for the chat page, which removes it at once. In the page's
 * address, the data would stay in the browser history for the next user.
 */
const storageKey = 'webChatData';

/** Opens the live chat in a new window, through a page that posts the data to the chat service. */
export async function launchWebChat(record: WebChatRecord): Promise<unknown> {
  void tracked(() => localStorage.setItem(storageKey, JSON.stringify(pickBy(record, Boolean))));
  try {
    return await openOutside(
      `/live-chat.html#?webChatUrl=${encodeURIComponent(webChatUrl)}`,
      LIVE_CHAT_WINDOW_OPTIONS,
    );
  } catch (error) {
    localStorage.removeItem(storageKey);
    throw error;
  }
}
