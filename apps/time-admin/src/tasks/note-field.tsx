import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { notePattern } from '@vandrel/time/timesheets';
import type { Key } from './texts/en';

interface NoteFieldProps extends Pick<QelFieldProps, 'name' | 'value' | 'onChange' | 'required'> {
  label: Key;
}

/** The field for a manager's note. The time service refuses notes with brackets. */
export const NoteField = (field: NoteFieldProps) => (
  <QelField {...field} error="vandrel.app.time.admin.tasks.noteWrong" autoId="task.note">
    {(control) => <input {...control} pattern={notePattern} />}
  </QelField>
);
