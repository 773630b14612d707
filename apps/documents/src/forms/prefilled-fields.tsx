import { QelAlert } from '@vandrel/framework/kit/alert';
import type { FormField } from '@vandrel/pdf/write';
import { useState } from 'react';
import type { Key } from '../texts/en';
import { nameOfField } from './fill-form-controller';

interface GivenFieldsProps {
  fields: readonly FormField[];
  valueIn(field: FormField): string;
}

/** What nobody has to fill in, beside the pages. */
export const PrefilledFields = ({ fields, valueIn }: GivenFieldsProps) =>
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

/** Where that comes from, until somebody has read it. */
export function PrefilledNotice(said: { header?: Key; text: Key }) {
  const [isRead, setRead] = useState(false);
  return isRead ? null : <QelAlert {...said} status="INFORMATION" onDismiss={() => setRead(true)} />;
}
