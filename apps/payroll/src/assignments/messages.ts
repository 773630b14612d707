import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import type { Key } from './texts/en';

const actions = [
  { actionId: 'CANCEL', actionName: 'payroll.charge.cancel', isDefault: false },
  { actionId: 'CONTINUE', actionName: 'payroll.charge.continue', isDefault: true },
];

/** Warns about a choice. Resolves with true if the user continues. */
export function askToContinue(
  autoid: string,
  text: Key,
  header: Key,
  args: readonly string[],
): Promise<boolean> {
  const message = new VandrelMessage(undefined, text, 'WARNING', actions, header);
  message.messageArgs = args;
  return agreed(message, { autoid });
}
