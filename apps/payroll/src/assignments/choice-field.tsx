import './assignments.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { Choice } from './choice';
import type { ChoiceKind, ChoicePlace } from './kinds';
import { shownIn } from './shown';
import type { Key } from './texts/en';

interface FieldProps extends ChoicePlace {
  kind: ChoiceKind;
  /** Whose it is, where several stand side by side. */
  about?: string;
  disabled?: boolean;
  autoId: string;
  /** In place of writing it on the check alone. */
  onChosen?(): void;
}

/** A choice outside the spreadsheet, as a field with its label. */
export const ChoiceField = observer(function ChoiceField({ kind, about, disabled, autoId, onChosen, ...place }: FieldProps) {
  const text = useText<Key>();
  const label = text(`payroll.charge.${kind}`);
  const shown = shownIn(kind, place);
  return (
    <div className="payroll-choice-field">
      <span aria-hidden="true">{label}</span>
      <Choice kind={kind} {...place} disabled={disabled} autoId={`${autoId}.${kind}`} onChosen={onChosen}>
        <ZrtButton className="qel-selector-field" disabled={disabled} aria-label={`${about ? `${about}, ` : ''}${label}: ${shown || '—'}`}>
          <span data-empty={!shown || undefined}>{shown || '—'}</span>
          <QelIcon name="arrow-solid-down" />
        </ZrtButton>
      </Choice>
    </div>
  );
});
