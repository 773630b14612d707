import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';

/** `DELETE` or `CANCEL` of the message; nothing where it was only closed. */
export function askToDelete(text: Key, header: Key, name: string): Promise<string | undefined> {
  const message = new VandrelMessageConfirmDelete(undefined, text, header, name);
  return showMessage(message);
}
