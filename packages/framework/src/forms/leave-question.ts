import { inject } from '../injector/injector';
import { DirtyPromptMessage, type VandrelMessage } from '../messages/messages';
import { INotificationService } from '../notifications/notifications';

/** Asks whether to leave unsaved work behind, in the usual words or those of the message; resolves to the answer. */
export type LeaveQuestion = (message?: VandrelMessage) => Promise<boolean>;

/** Closing the question without a choice is staying. */
export const askToLeave: LeaveQuestion = async (message) => {
  const { value } = await inject(INotificationService).displayDirtyMessage({ message });
  return value === DirtyPromptMessage.LEAVE;
};
