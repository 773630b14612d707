import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';

/** Shows an amount such as "$12.50", or dots if the user can't see it. */
export const AmountText = ({ amount }: { amount: BigDecimal | undefined }) => (
  <span className="time-card-hours">
    {amount ? qelBigDecimalToCurrency(amount) : <HiddenValue />}
  </span>
);
