import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { notePattern } from '@vandrel/time/timesheets';
import type { Key } from './texts/en';

interface NoteFieldProps extends Pick<QelFieldProps, 'name' | 'value' | 'onChange' | 'required'> {
  label: Key;
}

/** What a manager notes. The time service takes no brackets in it. */
export const NoteField = (field: NoteFieldProps) => (
  <QelField {...field} error="vandrel.app.time.admin.tasks.noteWrong" autoId="task.note">
    {(control) => <input {...control} pattern={notePattern} />}
  </QelField>
);
