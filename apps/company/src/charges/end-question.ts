import { VandrelMessage } from '@vandrel/framework/messages';
import type { Key } from '../texts/en';

/** Before nothing can be charged to something any more. */
export function endQuestion(header: Key, text: Key, name: string): VandrelMessage {
  const actions = [
    { actionId: 'CANCEL', actionName: 'qel.core.label.cancel', isDefault: false },
    { actionId: 'END', actionName: 'company.charge.end' satisfies Key, isDefault: true },
  ];
  return Object.assign(new VandrelMessage(undefined, text, 'WARNING', actions, header), { messageArgs: name });
}
