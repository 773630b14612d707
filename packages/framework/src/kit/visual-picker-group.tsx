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
  headerId?: string;
  children?: ReactNode;
}

export interface QelVisualPickerGroupProps extends Omit<KitProps, 'children'> {
  name: string;
  /**
   * Tells screen readers what to choose. It isn't needed if a heading above the options says so.
   */
  label?: string;
  columns?: number;
  required?: boolean;
  /**
   * Tells the user to choose. It is shown after the user has tried to submit the form without a
   * choice.
   */
  error?: string;
  value?: string;
  options: readonly Picture[];
  onChange(value: string): void;
}

/** A group of options with icons and descriptions, of which the user selects one. */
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
  const errorId = useId();
  const fault = useFieldFault(name, error);
  const errorText = fault.isWrong && fault.errorText;
  const choice = (
    <div
      {...outerProps('qel-visual-picker', outer)}
      role="radiogroup"
      aria-label={label && text(label)}
      aria-describedby={errorText ? errorId : undefined}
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
      {errorText && (
        <ZrtFormError id={errorId}>
          <Phrase text={errorText} />
        </ZrtFormError>
      )}
    </>
  );
});
