import type { Demographics } from '@vandrel/company/profile';
import { useText } from '@vandrel/framework/locale';
import type { Key } from './texts/en';

const dot = '●';
const dots = (text: string) => dot.repeat(Math.max(0, text.length));

/** Only its last four digits show. */
export function maskTaxId(value: string, type: string | undefined): string {
  const digits = value.replace(/\D/g, '');
  if (type === 'SSN') return `${dots('123')} ${dots('45')} ${digits.slice(5)}`;
  return `${dots('12')}-${dots(digits.slice(2, -4))}${digits.slice(-4)}`;
}

export function TaxId({ taxpayerIdNumber = '', taxpayerIdType }: Pick<Demographics, 'taxpayerIdNumber' | 'taxpayerIdType'>) {
  const text = useText<Key>();
  return (
    <>
      <span aria-hidden="true">{maskTaxId(taxpayerIdNumber, taxpayerIdType?.code)}</span>
      <span className="sr-only">{text('setup.legal.taxIdEnds', taxpayerIdNumber.slice(-4))}</span>
    </>
  );
}
