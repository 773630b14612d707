import type { ClientPayComponent, PayComponentKind } from '@vandrel/payroll/records';
import type { PayrollCheck } from './payroll-check';

/** The pay component for paid-leave contributions that the employer pays for the worker. */
const paidLeavePickUp = '188';

/**
 * Returns the pay components that can be added to a check. Recurring lines are added automatically.
 * An earning can be added several times, with different rates. Deductions and other items can't.
 */
export function addableTo(
  check: PayrollCheck,
  kind: PayComponentKind,
  components: readonly ClientPayComponent[],
  isActive: (featureSwitch: string) => boolean,
): ClientPayComponent[] {
  const uniqueLines = kind === 'earning' ? [] : check.payComponents.filter((line) => !line.deleted);
  const unavailableIds = new Set(uniqueLines.map((line) => line.clientPayCompId));
  const isOnlyManual = (component: ClientPayComponent) =>
    kind === 'otherItem' &&
    component.reportCode === paidLeavePickUp &&
    isActive('PAYROLL_WEC0198637_PMFL_ER_PU_TOGGLE');
  return components.filter(
    (component) =>
      component.kind === kind &&
      !component.recurring &&
      !unavailableIds.has(component.clientPayComponentId.entityKey) &&
      (check.getIsManual() || !isOnlyManual(component)),
  );
}
