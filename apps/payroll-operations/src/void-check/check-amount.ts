import { qelCurrency } from '@vandrel/framework/money';
import { isNil } from 'es-toolkit';
import type { VoidableCheck } from './voidable-checks';

/** Returns for example "$1,425.13", or `undefined` if the user may not see the amount. */
export const checkAmount = ({ netPayAmount }: VoidableCheck): string | undefined =>
  isNil(netPayAmount) ? undefined : `$${qelCurrency(netPayAmount)}`;
