import type { CheckKind, ClientPayComponent } from '@vandrel/payroll/records';
import type { RestPayrollSecurity } from '@vandrel/payroll/security';
import { runInAction } from 'mobx';
import type { PayComponent } from '../../model/pay-component';
import type { PayrollCheck } from '../../model/payroll-check';

/** The kinds of checks outside the regular pay. */
export const checkKinds = {
  NET_TO_GROSS: { checkType: 'PRE_CALCD', checkEntryMethod: 'NTOG' },
  GROSS_TO_NET: { checkType: 'PRE_CALCD', checkEntryMethod: 'GTON' },
  MANUAL_PRE_CALC_CHECK: { checkType: 'MANUAL', checkEntryMethod: 'ENTERED' },
} as const satisfies Record<string, CheckKind>;
export type CheckKindName = keyof typeof checkKinds;

/**
 * Returns the kind of a check. Undefined for regular checks, and for checks that this payroll only
 * records.
 */
export function getCurrentCheckType(check: PayrollCheck): CheckKindName | undefined {
  const isKind = ({ checkType, checkEntryMethod }: CheckKind) =>
    check.checkType.value === checkType &&
    check.checkParameters.checkEntryMethod === checkEntryMethod;
  return (Object.keys(checkKinds) as CheckKindName[]).find((name) => isKind(checkKinds[name]));
}

const keyOf = ({ clientPayComponentId }: ClientPayComponent) => clientPayComponentId.entityKey;

/**
 * True if the user can't enter the net pay. A manual check only needs fewer rights, because its
 * figures already exist on paper.
 */
export function isNetPayAmountDisabled(
  check: Pick<PayrollCheck, 'getIsManual'>,
  security:
    | Pick<
        RestPayrollSecurity,
        | 'payrollOverridesPermissions'
        | 'earningDeductionsPermissions'
        | 'payRateSalaryAmountsPermissions'
        | 'isEnabled'
      >
    | undefined,
): boolean {
  if (!security) return true;
  const {
    payrollOverridesPermissions: overrides,
    earningDeductionsPermissions: lines,
    payRateSalaryAmountsPermissions: pay,
  } = security;
  if (!security.isEnabled(overrides) || overrides.masked) return true;
  return !check.getIsManual() && (!lines.visible || lines.masked || pay.masked);
}

/**
 * Returns the earning that makes up the difference between the wanted net pay and the gross pay.
 */
export const grossUpLineOf = (check: PayrollCheck): PayComponent | undefined =>
  check.getAllAddsToPayEarningsIncludingBlocked().find((line) => line.grossUpToEarningIndicator);

/**
 * Sets the gross-up earning. It replaces the previous one, and other lines of the same earning.
 * Recurring earnings stay.
 */
export function setGrossUpToCheckEarning(check: PayrollCheck, component: ClientPayComponent): void {
  const isReplaced = (line: PayComponent) =>
    line.grossUpToEarningIndicator ||
    (!line.recurring && line.clientPayCompId === keyOf(component));
  runInAction(() => {
    for (const line of check.getAllAddsToPayEarningsIncludingBlocked().filter(isReplaced))
      check.removePayComponent(line);
    check.addPayComponent(component).grossUpToEarningIndicator = true;
  });
}

/** True if the check pays nobody, and only updates the year-to-date figures. */
const isUpdateYTDCheck = ({ checkParameters }: PayrollCheck): boolean =>
  ['REPORTS_ONLY', 'CHECK_STUB_ONLY'].includes(checkParameters.printContentType?.value ?? '');

/**
 * True if a check that pays nobody has deductions to a bank account. The deductions would still be
 * transferred.
 */
export function showDirectDepositDeductionWarning(
  check: PayrollCheck,
  components: readonly ClientPayComponent[],
): boolean {
  if (!isUpdateYTDCheck(check)) return false;
  const depositedComponents = components.filter((component) => component.directDepositIndicator);
  const depositedIds = new Set(depositedComponents.map(keyOf));
  return check.deductions.some((line) => line.recurring && depositedIds.has(line.clientPayCompId));
}
