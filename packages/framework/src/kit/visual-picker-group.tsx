import './visual-picker-group.css';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { useFieldFault } from './field';
import { QelIcon } from './icon';
import { type KitProps, outerProps } from './kit-props';

export interface Picture {
  value: string;
  header: string;
  description?: string;
  icon?: string;
  autoId?: string;
  /** For tests and automation: its header. */
  headerId?: string;
  /** Below the description. */
  children?: ReactNode;
}

export interface QelVisualPickerGroupProps extends Omit<KitProps, 'children'> {
  /** Of the field in its form. */
  name: string;
  /** What is to be chosen, for a screen reader; left out where a heading above it says so. */
  label?: string;
  columns?: number;
  required?: boolean;
  /** What to choose. It shows once somebody has tried to send the form without it. */
  error?: string;
  value?: string;
  options: readonly Picture[];
  onChange(value: string): void;
}

/** A choice among a few things that need a word of explanation. */
export const QelVisualPickerGroup = observer(function QelVisualPickerGroup({
  name,
  label,
  columns = 3,
  required,
  error,
  value,
  options,
  onChange,
  ...outer
}: QelVisualPickerGroupProps) {
  const text = useText();
  const id = useId();
  const fault = useFieldFault(name, error);
  const words = fault.isWrong && fault.words;
  const choice = (
    <div
      {...outerProps('qel-visual-picker', outer)}
      role="radiogroup"
      aria-label={label && text(label)}
      aria-describedby={words ? id : undefined}
      style={{ '--qel-columns': columns } as React.CSSProperties}
    >
      {options.map((option) => (
        <label key={option.value} {...autoIdProps(option.autoId)}>
          <input
            type="radio"
            name={name}
            required={required}
            value={option.value}
            checked={option.value === value}
            onChange={() => onChange(option.value)}
          />
          {option.icon && <QelIcon name={option.icon} />}
          <strong {...autoIdProps(option.headerId)}>
            <Phrase text={option.header} />
          </strong>
          {option.description && (
            <span>
              <Phrase text={option.description} />
            </span>
          )}
          {option.children}
        </label>
      ))}
    </div>
  );
  return (
    <>
      {choice}
      {words && (
        <ZrtFormError id={id}>
          <Phrase text={words} />
        </ZrtFormError>
      )}
    </>
  );
});
