import './sets.css';
import { idProps } from '@vandrel/framework/auto-id';
import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import type { Key } from '../texts/en';

const mostLetters = 100;
/** Blanks around it don’t count. */
const pattern = `\\s*\\S(.{0,${mostLetters - 2}}\\S)?\\s*`;

/** What a set is called. Colleagues see that, too. */
export function NameField({ inputId, ...field }: EditedField<'name', string> & { inputId: string }) {
  const text = useText<Key>();
  const error: Key = field.value.trim() ? 'reports.sets.nameTooLong' : 'reports.sets.nameMissing';
  return (
    <div>
      <QelField {...field} label={'reports.sets.name' satisfies Key} required error={error}>
        {(control) => (
          <>
            <input {...control} type="text" pattern={pattern} autoComplete="off" {...idProps(inputId)} />
            <ZrtCharcount slot="end" max={mostLetters} />
          </>
        )}
      </QelField>
      <small className="reports-set-readers">{text('reports.sets.readers')}</small>
    </div>
  );
}
