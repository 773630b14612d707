import { QelAlert } from '@vandrel/framework/kit/alert';
import type { FormField } from '@vandrel/pdf/write';
import { useState } from 'react';
import type { Key } from '../texts/en';
import { nameOfField } from './fill-form-controller';

interface PrefilledFieldsProps {
  fields: readonly FormField[];
  valueIn(field: FormField): string;
}

export const PrefilledFields = ({ fields, valueIn }: PrefilledFieldsProps) =>
  fields.length > 0 && (
    <dl className="forms-given">
      {fields.map((field) => (
        <div key={field.name}>
          <dt>{nameOfField(field)}</dt>
          <dd>{valueIn(field) || '—'}</dd>
        </div>
      ))}
    </dl>
  );

/** Explains where the filled-in values come from. The user can close it. */
export function PrefilledNotice({ header, text }: { header?: Key; text: Key }) {
  const [isRead, setRead] = useState(false);
  return isRead ? null : (
    <QelAlert status="INFORMATION" header={header} text={text} onDismiss={() => setRead(true)} />
  );
}
