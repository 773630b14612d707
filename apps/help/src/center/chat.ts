import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { Conversation } from '../conversation/conversation';

/**
 * True if the user can open the assistant. It is only for signed-in client users, not for staff. It
 * becomes false once a request shows that the firm has no assistant.
 */
export const canChat = (): boolean =>
  UserInfoHelper.helper !== undefined &&
  !isStaff() &&
  findScreen('components', 'QuonChat') !== undefined &&
  !inject(Conversation).hasNoAssistant;

/** Opens the assistant. Resolves once its dialog is open. */
export const openChat = (message?: string): Promise<void> =>
  quon.api.loadChatDialog({ referer: 'HelpCenter', ...(message !== undefined && { message }) });
