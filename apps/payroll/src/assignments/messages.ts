import { inject } from '@vandrel/framework/injector';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { Key } from './texts/en';

const [CONTINUE, CANCEL] = ['CONTINUE', 'CANCEL'];

/** Something speaks against a choice. Resolves with whether the user makes it all the same. */
export async function asksToContinue(autoid: string, text: Key, header: Key, args: readonly string[]): Promise<boolean> {
  const action = (actionId: string, actionName: Key) => ({ actionId, actionName, isDefault: actionId === CONTINUE });
  const actions = [action(CANCEL!, 'payroll.charge.cancel'), action(CONTINUE!, 'payroll.charge.continue')];
  const message = new VandrelMessage(undefined, text, 'WARNING', actions, header);
  message.messageArgs = args;
  const { value } = await inject(INotificationService).displaySingleMessage({ message, options: { autoid } });
  return value === CONTINUE;
}
