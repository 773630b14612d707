import { DirtyPromptMessage } from '@vandrel/framework/messages';
import type { Key } from '../texts/en';

/** Asks what is to become of unsaved pay. */
export class UnsavedPayMessage extends DirtyPromptMessage {
  static readonly SAVE = 'SAVE';

  constructor(payeeCount: number) {
    super();
    const save = { actionId: UnsavedPayMessage.SAVE, actionName: 'payroll.unsaved.save' satisfies Key, isDefault: true };
    this.actions = [...this.actions.map((action) => ({ ...action, isDefault: false })), save];
    this.header = 'payroll.unsaved.header' satisfies Key;
    this.text = (payeeCount === 1 ? 'payroll.unsaved.one' : 'payroll.unsaved.many') satisfies Key;
    this.messageArgs = `${payeeCount}`;
  }
}
