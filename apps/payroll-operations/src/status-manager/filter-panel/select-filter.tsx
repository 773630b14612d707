import { FieldFrame } from '@vandrel/framework/kit/field';
import { useId } from 'react';
import type { ChoiceItem } from '../records';

interface SelectFilterProps {
  label: string;
  options: readonly ChoiceItem[];
  chosenItems: readonly ChoiceItem[];
  disabled?: boolean;
  onChoose(chosen: readonly ChoiceItem[]): void;
}

export const noChoiceValue = 'null';

export function SelectFilter({
  label,
  options,
  chosenItems,
  disabled,
  onChoose,
}: SelectFilterProps) {
  const id = useId();
  const choose = (wanted: string) =>
    onChoose(
      wanted === noChoiceValue ? [] : options.filter(({ value }) => String(value) === wanted),
    );
  return (
    <FieldFrame className="qel-field" id={id}>
      <select
        id={id}
        aria-label={label}
        value={chosenItems[0]?.value ?? options[0]?.value ?? noChoiceValue}
        disabled={disabled}
        onChange={({ target }) => choose(target.value)}
      >
        {options.map(({ value, label: name }) => (
          <option key={value} value={value}>
            {name}
          </option>
        ))}
      </select>
    </FieldFrame>
  );
}
