import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { longestNote, notePattern } from '@vandrel/time/timesheets';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';

/** What somebody notes on their time. The time service takes neither brackets in it nor more than this. */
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
