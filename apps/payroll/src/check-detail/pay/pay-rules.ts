import type { CheckKind, ClientPayComponent } from '@vandrel/payroll/records';
import type { RestPayrollSecurity } from '@vandrel/payroll/security';
import { runInAction } from 'mobx';
import type { PayComponent } from '../../model/pay-component';
import type { PayrollCheck } from '../../model/payroll-check';

/** The checks that can be had beside the regular ones. */
export const checkKinds = {
  NET_TO_GROSS: { checkType: 'PRE_CALCD', checkEntryMethod: 'NTOG' },
  GROSS_TO_NET: { checkType: 'PRE_CALCD', checkEntryMethod: 'GTON' },
  MANUAL_PRE_CALC_CHECK: { checkType: 'MANUAL', checkEntryMethod: 'ENTERED' },
} as const satisfies Record<string, CheckKind>;
export type CheckKindName = keyof typeof checkKinds;

/** Undefined for a regular check, and for one that this payroll only records. */
export function getCurrentCheckType(check: PayrollCheck): CheckKindName | undefined {
  const isKind = ({ checkType, checkEntryMethod }: CheckKind) =>
    check.checkType.value === checkType && check.checkParameters.checkEntryMethod === checkEntryMethod;
  return (Object.keys(checkKinds) as CheckKindName[]).find((name) => isKind(checkKinds[name]));
}

const keyOf = ({ clientPayComponentId }: ClientPayComponent) => clientPayComponentId.entityKey;

/** Whether the net pay cannot be entered. Whoever writes down a check that exists need not see what people earn. */
export function isNetPayAmountDisabled(
  check: Pick<PayrollCheck, 'getIsManual'>,
  security:
    | Pick<
        RestPayrollSecurity,
        'payrollOverridesPermissions' | 'earningDeductionsPermissions' | 'payRateSalaryAmountsPermissions' | 'isEnabled'
      >
    | undefined,
): boolean {
  if (!security) return true;
  const { payrollOverridesPermissions: overrides, earningDeductionsPermissions: lines, payRateSalaryAmountsPermissions: pay } = security;
  if (!security.isEnabled(overrides) || overrides.masked) return true;
  return !check.getIsManual() && (!lines.visible || lines.masked || pay.masked);
}

/** The one earning that makes up the difference between the wished net and the gross pay. */
export const grossUpLineOf = (check: PayrollCheck): PayComponent | undefined =>
  check.getAllAddsToPayEarningsIncludingBlocked().find((line) => line.grossUpToEarningIndicator);

/** It replaces the former one, and what the check had of the same earning. Standing earnings stay. */
export function setGrossUpToCheckEarning(check: PayrollCheck, component: ClientPayComponent): void {
  const isReplaced = (line: PayComponent) =>
    line.grossUpToEarningIndicator || (!line.recurring && line.clientPayCompId === keyOf(component));
  runInAction(() => {
    for (const line of check.getAllAddsToPayEarningsIncludingBlocked().filter(isReplaced)) check.removePayComponent(line);
    check.addPayComponent(component).grossUpToEarningIndicator = true;
  });
}

/** It pays nobody, and only brings the figures of the year up to date. */
const isUpdateYTDCheck = ({ checkParameters }: PayrollCheck): boolean =>
  ['REPORTS_ONLY', 'CHECK_STUB_ONLY'].includes(checkParameters.printContentType?.value ?? '');

/** What goes from pay to a bank account would go there, although nobody is paid. */
export function showDirectDepositDeductionWarning(check: PayrollCheck, components: readonly ClientPayComponent[]): boolean {
  if (!isUpdateYTDCheck(check)) return false;
  const deposits = new Set(components.filter((component) => component.directDepositIndicator).map(keyOf));
  return check.deductions.some((line) => line.recurring && deposits.has(line.clientPayCompId));
}
