import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import type { PayrollCheck } from '../model/payroll-check';
import type { Key } from '../texts/en';
import { checkName } from './check-name';

/**
 * Asks before a check is deleted. If it voids an earlier check, deleting it makes the earlier one
 * valid again.
 */
export class DeleteCheckMessage extends VandrelMessageConfirmDelete {
  constructor(check: PayrollCheck) {
    const text: Key = check.getIsVoid() ? 'payroll.delete.voidText' : 'payroll.delete.text';
    super(undefined, text, 'payroll.delete.header' satisfies Key, [
      check.payee.getFullNameV2({ isFirstNameFirst: true }),
      checkName(check),
    ]);
  }
}
