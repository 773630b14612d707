import { BigDecimal } from '@vandrel/framework/big-decimal';
import { Hidden } from '@vandrel/framework/kit/secret';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { Figure } from '@vandrel/payroll/records';

/** Null for a user who may not see it. */
export const StubAmount = ({ amount }: { amount: Figure | null }) =>
  amount === null ? <Hidden /> : qelBigDecimalToCurrency(new BigDecimal(amount));
