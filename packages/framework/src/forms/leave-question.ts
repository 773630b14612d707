import { delay } from 'es-toolkit';
import { when } from 'mobx';
import { UserCancellationError } from '../errors/errors';
import { inject } from '../injector/injector';
import { DirtyPromptMessage, StillSavingMessage, type VandrelMessage } from '../messages/messages';
import { INotificationService } from '../notifications/notifications';

/**
 * Asks whether to leave without saving. Uses the default text or that of the message, and resolves
 * with true if the user leaves.
 */
export type LeaveQuestion = (
  message: VandrelMessage | undefined,
  isDirty: () => boolean,
) => Promise<boolean>;

/**
 * Closing the question without a choice means to stay. If a slow save ends while the question is
 * open, the question closes itself and the user leaves.
 */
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

/** How long to wait for a running save before the user is asked, in milliseconds. */
const waitBeforeQuestion = 1000;

/**
 * Waits for a running save before the user leaves. If it takes long, the user is asked. Resolves
 * with true if it has ended, and with false if the user leaves without waiting. Rejects if they
 * stay.
 */
export async function waitOrLeave(saved: Promise<unknown>, isPageLeft: boolean): Promise<boolean> {
  const hasEnded = saved.then(() => true);
  if (await Promise.race([hasEnded, delay(waitBeforeQuestion)])) return true;
  const question = inject(INotificationService).displayDirtyMessage({
    message: new StillSavingMessage(isPageLeft),
  });
  void hasEnded.then(() => question.close(StillSavingMessage.SAVED));
  const { value } = await question;
  if (value === DirtyPromptMessage.STAY)
    throw new UserCancellationError('The user stays while it is being saved.');
  return value === StillSavingMessage.SAVED;
}
