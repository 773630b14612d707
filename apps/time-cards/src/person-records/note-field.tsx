import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';

interface NoteFieldProps extends EditedField<'note', string> {
  label: string;
  error: string;
  required?: boolean;
}

const longest = 100;
/** The time service doesn't accept the characters that are missing here. */
const allowed = '[^"%*;<=>+]*';

/** A short reason for an entry or a change. */
export const NoteField = (field: NoteFieldProps) => (
  <QelField {...field}>
    {(control) => <input {...control} maxLength={longest} pattern={allowed} />}
  </QelField>
);
