import './visual-picker-group.css';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { QelIcon } from './icon';
import { type KitProps, outerProps } from './kit-props';

export interface Picture {
  value: string;
  header: string;
  description?: string;
  icon?: string;
  autoId?: string;
}

export interface QelVisualPickerGroupProps extends Omit<KitProps, 'children'> {
  /** Of the field in its form. */
  name: string;
  /** What is to be chosen, for a screen reader; left out where a heading above it says so. */
  label?: string;
  columns?: number;
  required?: boolean;
  value?: string;
  options: readonly Picture[];
  onSelect(value: string): void;
}

/** A choice among a few things that need a word of explanation. */
export function QelVisualPickerGroup({
  name,
  label,
  columns = 3,
  required,
  value,
  options,
  onSelect,
  ...outer
}: QelVisualPickerGroupProps) {
  const text = useText();
  return (
    <div
      {...outerProps('qel-visual-picker', outer)}
      role="radiogroup"
      aria-label={label && text(label)}
      style={{ '--qel-columns': columns } as React.CSSProperties}
    >
      {options.map((option) => (
        <label key={option.value} data-vndlautoid={option.autoId}>
          <input
            type="radio"
            name={name}
            required={required}
            value={option.value}
            checked={option.value === value}
            onChange={() => onSelect(option.value)}
          />
          {option.icon && <QelIcon name={option.icon} />}
          <strong>
            <Phrase text={option.header} />
          </strong>
          {option.description && (
            <span>
              <Phrase text={option.description} />
            </span>
          )}
        </label>
      ))}
    </div>
  );
}
