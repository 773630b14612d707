import './assignments.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { AssignmentSelector } from './assignment-selector';
import { assignmentText } from './assignment-text';
import type { AssignmentKind, AssignmentTarget } from './kinds';
import type { Key } from './texts/en';

interface FieldProps extends AssignmentTarget {
  kind: AssignmentKind;
  /** The name of the payee or earning, if several such fields stand side by side. */
  about?: string;
  disabled?: boolean;
  autoId: string;
  /** Called after a choice, instead of only storing it on the check. */
  onChoose?(): void;
}

/**
 * A field with a label that opens the list of choices. The spreadsheet uses `CellSelector` instead.
 */
export const AssignmentField = observer(function AssignmentField({
  kind,
  about,
  disabled,
  autoId,
  onChoose,
  ...target
}: FieldProps) {
  const text = useText<Key>();
  const label = text(`payroll.charge.${kind}`);
  const chosenText = assignmentText(kind, target);
  return (
    <div className="payroll-choice-field">
      <span aria-hidden="true">{label}</span>
      <AssignmentSelector
        kind={kind}
        {...target}
        disabled={disabled}
        autoId={`${autoId}.${kind}`}
        onChoose={onChoose}
      >
        <ZrtButton
          className="qel-selector-field"
          disabled={disabled}
          aria-label={`${about ? `${about}, ` : ''}${label}: ${chosenText || '—'}`}
        >
          <span data-empty={!chosenText || undefined}>{chosenText || '—'}</span>
          <QelIcon name="arrow-solid-down" />
        </ZrtButton>
      </AssignmentSelector>
    </div>
  );
});
