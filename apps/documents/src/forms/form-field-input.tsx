import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { FormField } from '@vandrel/pdf/write';
import { without } from 'es-toolkit';
import type { Key } from '../texts/en';
import { nameOfField } from './fill-form-controller';

interface FormFieldInputProps {
  field: FormField;
  value: string;
  onChange(value: string): void;
}

/** The input for one field of a form. It is large enough for touch screens. */
export function FormFieldInput({ field, value, onChange }: FormFieldInputProps) {
  const text = useText<Key>();
  const { name, kind, options, isMultiple, isMultiline, isRequired, maxLength, places } = field;
  const label = nameOfField(field);
  const { showHelpText, helpText } = places[0]?.data ?? {};
  const help =
    showHelpText === 'true' && helpText ? (
      <small className="forms-help">{helpText}</small>
    ) : undefined;
  const chosenOptions = value.split('\n').filter(Boolean);
  const tick = (option: string, isOn: boolean) => {
    const others = without(chosenOptions, option);
    onChange((isOn ? [...others, option] : others).join('\n'));
  };
  if (kind === 'Btn')
    return (
      <div className="forms-input" data-field={field.name}>
        <label className="qel-check">
          <input
            type="checkbox"
            checked={value === 'true'}
            onChange={({ target }) => onChange(target.checked ? 'true' : '')}
          />
          <span>{label}</span>
        </label>
        {help}
      </div>
    );
  if (isMultiple)
    return (
      <fieldset className="forms-input" data-field={field.name}>
        <legend>{label}</legend>
        {options.map((one) => (
          <label key={one} className="qel-check">
            <input
              type="checkbox"
              checked={chosenOptions.includes(one)}
              onChange={({ target }) => tick(one, target.checked)}
            />
            <span>{one}</span>
          </label>
        ))}
        {help}
      </fieldset>
    );
  const shared = {
    name,
    label,
    required: isRequired,
    error: text('documents.forms.fieldMissing'),
    value,
    onChange,
  };
  return (
    <div className="forms-input" data-field={field.name}>
      {options.length > 0 ? (
        <QelField {...shared} empty="—" options={options.map((one) => [one, one] as const)} />
      ) : (
        <QelField {...shared}>
          {(control) =>
            isMultiline ? (
              <textarea {...control} rows={4} maxLength={maxLength} />
            ) : (
              <input {...control} maxLength={maxLength} />
            )
          }
        </QelField>
      )}
      {help}
    </div>
  );
}
