import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { type ReasonCode, type SubReasonCode, subReasonsOf, voidReasonCodes } from './reasons';
import type { Key } from './texts/en';

interface VoidReasonSelectProps {
  label: Key;
  selectedOption: string;
  /** With `voidReasonCode`, the list offers more precise reasons for that code. */
  context: { id: string; voidReasonCode?: string };
  onSelect(code: string): void;
}

export function VoidReasonSelect({
  label,
  selectedOption,
  context,
  onSelect,
}: VoidReasonSelectProps) {
  const text = useText<Key>();
  const { id, voidReasonCode } = context;
  const choices: readonly (ReasonCode | SubReasonCode)[] =
    voidReasonCode === undefined
      ? voidReasonCodes[isStaff() ? 'internal' : 'client']
      : subReasonsOf(voidReasonCode);
  // Both fields have the same name, so an error of one would also show at the other.
  const error = selectedOption ? undefined : ('void.reasonMissing' satisfies Key);
  return (
    <QelField
      name="dropdown"
      label={label}
      required
      error={error}
      value={selectedOption}
      onChange={onSelect}
    >
      {(control) => (
        <select
          {...control}
          data-testid={id}
          aria-invalid={control['aria-invalid'] && !selectedOption}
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
      )}
    </QelField>
  );
}
