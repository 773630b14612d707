import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { longestAddress } from './add-links-controller';

type AddressFieldProps = Omit<QelFieldProps, 'label' | 'error' | 'children'> & {
  fault: string | undefined;
};

export const LinkAddressField = ({ fault, ...field }: AddressFieldProps) => (
  <QelField
    {...field}
    label="documents.link.address"
    required
    error="documents.link.wrong"
    isWrong={fault !== undefined}
  >
    {(control) => (
      <>
        <input {...control} inputMode="url" maxLength={longestAddress} />
        <ZrtCharcount slot="end" max={longestAddress} />
      </>
    )}
  </QelField>
);
