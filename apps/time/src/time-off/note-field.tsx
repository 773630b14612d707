import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { Key } from './texts/en';

const longest = 100;

interface NoteFieldProps extends EditedField<string, string> {
  required?: boolean;
}

export function NoteField({ required, value, ...field }: NoteFieldProps) {
  const text = useText<Key>();
  const errorText = () => {
    if (/[<>]/.test(value))
      return text('app.time.employee.pto.drawer.shared.notes.error.invalidCharacteres');
    if (required && value.trim() === '')
      return text('app.time.employee.pto.drawer.shared.notes.error.required');
    return '';
  };
  const error = errorText();
  return (
    <div className="time-off-note">
      <QelField
        {...field}
        value={value}
        label="app.time.employee.pto.drawer.shared.notes.label"
        required={required}
        error={error}
        isWrong={error !== ''}
        autoId="vandrel.app.pto.noteField.label"
      >
        {(control) => (
          <textarea
            {...control}
            rows={2}
            maxLength={longest}
            data-vndlautoid="vandrel.app.pto.noteField.textarea"
          />
        )}
      </QelField>
      <small aria-hidden="true">
        {value.length} / {longest}
      </small>
    </div>
  );
}
