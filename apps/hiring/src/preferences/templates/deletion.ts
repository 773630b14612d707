import { inject } from '@vandrel/framework/injector';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';

/** `DELETE` or `CANCEL` of the message; nothing where it was only closed. */
export async function askToDelete(text: Key, header: Key, name: string): Promise<string | undefined> {
  const message = new VandrelMessageConfirmDelete(undefined, text, header, name);
  const { value } = await inject(INotificationService).displaySingleMessage({ message });
  return value;
}
