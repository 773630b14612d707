import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';

const longest = 250;

/** A note for the employee who works the shift. They see it in their schedule, also on phones. */
export const ShiftNote = ({ label, ...field }: EditedField<'note', string> & { label: string }) => (
  <QelField {...field} label={label}>
    {(control) => (
      <>
        <textarea {...control} rows={3} maxLength={longest} />
        <ZrtCharcount slot="end" max={longest} />
      </>
    )}
  </QelField>
);
