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
  /** What to say once it is done: a key or a ready text. */
  notice: string;
  /** Closes what shows it, before anything is said. */
  close?(): void;
}

/** Those that this page has marked, or may have: that they are done is no news of somebody else. */
const marked = new Set<string>();

/** Where the service says nothing of it, or its answer is lost, it is looked up. */
export const ensureDone = (finishing: Promise<unknown>, isOpen: () => Promise<boolean>): Promise<void> =>
  new IdempotentRequest().send(
    async () => {
      if (isEqual(await finishing, {})) throw new DataError('The service has not said that the to-do is done.');
    },
    async () => !(await isOpen()),
  );

/** Says that it is done, or that somebody else was quicker. Any other failure rejects: run it by an `Action`. */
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

/** It is done, so what somebody wanted to do with it is no longer possible. */
export function sayAlreadyDone(header: Key, text: Key, autoId = 'InfoDialog.Root'): void {
  const ok = { actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true };
  void showMessage(new VandrelMessage(autoId, text, 'INFORMATION', [ok], header));
}
