import type { BigDecimal } from '../big-decimal/big-decimal';
import { qelBigDecimalToCurrency } from '../money/money';
import { HiddenValue } from './secret';

/** "$1,960.00", or dots for null: the user may not see it. */
export const Money = ({ amount }: { amount: BigDecimal | null | undefined }) =>
  amount === null ? <HiddenValue /> : qelBigDecimalToCurrency(amount);
