import { autoIdProps } from '@vandrel/framework/auto-id';
import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import type { Key } from '../texts/en';

const mostLetters = 100;
/** Blanks around it don’t count. */
const pattern = `\\s*\\S(.{0,${mostLetters - 2}}\\S)?\\s*`;

/** What a set is called. */
export function NameField({ inputId, ...field }: EditedField<'name', string> & { inputId: string }) {
  const error: Key = field.value.trim() ? 'reports.sets.nameTooLong' : 'reports.sets.nameMissing';
  return (
    <QelField {...field} label="reports.sets.name" required error={error}>
      {(control) => (
        <>
          <input {...control} pattern={pattern} {...autoIdProps(inputId)} />
          <ZrtCharcount slot="end" max={mostLetters} />
        </>
      )}
    </QelField>
  );
}
