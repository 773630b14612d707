import { useText } from '@vandrel/framework/locale';
import { range } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { earningsIn } from '../model/assigned';
import type { PayrollCheck } from '../model/payroll-check';
import { AssignmentField } from './assignment-field';
import { hasChoice, rowAssignmentKinds } from './assignment-text';
import type { LineAssignmentKind } from './kinds';
import type { Key } from './texts/en';

interface RowAssignmentFieldsProps {
  check: PayrollCheck;
  isEditable: boolean;
  autoId: string;
  /** True if the fields for single earnings are shown as well. */
  hasLines?: boolean;
}

const lineKinds: readonly LineAssignmentKind[] = ['shift', 'classCode'];

/**
 * The fields for what each row of a check is assigned to. Render it with the check as its `key`.
 */
export const RowAssignmentFields = observer(function RowAssignmentFields({
  check,
  isEditable,
  autoId,
  hasLines,
}: RowAssignmentFieldsProps) {
  const text = useText<Key>();
  const kinds = rowAssignmentKinds();
  // On a card, the heading is one level below the card's own.
  const Heading = hasLines ? 'h3' : 'h4';
  const earningsOf = (row: number) => earningsIn(check, row).filter((line) => !line.isUnused);
  // The check's messages were about the previous choice.
  const clearMessages = () => {
    check.messages = [];
  };
  return range(check.rowCount).map((row) => {
    const fieldProps = { check, row, disabled: !isEditable, onChoose: clearMessages };
    const name = text('payroll.charge.row', row + 1);
    const earnings = earningsOf(row);
    return (
      <section key={row} className="payroll-charge" aria-label={name}>
        {check.rowCount > 1 && (
          <Heading>
            {name} <small>{earnings.map((line) => line.name).join(', ')}</small>
          </Heading>
        )}
        <div className="payroll-choice-fields">
          {kinds.map((kind) => (
            <AssignmentField
              key={kind}
              kind={kind}
              {...fieldProps}
              autoId={`${autoId}.row.${row + 1}`}
            />
          ))}
        </div>
        {hasLines &&
          earnings.map((line) => {
            const kindsWithChoice = lineKinds.filter((kind) =>
              hasChoice(kind, { check, row, line }),
            );
            if (kindsWithChoice.length === 0) return null;
            return (
              <div key={line.correlationId} className="payroll-choice-fields" data-line>
                <strong>{line.name}</strong>
                {kindsWithChoice.map((kind) => (
                  <AssignmentField
                    key={kind}
                    kind={kind}
                    {...fieldProps}
                    line={line}
                    about={line.name}
                    autoId={`${autoId}.row.${row + 1}.${line.name}`}
                  />
                ))}
              </div>
            );
          })}
      </section>
    );
  });
});
