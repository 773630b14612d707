import { VandrelMessage } from '@vandrel/framework/messages';
import type { Key } from './texts/en';

/** Asks before standard pay takes the place of what somebody has entered and not saved. */
export class PayStandardPromptMessage extends VandrelMessage {
  static readonly YES = 'YES';
  static readonly NO = 'NO';

  constructor() {
    const action = (actionId: string, actionName: Key, isDefault: boolean) => ({ actionId, actionName, isDefault });
    const actions = [
      action(PayStandardPromptMessage.NO, 'payroll.pay.standard.no', false),
      action(PayStandardPromptMessage.YES, 'payroll.pay.standard.yes', true),
    ];
    super(undefined, 'payroll.pay.standard.text' satisfies Key, 'WARNING', actions, 'payroll.pay.standard.header' satisfies Key);
  }
}
