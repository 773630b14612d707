import { DataError, httpStatusOf, isRefusal } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { isEqual } from 'es-toolkit';
import type { Key } from '../texts/en';

export interface MarkDoneOptions {
  id: string;
  finish(): Promise<unknown>;
  /** The message that is shown when the to-do is done: a text key, or the text itself. */
  notice: string;
  /** Closes the dialog that shows the to-do. Called before the message appears. */
  close?(): void;
}

/**
 * The to-dos that this page has marked or tried to mark. If the service says that one is already
 * done, no colleague was faster.
 */
const marked = new Set<string>();

/**
 * Resolves once the to-do is done. If the response is lost or empty, it loads the to-do to check.
 */
export const ensureDone = (
  finishing: Promise<unknown>,
  isOpen: () => Promise<boolean>,
): Promise<void> =>
  new IdempotentRequest().send(
    async () => {
      const answer = await finishing;
      if (isEqual(answer, {}))
        throw new DataError('The service has not said that the to-do is done.');
    },
    async () => !(await isOpen()),
  );

/**
 * Marks the to-do as done and shows a message, also if a colleague has already completed it.
 * Rejects after any other failure, so call it within an `Action`.
 */
export async function markDone({ id, finish, notice, close }: MarkDoneOptions): Promise<void> {
  const isOurs = marked.has(id);
  marked.add(id);
  try {
    await finish();
  } catch (error) {
    if (isRefusal(error) && !isOurs) marked.delete(id);
    if (httpStatusOf(error) !== 409) throw error;
    if (!isOurs) {
      close?.();
      sayAlreadyDone('todos.quicker', 'todos.quickerText');
      return;
    }
  }
  close?.();
  await toast(notice);
}

export function sayAlreadyDone(header: Key, text: Key, autoId = 'InfoDialog.Root'): void {
  const ok = { actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true };
  void showMessage(new VandrelMessage(autoId, text, 'INFORMATION', [ok], header));
}
