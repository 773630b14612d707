import { useFieldFault } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import { DigitsInput } from '../../shared/digits-input';
import { ids } from './ids';
import type { Key } from './texts/en';

/** The position of a field in the grid of its form. */
export interface CellPlace {
  row: number;
  column: number;
  span: number;
}
interface CellProps extends CellPlace {
  name: string;
  label: Key;
  value: string;
  /** The error for an invalid value. It appears after the user has left the field. */
  error?: Key;
  onChange(value: string): void;
}

const testIdOf = (name: string, part: string) => `${ids.FORM_8955}-${name}-${part}`;

function useCell({ name, row, column, span, error }: CellProps) {
  const text = useText<Key>();
  const { isWrong, errorText } = useFieldFault(name, error && text(error));
  const errorId = `${name}-error`;
  const frameProps = {
    'data-row': row,
    'data-col': column,
    'data-colspan': span,
    'data-invalid': isWrong || undefined,
  };
  const message = isWrong && errorText && (
    <ZrtFormError slot="error" id={errorId} data-testid={testIdOf(name, 'error')}>
      {errorText}
    </ZrtFormError>
  );
  return { text, isWrong, place: frameProps, message, describedBy: message ? errorId : undefined };
}

type Native = Omit<ComponentProps<'input'>, 'ref' | 'value' | 'defaultValue' | 'onChange'>;
export interface TextCellProps
  extends CellProps,
    Pick<Native, 'type' | 'required' | 'pattern' | 'maxLength'> {
  /** The format for digits. Each "#" is one digit. */
  shape?: string;
}

export const GridTextInput = observer(function GridTextInput(props: TextCellProps) {
  const { name, label, value, shape, required, onChange } = props;
  const { text, isWrong, place, message, describedBy } = useCell(props);
  const control = {
    ...pick(props, ['type', 'required', 'pattern', 'maxLength']),
    id: name,
    name,
    'aria-invalid': isWrong,
    'aria-describedby': describedBy,
    'data-testid': testIdOf(name, 'input'),
  };
  return (
    <ZrtInputContainer {...place} data-testid={testIdOf(name, 'input-container')}>
      <label slot="label" htmlFor={name} className={required ? 'required' : undefined}>
        {text(label)}
      </label>
      {shape ? (
        <DigitsInput {...control} value={value} shape={shape} onChange={onChange} />
      ) : (
        <input {...control} value={value} onChange={({ target }) => onChange(target.value)} />
      )}
      {message}
    </ZrtInputContainer>
  );
});

export interface RadioCellProps extends CellProps {
  options: readonly (readonly [value: string, label: Key])[];
  /** If true, the options are shown in a row. */
  rowLayout?: boolean;
}

export const GridRadioGroup = observer(function GridRadioGroup(props: RadioCellProps) {
  const { name, label, value, options, rowLayout, onChange } = props;
  const { text, place, message, describedBy } = useCell(props);
  return (
    <ZrtInputContainer
      {...place}
      role="radiogroup"
      data-align="top"
      data-layout={rowLayout ? undefined : 'column'}
      data-columns={rowLayout ? options.length : undefined}
      aria-labelledby={`${name}-label`}
      aria-describedby={describedBy}
      data-testid={testIdOf(name, 'radio-group')}
    >
      <span slot="label" id={`${name}-label`}>
        {text(label)}
      </span>
      {options.map(([option, optionLabel]) => (
        <label key={option}>
          <input
            type="radio"
            name={name}
            value={option}
            checked={value === option}
            data-testid={testIdOf(name, `radio-${option}`)}
            onChange={() => onChange(option)}
          />
          {text(optionLabel)}
        </label>
      ))}
      {message}
    </ZrtInputContainer>
  );
});
