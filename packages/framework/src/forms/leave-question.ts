import { when } from 'mobx';
import { inject } from '../injector/injector';
import { DirtyPromptMessage, type VandrelMessage } from '../messages/messages';
import { INotificationService } from '../notifications/notifications';

/** Asks whether to leave unsaved work behind, in the usual words or those of the message; resolves to the answer. */
export type LeaveQuestion = (message: VandrelMessage | undefined, isDirty: () => boolean) => Promise<boolean>;

/** Closing the question without a choice is staying. Work that is saved meanwhile, by a slow service, answers it. */
export const askToLeave: LeaveQuestion = async (message, isDirty) => {
  const question = inject(INotificationService).displayDirtyMessage({ message });
  const stop = when(
    () => !isDirty(),
    () => question.close(DirtyPromptMessage.LEAVE),
  );
  const { value } = await question;
  stop();
  return value === DirtyPromptMessage.LEAVE;
};
