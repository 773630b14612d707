import { delay } from 'es-toolkit';
import { when } from 'mobx';
import { UserCancellationError } from '../errors/errors';
import { inject } from '../injector/injector';
import { DirtyPromptMessage, StillSavingMessage, type VandrelMessage } from '../messages/messages';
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

/** In milliseconds: what is saved by then has nothing to ask. */
const patience = 1000;

/**
 * Whoever leaves something that is being saved goes once that has ended. Where it takes long, they may leave it to itself, which resolves
 * to false, or stay.
 */
export async function waitOrLeave(saved: Promise<unknown>, isPageLeft: boolean): Promise<boolean> {
  const hasEnded = saved.then(() => true);
  if (await Promise.race([hasEnded, delay(patience)])) return true;
  const question = inject(INotificationService).displayDirtyMessage({ message: new StillSavingMessage(isPageLeft) });
  void hasEnded.then(() => question.close(StillSavingMessage.SAVED));
  const { value } = await question;
  if (value === DirtyPromptMessage.STAY) throw new UserCancellationError('The user stays while it is being saved.');
  return value === StillSavingMessage.SAVED;
}
