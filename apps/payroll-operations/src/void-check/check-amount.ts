import { qelCurrency } from '@vandrel/framework/money';
import { useRights } from '@vandrel/framework/rights';
import { isNil } from 'es-toolkit';
import { codes } from '../shared/others-pay';
import type { VoidableCheck } from './voidable-checks';

/** "$1,425.13", for whoever may see what others are paid. */
export function useCheckAmount({ netPayAmount }: VoidableCheck): string | undefined {
  const { pay } = useRights(codes);
  return pay.isMasked || isNil(netPayAmount) ? undefined : `$${qelCurrency(netPayAmount)}`;
}
