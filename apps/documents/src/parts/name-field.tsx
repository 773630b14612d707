import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { longestName } from '../data/name';
import type { Key } from '../texts/en';

interface NameFieldProps extends Omit<QelFieldProps, 'label' | 'error' | 'children'> {
  fault: Key | undefined;
}

/** The input for the name of a document or of a category. */
export const NameField = ({ fault, ...field }: NameFieldProps) => (
  <QelField
    required
    {...field}
    label="documents.name"
    error={fault ?? 'documents.fileName.missing'}
    isWrong={fault !== undefined}
  >
    {(control) => (
      <>
        <input {...control} maxLength={longestName} />
        <ZrtCharcount slot="end" max={longestName} />
      </>
    )}
  </QelField>
);
