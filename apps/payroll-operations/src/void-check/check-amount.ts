import { qelCurrency } from '@vandrel/framework/money';
import { isNil } from 'es-toolkit';
import type { VoidableCheck } from './voidable-checks';

/** "$1,425.13", for whoever may see what others are paid. */
export const checkAmount = ({ netPayAmount }: VoidableCheck): string | undefined =>
  isNil(netPayAmount) ? undefined : `$${qelCurrency(netPayAmount)}`;
