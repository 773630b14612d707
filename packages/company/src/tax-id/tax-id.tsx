import { useText } from '@vandrel/framework/locale';
import { taxIdTypes } from '../codes/codes';
import type { Demographics } from '../profile/records';

const dot = '●';

/** Only its last four digits show, also of one that has come without the others. */
export function maskTaxId(value: string, type: string | undefined): string {
  const end = value.replace(/\D/g, '').slice(-4);
  return type === taxIdTypes.person ? `${dot.repeat(3)} ${dot.repeat(2)} ${end}` : `${dot.repeat(2)}-${dot.repeat(3)}${end}`;
}

export interface TaxIdProps extends Pick<Demographics, 'taxpayerIdNumber' | 'taxpayerIdType'> {
  /** The key of what a screen reader says in place of the dots, with the last digits in "{0}". */
  lastDigitsText: string;
  /** For those who may see all of it. The number of a person stays covered. */
  showsAllDigits?: boolean;
}

/** A company’s number with the tax office. */
export function TaxId({ taxpayerIdNumber = '', taxpayerIdType, lastDigitsText, showsAllDigits }: TaxIdProps) {
  const text = useText();
  const [, first, last] = /^(\d\d)(\d{7})$/.exec(taxpayerIdNumber) ?? [];
  if (showsAllDigits && taxpayerIdType?.code !== taxIdTypes.person && first) return `${first}-${last}`;
  return (
    <>
      <span aria-hidden="true">{maskTaxId(taxpayerIdNumber, taxpayerIdType?.code)}</span>
      <span className="sr-only">{text(lastDigitsText, taxpayerIdNumber.slice(-4))}</span>
    </>
  );
}
