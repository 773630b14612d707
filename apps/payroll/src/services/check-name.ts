import { translator } from '@vandrel/framework/locale';
import type { PayrollCheck } from '../model/payroll-check';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

/** Which of a payee's checks it is: "Check 3, manual", and what number it carries. */
export function checkName(check: PayrollCheck): string {
  const method = check.getIsPrecalc() ? check.checkParameters.checkEntryMethod : 'ENTERED';
  const kind = method === 'ENTERED' ? check.checkType.value : method;
  const number = check.getIsVoid() ? check.originalCheckNumber : check.checkNumber;
  const name = textOf(`payroll.check.kind.${kind}`, check.arrayIndex + 1);
  return number && number !== '0' && !check.getIsDisability() ? `${name}, ${textOf('payroll.check.number', number)}` : name;
}
