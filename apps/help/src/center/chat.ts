import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { Conversation } from '../conversation/conversation';

/** The assistant is there for client users who have signed in, unless one of them has found that the firm has none. */
export const canChat = (): boolean =>
  UserInfoHelper.helper !== undefined &&
  !isStaff() &&
  findScreen('components', 'QuonChat') !== undefined &&
  !inject(Conversation).hasNoAssistant;

/** Resolves once its dialog is open. */
export const openChat = (message?: string): Promise<void> =>
  quon.api.loadChatDialog({ referer: 'HelpCenter', ...(message !== undefined && { message }) });
