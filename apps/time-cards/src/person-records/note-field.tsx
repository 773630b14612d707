import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';

interface NoteFieldProps extends EditedField<'note', string> {
  label: string;
  /** What is wrong with it. */
  error: string;
  required?: boolean;
}

const longest = 100;
/** The time service takes no others. */
const allowed = '[^"%*;<=>+]*';

/** Why something is entered or changed, in a few words. */
export const NoteField = (field: NoteFieldProps) => (
  <QelField {...field}>{(control) => <input {...control} maxLength={longest} pattern={allowed} />}</QelField>
);
