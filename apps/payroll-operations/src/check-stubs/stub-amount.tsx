import { HiddenValue } from '@vandrel/framework/kit/secret';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { NumberOrText } from '@vandrel/payroll/records';

/**
 * Shows an amount. `null` means that the user may not see it. An amount that the service left out
 * is a dash, not zero.
 */
export const StubAmount = ({ amount }: { amount: NumberOrText | null | undefined }) =>
  amount === null ? <HiddenValue /> : qelBigDecimalToCurrency(bigDecimalOf(amount)) || '–';
