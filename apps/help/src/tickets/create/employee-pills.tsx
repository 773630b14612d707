import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtExpandCollapseBehavior } from '@vandrel/zarnet/react/expand-collapse-behavior';
import { ZrtOverflow } from '@vandrel/zarnet/react/overflow';
import type { TicketEmployee } from '../../records/tickets';
import type { Key } from '../texts/en';

interface EmployeePillsProps {
  employees: readonly TicketEmployee[];
  /** How many employees are visible before the user expands the list. */
  max: number;
  hintText?: string;
  testIdPrefix: string;
  onDismiss(employee: TicketEmployee): void;
  onClear(): void;
}

export function EmployeePills({
  employees,
  max,
  hintText,
  testIdPrefix,
  onDismiss,
  onClear,
}: EmployeePillsProps) {
  const text = useText<Key>();
  const hiddenCount = employees.length - max;
  if (employees.length === 0) return null;
  return (
    <ZrtOverflow slot="bottom">
      {hintText && (
        <span slot="start" data-testid={`${testIdPrefix}.employeeHintText`}>
          {hintText}
        </span>
      )}
      {employees.map((employee, index) => (
        <span
          key={employee.id}
          slot={index < max ? undefined : 'overflow-end'}
          data-testid={`${testIdPrefix}.employeePill.${employee.id}`}
        >
          <QelCapsule text={employee.name} onDismiss={() => onDismiss(employee)} />
        </span>
      ))}
      {hiddenCount > 0 && (
        <ZrtButton slot="end" data-variant="tertiary" data-size="small">
          <ZrtExpandCollapseBehavior>
            <span slot="expand">{text('tickets.employees.more', hiddenCount)}</span>
            <span slot="collapse">{text('tickets.employees.fewer', hiddenCount)}</span>
          </ZrtExpandCollapseBehavior>
        </ZrtButton>
      )}
      <ZrtButton
        slot="end"
        data-variant="tertiary"
        data-size="small"
        data-testid={`${testIdPrefix}.clearEmployeesButton`}
        onClick={onClear}
      >
        {text('tickets.employees.clear')}
      </ZrtButton>
    </ZrtOverflow>
  );
}
