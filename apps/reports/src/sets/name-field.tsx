import { autoIdProps } from '@vandrel/framework/auto-id';
import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import type { Key } from '../texts/en';

const maxLength = 100;
/** Spaces at both ends don't count towards the length. */
const pattern = `\\s*\\S(.{0,${maxLength - 2}}\\S)?\\s*`;

export function NameField({
  inputId,
  ...field
}: EditedField<'name', string> & { inputId: string }) {
  const error: Key = field.value.trim() ? 'reports.sets.nameTooLong' : 'reports.sets.nameMissing';
  return (
    <QelField {...field} label="reports.sets.name" required error={error}>
      {(control) => (
        <>
          <input {...control} pattern={pattern} {...autoIdProps(inputId)} />
          <ZrtCharcount slot="end" max={maxLength} />
        </>
      )}
    </QelField>
  );
}
