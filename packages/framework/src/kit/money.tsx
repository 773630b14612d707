import type { BigDecimal } from '../big-decimal/big-decimal';
import type { ComponentPermissions } from '../entitlements/entitlements';
import { qelBigDecimalToCurrency } from '../money/money';
import { Secret } from './secret';

interface MoneyProps {
  /** Undefined where the service has left it out. */
  amount: BigDecimal | undefined;
  /** Undefined until it is known: then nothing is shown. */
  access: ComponentPermissions | undefined;
}

/** "$1,960.00", or dots where the user may not see it. */
export const Money = ({ amount, access }: MoneyProps) => <Secret text={amount && qelBigDecimalToCurrency(amount)} access={access} />;
