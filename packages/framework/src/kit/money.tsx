import type { BigDecimal } from '../big-decimal/big-decimal';
import { qelBigDecimalToCurrency } from '../money/money';
import { HiddenValue } from './secret';

/**
 * Shows an amount such as "$1,960.00". Null means that the user may not see it, and is shown as
 * dots.
 */
export const Money = ({ amount }: { amount: BigDecimal | null | undefined }) =>
  amount === null ? <HiddenValue /> : qelBigDecimalToCurrency(amount);
