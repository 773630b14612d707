import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { longestNote, notePattern } from '@vandrel/time/timesheets';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';

/**
 * A note on the employee's time. The time service limits its length and doesn't accept angle
 * brackets.
 */
export const NoteField = (field: Omit<QelFieldProps, 'error' | 'children'>) => (
  <QelField {...field} error="app.time.shared.notes.error.invalidCharacters">
    {(control) => (
      <>
        <input {...control} maxLength={longestNote} pattern={notePattern} />
        <ZrtCharcount slot="end" max={longestNote} />
      </>
    )}
  </QelField>
);
