import { translator } from '@vandrel/framework/locale';
import type { PayrollCheck } from '../model/payroll-check';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

/** Returns the name of a check, such as "Check 3, manual", with its check number. */
export function checkName(check: PayrollCheck): string {
  const method = check.getIsPrecalc() ? check.checkParameters.checkEntryMethod : 'ENTERED';
  const kind = method === 'ENTERED' ? check.checkType.value : method;
  const number = check.getIsVoid() ? check.originalCheckNumber : check.checkNumber;
  const name = textOf(`payroll.check.kind.${kind}`, check.arrayIndex + 1);
  return number && number !== '0' && !check.getIsDisability()
    ? `${name}, ${textOf('payroll.check.number', number)}`
    : name;
}
