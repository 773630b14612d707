import type { ClientPayComponent, PayComponentKind } from '@vandrel/payroll/records';
import type { PayrollCheck } from './payroll-check';

/** A contribution to paid leave that the employer takes over. */
const paidLeavePickUp = '188';

/**
 * What can be added to a check. Standing lines come by themselves. An earning can stand there more than once, at another rate;
 * deductions and other items cannot.
 */
export function addableTo(
  check: PayrollCheck,
  kind: PayComponentKind,
  components: readonly ClientPayComponent[],
  isActive: (featureSwitch: string) => boolean,
): ClientPayComponent[] {
  const known = new Set(kind === 'earning' ? [] : check.payComponents.filter((line) => !line.deleted).map((line) => line.clientPayCompId));
  const isOnlyManual = (component: ClientPayComponent) =>
    kind === 'otherItem' && component.reportCode === paidLeavePickUp && isActive('PAYROLL_WEC0198637_PMFL_ER_PU_TOGGLE');
  return components.filter(
    (component) =>
      component.kind === kind &&
      !component.recurring &&
      !known.has(component.clientPayComponentId.entityKey) &&
      (check.getIsManual() || !isOnlyManual(component)),
  );
}
