import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { observer } from 'mobx-react-lite';
import { type ReasonCode, reasons, type SubReasonCode, subReasonsOf } from './reasons';
import type { Key } from './texts/en';
import { formId } from './void-check-controller';

interface VoidReasonSelectProps {
  label: Key;
  selectedOption: string;
  /** With a reason, what can be said of it more precisely. */
  context: { id: string; voidReasonCode?: string };
  onSelect(code: string): void;
}

export const VoidReasonSelect = observer(function VoidReasonSelect({ label, selectedOption, context, onSelect }: VoidReasonSelectProps) {
  const text = useText<Key>();
  const { id, voidReasonCode } = context;
  const isMissing = !selectedOption && inject(FormManager).isWrong(formId, 'dropdown');
  const choices: readonly (ReasonCode | SubReasonCode)[] =
    voidReasonCode === undefined
      ? reasons[inject(RuntimeConfigService).isInternalUser() ? 'internal' : 'client']
      : subReasonsOf(voidReasonCode);
  return (
    <FieldFrame id={id} label={label} required message={isMissing && text('void.reasonMissing')} className="qel-field">
      <select
        id={id}
        name="dropdown"
        required
        data-testid={id}
        value={selectedOption}
        aria-invalid={isMissing}
        aria-describedby={isMissing ? `${id}-error` : undefined}
        onChange={({ target }) => onSelect(target.value)}
      >
        <option value="" data-testid={`${id}.defaultOption`}>
          {text('void.voidDropdownDefaultOption')}
        </option>
        {choices.map((code) => (
          <option key={code} value={code}>
            {text(`void.reason.${code}`)}
          </option>
        ))}
      </select>
    </FieldFrame>
  );
});
