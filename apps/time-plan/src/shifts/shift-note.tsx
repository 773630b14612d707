import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';

const longest = 250;

/** For whoever works the shift. It stands in their day, also on a phone. */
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
