import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import type { PayrollCheck } from '../model/payroll-check';
import type { Key } from '../pay-entry/texts/en';

/** Asks before a check goes. Without what takes it back, an earlier one counts again. */
export class DeleteCheckMessage extends VandrelMessageConfirmDelete {
  constructor(check: PayrollCheck) {
    const text: Key = check.getIsVoid() ? 'payroll.entry.deleteVoidText' : 'payroll.entry.deleteText';
    super(undefined, text, 'payroll.entry.deleteHeader' satisfies Key);
    this.messageArgs = check.item.getFullNameV2(true);
  }
}
