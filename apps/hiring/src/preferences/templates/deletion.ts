import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';

/**
 * Resolves with `DELETE` or `CANCEL`, or with undefined if the user closes the message without an
 * answer.
 */
export function askToDelete(text: Key, header: Key, name: string): Promise<string | undefined> {
  const message = new VandrelMessageConfirmDelete(undefined, text, header, name);
  return showMessage(message);
}
