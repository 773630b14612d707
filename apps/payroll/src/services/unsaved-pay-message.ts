import { DirtyPromptMessage } from '@vandrel/framework/messages';
import type { Key } from '../texts/en';

export class UnsavedPayMessage extends DirtyPromptMessage {
  static readonly SAVE = 'SAVE';

  constructor(payeeCount: number) {
    super();
    this.actions = [
      { actionId: UnsavedPayMessage.LEAVE, actionName: 'payroll.unsaved.leave', isDefault: false },
      { actionId: UnsavedPayMessage.STAY, actionName: 'qel.core.unsaved.stay', isDefault: false },
      { actionId: UnsavedPayMessage.SAVE, actionName: 'payroll.unsaved.save', isDefault: true },
    ];
    this.header = 'payroll.unsaved.header' satisfies Key;
    this.text = (payeeCount === 1 ? 'payroll.unsaved.one' : 'payroll.unsaved.many') satisfies Key;
    this.messageArgs = `${payeeCount}`;
  }
}
