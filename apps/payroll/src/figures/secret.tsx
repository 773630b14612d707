import { useText } from '@vandrel/framework/locale';
import { PayrollApplicationConstants } from '../constants';
import type { Key } from '../pay-entry/texts/en';

const { SECURITY_MASK_SIX_DOTS } = PayrollApplicationConstants;

/** A figure, or the dots in place of one that the user may not see. */
export function Secret({ text = SECURITY_MASK_SIX_DOTS }: { text?: string }) {
  const translate = useText<Key>();
  if (text !== SECURITY_MASK_SIX_DOTS) return text;
  return (
    <>
      <span aria-hidden="true">{text}</span>
      <span className="sr-only">{translate('payroll.entry.masked')}</span>
    </>
  );
}
