import { useText } from '@vandrel/framework/locale';
import { taxIdTypes } from '../codes/codes';
import type { Demographics } from '../profile/records';

const dot = '●';

/** Shows only the last four digits. Some services send only these. */
export function maskTaxId(value: string, type: string | undefined): string {
  const end = value.replace(/\D/g, '').slice(-4);
  return type === taxIdTypes.person
    ? `${dot.repeat(3)} ${dot.repeat(2)} ${end}`
    : `${dot.repeat(2)}-${dot.repeat(3)}${end}`;
}

export interface TaxIdProps extends Pick<Demographics, 'taxpayerIdNumber' | 'taxpayerIdType'> {
  /**
   * The translation key of the text for screen readers, which replaces the dots. "{0}" contains the
   * last digits.
   */
  lastDigitsText: string;
  /**
   * Shows the whole number to users who may see it. A Social Security number always stays masked.
   */
  showsAllDigits?: boolean;
}

export function TaxId({
  taxpayerIdNumber = '',
  taxpayerIdType,
  lastDigitsText,
  showsAllDigits,
}: TaxIdProps) {
  const text = useText();
  const [, firstTwo, otherSeven] = /^(\d\d)(\d{7})$/.exec(taxpayerIdNumber) ?? [];
  if (showsAllDigits && taxpayerIdType?.code !== taxIdTypes.person && firstTwo)
    return `${firstTwo}-${otherSeven}`;
  return (
    <>
      <span aria-hidden="true">{maskTaxId(taxpayerIdNumber, taxpayerIdType?.code)}</span>
      <span className="sr-only">{text(lastDigitsText, taxpayerIdNumber.slice(-4))}</span>
    </>
  );
}
